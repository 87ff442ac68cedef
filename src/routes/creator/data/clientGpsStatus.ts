import type { Cliente } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';
import { findLinkPoint } from '@/routes/services/linkPoints';

export type PositionSource = 'Corregido' | 'Directo' | 'Link';

function ownPoint(client: Cliente): LatLng | null {
  const lat = Number.parseFloat(String(client.lat));
  const lng = Number.parseFloat(String(client.lng));
  return lat && lng ? { lat, lng } : null;
}

const linksOf = ({ gps_url, gps, ubicacion, link_mapa }: Cliente) => [
  gps_url,
  gps,
  ubicacion,
  link_mapa,
];

/** Where a route takes the client to be. Of its link fields only the first filled one is read. */
export function readRoutePosition(client: Cliente, correction?: LatLng): LatLng | null {
  return (
    correction ??
    ownPoint(client) ??
    findLinkPoint([client.lat, client.lng, linksOf(client).find(Boolean)])
  );
}

/** What the client's row says of its position; any of its link fields counts. */
export function readPositionSource(client: Cliente, correction?: LatLng): PositionSource | null {
  if (correction) return 'Corregido';
  if (ownPoint(client)) return 'Directo';
  return findLinkPoint([client.lat, client.lng, ...linksOf(client)]) ? 'Link' : null;
}
