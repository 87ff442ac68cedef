/** Rejects with a text that names the operation when it takes longer; the operation itself runs on. */
export function withDispatchTimeout<T>(
  operation: Promise<T>,
  ms: number,
  label: string,
): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      reject(
        new Error(
          `Timeout creando manifiesto (${label}). Revisa tu conexión y verifica en Historial antes de reintentar.`,
        ),
      );
    }, ms);
    operation.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
