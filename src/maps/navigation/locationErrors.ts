/**
 * Turns failure codes of the phone, the browser and the directions service into Spanish sentences
 * for the user. Each source has its own table, and a code that isn't in it gets a general
 * sentence.
 */
const NO_POSITION = 'No se pudo obtener tu ubicacion actual para trazar la ruta.';
const SWITCHED_OFF = 'Activa la ubicacion del telefono para poder trazar la ruta.';

/**
 * Also attached by askShell to its own error when permission is refused, so both must share this
 * constant.
 */
export const NATIVE_REFUSAL = 'OS-PLUG-GLOC-0003';

const NATIVE = new Map([
  [NATIVE_REFUSAL, 'Permite la ubicacion de la app para poder trazar la ruta.'],
  ['OS-PLUG-GLOC-0007', SWITCHED_OFF],
  ['OS-PLUG-GLOC-0017', SWITCHED_OFF],
  ['OS-PLUG-GLOC-0008', 'El uso de ubicacion esta restringido en este dispositivo.'],
  [
    'OS-PLUG-GLOC-0010',
    'Se vencio el tiempo al buscar tu ubicacion. Intenta de nuevo con ubicacion precisa activa.',
  ],
  [
    'OS-PLUG-GLOC-0002',
    'No pudimos obtener tu ubicacion actual. Revisa GPS, permiso y ubicacion precisa.',
  ],
]);

/**
 * The keys are text because codeOf turns the browser's numeric codes into strings: 3 is looked up
 * as '3'.
 */
const BROWSER = new Map([
  [
    '1',
    'Activa el permiso de ubicacion del navegador para poder trazar la ruta desde donde estas.',
  ],
  [
    '2',
    'No pudimos leer tu ubicacion actual. En iPhone revisa ubicacion precisa y el permiso del navegador.',
  ],
  [
    '3',
    'Se vencio el tiempo al buscar tu ubicacion. En iPhone intenta de nuevo con ubicacion precisa activa.',
  ],
]);

const DIRECTIONS = new Map([
  ['ZERO_RESULTS', 'No encontramos una ruta en carro hasta este cliente.'],
  ['NOT_FOUND', 'Google Maps no pudo ubicar el origen o el destino de esta ruta.'],
  [
    'REQUEST_DENIED',
    'Google Maps rechazo la solicitud de ruta. Revisa permisos y APIs del proyecto.',
  ],
  ['OVER_QUERY_LIMIT', 'Se alcanzo el limite de solicitudes de ruta en Google Maps.'],
  ['INVALID_REQUEST', 'La solicitud de ruta no es valida. Vuelve a intentarlo.'],
]);

/**
 * Accepts whatever was thrown. Without a code it gives '', which no table has, so the general
 * sentence follows. The in operator also finds inherited properties, which matters because a
 * browser's position error has its code on the prototype.
 */
const codeOf = (error: unknown) =>
  typeof error === 'object' && error !== null && 'code' in error ? String(error.code) : '';

/** Spanish sentence for a failure of the phone's position service. */
export const nativeLocationErrorText = (error: unknown) => NATIVE.get(codeOf(error)) ?? NO_POSITION;

export const browserLocationErrorText = (error: unknown) =>
  BROWSER.get(codeOf(error)) ?? NO_POSITION;

/**
 * An unlisted status is shown as it is: UNKNOWN_ERROR gives "No se pudo trazar la ruta
 * (UNKNOWN_ERROR)."
 */
export const directionsErrorText = (status: string) =>
  DIRECTIONS.get(status) ?? `No se pudo trazar la ruta (${status}).`;
