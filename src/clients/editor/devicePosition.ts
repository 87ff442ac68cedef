/**
 * Reads the device's position through the browser's geolocation, first precisely and then roughly,
 * and turns a final failure into a sentence to show. The three numbers are the error codes that
 * the Geolocation API defines.
 */
const PERMISSION_DENIED = 1;
const POSITION_UNAVAILABLE = 2;
const TIMEOUT = 3;

const FAILURE_TEXTS = new Map([
  [
    PERMISSION_DENIED,
    'Permiso de ubicación denegado. Por favor, habilita el GPS en la configuración de tu dispositivo y permite el acceso a esta app.',
  ],
  [
    POSITION_UNAVAILABLE,
    'Ubicación no disponible. Asegúrate de estar en un lugar con buena señal GPS.',
  ],
  [TIMEOUT, 'Tiempo de espera agotado. Intenta de nuevo en un lugar con mejor señal.'],
]);

const ask = (options: PositionOptions) =>
  new Promise<GeolocationPosition>((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(resolve, reject, options);
  });

/** Where the device is: exactly, or else roughly. Rejects with a sentence for the user. */
export async function readDevicePosition(): Promise<{ lat: number; lng: number }> {
  if (!navigator.geolocation) throw new Error('GPS no disponible en este dispositivo.');
  try {
    // The inner `catch` covers the first attempt only; a failure of the second reaches the outer
    // one. The two limits add up to 50 seconds, and the second attempt accepts a position up to a
    // minute old.
    const { coords } = await ask({
      enableHighAccuracy: true,
      timeout: 20_000,
      maximumAge: 0,
    }).catch(() => ask({ enableHighAccuracy: false, timeout: 30_000, maximumAge: 60_000 }));
    return { lat: coords.latitude, lng: coords.longitude };
  } catch (failure) {
    // An error with no known code gets the general sentence.
    const { code } = failure as GeolocationPositionError;
    throw new Error(FAILURE_TEXTS.get(code) ?? 'Error desconocido al obtener ubicación.');
  }
}
