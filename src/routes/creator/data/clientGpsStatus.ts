import type { Cliente } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';
import { findLinkPoint } from '@/routes/services/linkPoints';

export interface RoutePosition {
  point: LatLng;
  source: 'Corregido' | 'Directo' | 'Link';
}

function toPoint(latitude: unknown, longitude: unknown): LatLng | null {
  const lat = Number.parseFloat(String(latitude));
  const lng = Number.parseFloat(String(longitude));
  return lat && lng ? { lat, lng } : null;
}

/** Where a route takes the client to be, and what the client's row says of it; null when nothing tells. */
export function findRoutePosition(client: Cliente, correction?: LatLng): RoutePosition | null {
  if (correction) return { point: correction, source: 'Corregido' };
  const own = toPoint(client.lat, client.lng);
  if (own) return { point: own, source: 'Directo' };
  const { lat, lng, gps_url, gps, ubicacion, link_mapa } = client;
  const linked = findLinkPoint([lat, lng, gps_url, gps, ubicacion, link_mapa]);
  if (linked) return { point: linked, source: 'Link' };
  // Clients of older imports have nothing else.
  const imported =
    toPoint(client.gps_lat, client.gps_lon) ?? toPoint(client.latitud, client.longitud);
  return imported && { point: imported, source: 'Directo' };
}
