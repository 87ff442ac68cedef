export const NO_CONNECTION =
  'No hay conexión con el servidor. Revisa tu internet e intenta de nuevo.';
/** A lost line and an operation that isn't deployed look alike to a browser. */
export const NO_ANSWER =
  'El servidor no respondió. Revisa tu internet; si funciona, avisa a quien administra el sistema.';
const NO_PERMISSION = 'No tienes permiso para hacer esta operación.';
const SIGNED_OUT = 'Tu sesión venció. Ingresa nuevamente.';
const NOT_FOUND = 'El registro ya no existe.';
const CANCELLED = 'La operación se canceló.';
const NO_CAPACITY = 'El servicio está ocupado. Intenta de nuevo en unos minutos.';
const UNKNOWN = 'Error desconocido';

/** Codes of the database, the file storage, the sign-in and the server's functions, without their prefixes. */
const CODE_TEXTS = new Map(
  Object.entries({
    aborted: 'Otra persona cambió estos datos al mismo tiempo. Intenta de nuevo.',
    'already-exists': 'El registro ya existe.',
    cancelled: CANCELLED,
    canceled: CANCELLED,
    'data-loss': 'Los datos guardados están dañados.',
    'deadline-exceeded': 'El servidor tardó demasiado en responder. Intenta de nuevo.',
    'failed-precondition': 'La operación no es posible en el estado actual de los datos.',
    internal: 'El servidor no pudo completar la operación. Intenta de nuevo.',
    'invalid-argument': 'Hay datos que el servidor no acepta.',
    'network-request-failed': NO_CONNECTION,
    'not-found': NOT_FOUND,
    'object-not-found': 'El archivo ya no existe.',
    'out-of-range': 'Hay un valor fuera del rango permitido.',
    'permission-denied': NO_PERMISSION,
    'quota-exceeded': NO_CAPACITY,
    'resource-exhausted': NO_CAPACITY,
    'retry-limit-exceeded': NO_CONNECTION,
    'too-many-requests': 'Demasiados intentos. Espera unos minutos e intenta de nuevo.',
    unauthenticated: SIGNED_OUT,
    unauthorized: NO_PERMISSION,
    unavailable: NO_CONNECTION,
    unimplemented: 'El servidor no conoce esta operación.',
    'user-token-expired': SIGNED_OUT,
  }),
);

/** The database's codes have no prefix, those of the other services have their name. */
const CLOUD_CODE = /^(?:([a-z]+)\/)?([a-z-]+)$/;

/** What browsers say when a request, also one for a part of the application, finds no network. */
const FAILED_REQUEST =
  /^(?:Failed to fetch|Load failed|NetworkError\b|Unable to preload CSS|Importing a module script failed|error loading dynamically)/;

/** What the client of the server's functions says by itself: the code in other letters, or an English sentence. */
const isClientText = (message: string, code: string) =>
  message.toLowerCase().replaceAll('_', '-') === code ||
  /^(?:Response is|Request was) /.test(message);

const readText = (error: object, field: 'code' | 'message' | 'name') => {
  const value: unknown = Reflect.get(error, field);
  return typeof value === 'string' ? value.trim() : '';
};

/**
 * Message of a caught error, for the user; `fallback` when it has none.
 * The cloud's client speaks English: there the code tells what to say.
 */
export function getErrorText(error: unknown, fallback = UNKNOWN): string {
  if (typeof error === 'string') return error.trim() || fallback;
  if (!error || typeof error !== 'object') return fallback;

  const message = readText(error, 'message');
  const [, service = '', code = ''] = CLOUD_CODE.exec(readText(error, 'code')) ?? [];
  const isCloudError = readText(error, 'name') === 'FirebaseError';
  const isServerText = service === 'functions' && message && !isClientText(message, code);
  if (isCloudError && !isServerText) return CODE_TEXTS.get(code) ?? fallback;
  return FAILED_REQUEST.test(message) ? NO_CONNECTION : message || fallback;
}
