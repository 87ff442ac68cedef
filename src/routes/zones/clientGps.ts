import type { Cliente } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';
import { findLinkPoint } from '@/routes/services/linkPoints';

/** Positions by client id that win over the clients' own. */
export type Corrections = ReadonlyMap<string, LatLng>;

export const clientIdOf = (client: Cliente) => client.id || client.codigo || '';

const isInColombia = ({ lat, lng }: LatLng) => lat >= -5 && lat <= 14 && lng >= -82 && lng <= -66;

function ownPosition(client: Cliente): LatLng | null {
  const { lat, lng, gps_url, gps, ubicacion, link_mapa } = client;
  const point = { lat: Number.parseFloat(String(lat)), lng: Number.parseFloat(String(lng)) };
  if (isInColombia(point)) return point;
  // Clients of older imports have nothing but the last two.
  const pairs = [`${client.gps_lat},${client.gps_lon}`, `${client.latitud},${client.longitud}`];
  return findLinkPoint([lat, lng, gps_url, gps, ubicacion, link_mapa, ...pairs], isInColombia);
}

const known = new WeakMap<Cliente, LatLng | null>();

/** Position of a client for zone purposes; null without a valid one. */
export function resolveClientGps(client: Cliente, corrections?: Corrections): LatLng | null {
  if (!known.has(client)) known.set(client, ownPosition(client));
  return corrections?.get(clientIdOf(client)) ?? known.get(client) ?? null;
}
