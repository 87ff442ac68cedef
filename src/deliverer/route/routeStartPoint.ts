/*
 * Finds the point from which a route is ordered, trying three sources in turn: the manifest, the
 * configured pay scheme and the position of the device. The first two yield null when they have no
 * usable point, which moves the search on. The device is the last resort, so its failure rejects
 * the whole search.
 */
import { readDevicePosition } from '@/clients/editor/devicePosition';
import { isRecord } from '@/core/documents/fieldKinds';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { firstFilledText } from '@/core/text/trimmedText';
import {
  getDeliveryTariffRules,
  getTravelTariffRules,
} from '@/dispatch/pay-schemes/paySchemeStorage';

export interface RouteStartPoint {
  lat: number;
  lng: number;
  nombre: string;
}

/** The `puntoPartida` of a manifest or a pay scheme. */
function startPointOf(holder: unknown, unnamed: string): RouteStartPoint | null {
  const point = isRecord(holder) ? holder.puntoPartida : null;
  if (!isRecord(point)) return null;
  // Accepts numbers and numeric text alike: "4.61" gives 4.61. A missing value becomes the text
  // "undefined" and then NaN, so the point is refused, while a coordinate of 0 is kept.
  const lat = Number.parseFloat(String(point.lat));
  const lng = Number.parseFloat(String(point.lng));
  return Number.isFinite(lat) && Number.isFinite(lng)
    ? { lat, lng, nombre: firstFilledText(point.nombre, unnamed) }
    : null;
}

async function configuredStartPoint({
  tipoDespacho,
}: ManifiestoEntrega): Promise<RouteStartPoint | null> {
  const readScheme =
    tipoDespacho?.toUpperCase() === 'VIAJERO' ? getTravelTariffRules : getDeliveryTariffRules;
  try {
    // The `await` must stay inside the `try`; otherwise a failed read would escape and the device
    // position would not be tried.
    return startPointOf(await readScheme(), 'punto de partida configurado');
  } catch (error) {
    console.warn('[Entregador] No se pudo leer punto de partida configurado', error);
    return null;
  }
}

async function deviceStartPoint(): Promise<RouteStartPoint> {
  if (!navigator.geolocation)
    throw new Error('El manifiesto no tiene punto de partida y el GPS no está disponible.');
  try {
    return { ...(await readDevicePosition()), nombre: 'tu ubicación actual' };
  } catch (cause) {
    throw new Error('No se pudo obtener punto de partida ni ubicación GPS.', { cause });
  }
}

/** From the manifest, else from its pay scheme, else where the phone is. Rejects with a sentence for the user. */
export async function resolveRouteStartPoint(
  manifest: ManifiestoEntrega,
): Promise<RouteStartPoint> {
  return (
    startPointOf(manifest, 'punto de partida') ??
    (await configuredStartPoint(manifest)) ??
    deviceStartPoint()
  );
}
