/*
 * Checks a chosen point and hands it to the opener's callback, turning a failure into a text for
 * the user.
 */
import type { LatLng } from '@/core/rules/geometry';

/** Hands the point to the dialog's opener. Null when that is done, else why not. */
export function saveLocation(
  { lat, lng }: LatLng,
  onConfirm: ((lat: number, lng: number) => void) | undefined,
): string | null {
  // This must come before the range check: comparisons with NaN are false, so NaN would pass that
  // one.
  if (!Number.isFinite(lat) || !Number.isFinite(lng)) {
    return 'Error: Coordenadas inválidas. Por favor selecciona una ubicación válida en el mapa.';
  }
  // The limits themselves are accepted, such as 90 or -180.
  if (Math.abs(lat) > 90 || Math.abs(lng) > 180)
    return 'Error: Las coordenadas están fuera del rango válido.';
  if (!onConfirm)
    return 'Error: No se puede guardar la ubicación. La funcionalidad de guardado no está configurada.';
  try {
    onConfirm(lat, lng);
    return null;
  } catch (error) {
    console.error('[MapModal] No se pudo guardar la ubicación:', error);
    return 'Error al guardar la ubicación. Ver consola para detalles.';
  }
}
