/** Rejects with `tooLate` (a sentence or an error) after so many milliseconds; the operation itself runs on. */
export function withTimeLimit<T>(
  operation: Promise<T>,
  milliseconds: number,
  tooLate: string | Error,
): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(
      () => reject(typeof tooLate === 'string' ? new Error(tooLate) : tooLate),
      milliseconds,
    );
    operation.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
