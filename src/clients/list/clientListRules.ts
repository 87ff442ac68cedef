import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente, StoredCoordinate } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';
import type { Usuario } from '@/core/users/userRecords';
import { parseMapLinkCoords } from '@/maps/clientMapPosition';

/** Where the map opens for a client without any position. */
const TOWN_CENTRE: Readonly<LatLng> = { lat: 4.4447, lng: -75.2424 };

/** An empty text counts as a coordinate, and so as 0. */
const firstPresent = (...values: (StoredCoordinate | undefined)[]) =>
  Number(values.find((value) => value !== null && value !== undefined) ?? 0);

// Degrees; 0 when the client has no position.
export const clientLatitude = ({ latitud, gps_lat, lat }: Cliente): number =>
  firstPresent(latitud, gps_lat, lat);
export const clientLongitude = ({ longitud, gps_lon, lng }: Cliente): number =>
  firstPresent(longitud, gps_lon, lng);

export function lacksPosition(client: Cliente): boolean {
  return clientLatitude(client) === 0 || !client.gps_url;
}

/** Null unless both are numbers other than 0. */
function toPoint(latitude: unknown, longitude: unknown): LatLng | null {
  const lat = Number.parseFloat(String(latitude));
  const lng = Number.parseFloat(String(longitude));
  return lat && lng ? { lat, lng } : null;
}

/** Where the map opens to show or correct the client's position. */
export function clientMapStart(client: Cliente): Readonly<LatLng> {
  return (
    toPoint(client.latitud, client.longitud) ??
    toPoint(client.gps_lat, client.gps_lon) ??
    parseMapLinkCoords(client.gps_url) ??
    toPoint(client.lat, client.lng) ??
    TOWN_CENTRE
  );
}

const usersById = rememberForList(
  (users: readonly Usuario[]) => new Map(users.map((user) => [user.id, user])),
);

/** In place of a seller's name, on screen and in exported sheets. */
export const NO_SELLER = 'N/A';

/** Readable name of the assigned seller. */
export function clientSellerName({ vendedor }: Cliente, vendedores: Usuario[]): string {
  if (!vendedor) return NO_SELLER;
  const user = usersById(vendedores).get(vendedor);
  return user?.username || user?.nombre || vendedor;
}
