import { withTimeLimit } from '@/core/time/withTimeLimit';

/** The server gave no answer in time; whether it has the order is unknown. The message can be shown. */
export class VendorSaveTimeoutError extends Error {
  override name = 'VendorSaveTimeoutError';

  constructor() {
    super(
      'No se recibió confirmación del servidor. Los cambios continúan en pantalla; revisa la conexión y espera un momento antes de volver a guardar.',
    );
  }
}

/** Rejects with `VendorSaveTimeoutError` after `limitMs`. The operation itself goes on. */
export function withSaveTimeout<T>(operation: Promise<T>, limitMs = 18_000): Promise<T> {
  return withTimeLimit(operation, limitMs, new VendorSaveTimeoutError());
}
