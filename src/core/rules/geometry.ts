/** Position in decimal degrees. */
export interface LatLng {
  lat: number;
  lng: number;
}

const EARTH_RADIUS_KM = 6371;

const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

/** The polygon isn't closed: the last vertex joins the first. Fewer than three vertices hold no point. */
export function isPointInPolygon(point: LatLng, polygon: readonly LatLng[]): boolean {
  let isInside = false;
  let previous = polygon.at(-1);
  if (!previous || polygon.length < 3) return false;
  // Each side that a line from the point to the east crosses changes the answer.
  for (const vertex of polygon) {
    const spansLatitude = vertex.lat > point.lat !== previous.lat > point.lat;
    if (spansLatitude) {
      const part = (point.lat - vertex.lat) / (previous.lat - vertex.lat);
      if (point.lng < vertex.lng + part * (previous.lng - vertex.lng)) isInside = !isInside;
    }
    previous = vertex;
  }
  return isInside;
}

/** Great-circle distance. */
export function haversineKm(lat1: number, lng1: number, lat2: number, lng2: number): number {
  const a =
    Math.sin(toRadians(lat2 - lat1) / 2) ** 2 +
    Math.cos(toRadians(lat1)) *
      Math.cos(toRadians(lat2)) *
      Math.sin(toRadians(lng2 - lng1) / 2) ** 2;
  return EARTH_RADIUS_KM * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a));
}

export const distanceKm = (from: LatLng, to: LatLng) =>
  haversineKm(from.lat, from.lng, to.lat, to.lng);
