/*
 * Works out which zone each client belongs to, from the zones' polygons and from the client codes
 * they list. Polygons are tried first and the lists fill in the clients still without a zone, so
 * the order of the two passes decides who wins. Lookups must pass the code or id through
 * `normalizeIdentifier`, as the keys were.
 */
import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { isPointInPolygon, type LatLng } from '@/core/rules/geometry';
import { polygonArea } from '@/core/rules/zoneKeys';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { normalizeIdentifier } from '@/core/users/userNames';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import { forEachSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** From a client's code or id, trimmed, in lower case, to the name of its zone. */
export type ClientZoneIndex = ReadonlyMap<string, string>;

function positionOf(client: Cliente): LatLng | null {
  const lat = Number.parseFloat(firstFilledText(client.lat, client.gps_lat, client.latitud));
  const lng = Number.parseFloat(firstFilledText(client.lng, client.gps_lon, client.longitud));
  // A coordinate that is unreadable or exactly 0 leaves the client without a position, so just the
  // zones' lists can place it.
  return lat && lng ? { lat, lng } : null;
}

function* indexClients(
  zones: readonly ZonaDistribucion[],
  clients: readonly Cliente[],
): Sliced<ClientZoneIndex> {
  const index = new Map<string, string>();
  // Sorting by area lets `find` stop at the innermost of nested polygons. Rings with fewer than
  // three points enclose nothing and are dropped.
  const smallestFirst = zones
    .map((zone) => ({ name: toTrimmedText(zone.nombre), ring: compactRecords(zone.coordenadas) }))
    .filter(({ ring }) => ring.length >= 3)
    .sort((a, b) => polygonArea(a.ring) - polygonArea(b.ring));
  // Without a usable polygon an empty list is walked, which spares the pass over the clients.
  yield* forEachSliced(smallestFirst.length ? clients : [], (client) => {
    const position = positionOf(client);
    const zone = position && smallestFirst.find(({ ring }) => isPointInPolygon(position, ring));
    if (!zone?.name) return;
    index.set(normalizeIdentifier(client.codigo), zone.name);
    index.set(normalizeIdentifier(client.id), zone.name);
  });
  for (const zone of zones) {
    const name = toTrimmedText(zone.nombre);
    yield* forEachSliced(compactRecords(zone.clientes_incluidos), (code) => {
      const key = normalizeIdentifier(code);
      // The `has` check keeps the zone found by polygon, and the first zone that lists a code when
      // several do.
      if (name && !index.has(key)) index.set(key, name);
    });
  }
  // Clients without a code or an id may have been stored under the empty key; left in, it would
  // give a zone to orders that name no client.
  index.delete('');
  return index;
}

/**
 * One memory for each list of zones, and within it one index for each list of clients.
 */
const indexesOf = rememberForList((zones: readonly ZonaDistribucion[]) =>
  rememberSliced((clients: readonly Cliente[]) => indexClients(zones, clients)),
);

/** The smallest polygon around the client, else the first zone that lists it. Remembered for each pair of lists. */
export function buildClientZoneIndex(
  zones: readonly ZonaDistribucion[] | undefined,
  clients: readonly Cliente[] | undefined,
): Sliced<ClientZoneIndex> {
  return indexesOf(compactRecords(zones))(compactRecords(clients));
}
