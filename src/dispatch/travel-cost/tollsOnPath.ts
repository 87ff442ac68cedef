import type { TollStation } from '@/dispatch/travel-cost/officialTolls';

/** Degrees. */
export interface MapPoint {
  lat: number;
  lng: number;
}

/** Kilometres from the road within which a station counts. */
const STATION_REACH = 1.2;
const EARTH_RADIUS_KM = 6371;

const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

export function greatCircleKm(from: MapPoint, to: MapPoint): number {
  const halfLat = Math.sin(toRadians(to.lat - from.lat) / 2);
  const halfLng = Math.sin(toRadians(to.lng - from.lng) / 2);
  const chord =
    halfLat ** 2 + Math.cos(toRadians(from.lat)) * Math.cos(toRadians(to.lat)) * halfLng ** 2;
  return 2 * EARTH_RADIUS_KM * Math.asin(Math.min(1, Math.sqrt(chord)));
}

function kmToLeg(station: MapPoint, from: MapPoint, to: MapPoint): number {
  const lat = to.lat - from.lat;
  const lng = to.lng - from.lng;
  const length = lat ** 2 + lng ** 2;
  const along = length
    ? ((station.lat - from.lat) * lat + (station.lng - from.lng) * lng) / length
    : 0;
  const share = Math.min(1, Math.max(0, along));
  return greatCircleKm(station, { lat: from.lat + share * lat, lng: from.lng + share * lng });
}

/** Tolls at the stations that lie on the path, in pesos; undefined when there is none. */
export function findTollsOnPath(
  path: readonly MapPoint[],
  stations: readonly TollStation[],
  tariffs: ReadonlyMap<string, number>,
) {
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
