/*
 * Finds the toll stations close to a path and adds up their tariffs. Every leg between two
 * neighbouring points is measured against the stations that have a tariff, and the sum and count
 * are doubled for the way back.
 */
import { distanceKm, type LatLng } from '@/core/rules/geometry';
import type { TollStation } from '@/dispatch/travel-cost/officialTolls';

/** Kilometres from the road within which a station counts. */
const STATION_REACH = 1.2;

function kmToLeg(station: LatLng, from: LatLng, to: LatLng): number {
  const lat = to.lat - from.lat;
  const lng = to.lng - from.lng;
  const length = lat ** 2 + lng ** 2;
  const along = length
    ? ((station.lat - from.lat) * lat + (station.lng - from.lng) * lng) / length
    : 0;
  // Holds the nearest point within the leg: a station beyond its end, say at 1.4, is measured from
  // the end point at 1.
  const share = Math.min(1, Math.max(0, along));
  return distanceKm(station, { lat: from.lat + share * lat, lng: from.lng + share * lng });
}

/** Tolls at the stations that lie on the path, in pesos; undefined when there is none. */
export function findTollsOnPath(
  path: readonly LatLng[],
  stations: readonly TollStation[],
  tariffs: ReadonlyMap<string, number>,
) {
  // Keyed by name, so a station near two legs is paid once each way.
  const passed = new Map<string, number>();
  for (const [index, to] of path.slice(1).entries()) {
    const from = path[index] ?? to;
    for (const station of stations) {
      const tariff = tariffs.get(station.normalizedName);
      if (tariff === undefined || passed.has(station.normalizedName)) continue;
      if (kmToLeg(station, from, to) <= STATION_REACH) passed.set(station.normalizedName, tariff);
    }
  }
  if (!passed.size) return undefined;
  const oneWay = [...passed.values()].reduce((sum, tariff) => sum + tariff, 0);
  return { total: 2 * oneWay, oneWay, count: 2 * passed.size, stations: [...passed.keys()] };
}
