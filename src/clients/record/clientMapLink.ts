/**
 * Address prefix of links that only carry a point; ends in "/". The client list stores them for a point picked on
 * the map, and the import's template holds one without a point.
 */
export const PLACEHOLDER_MAP_LINK_PREFIX = 'https://maps.google.com/';

const PLACEHOLDER_HOST = new URL(PLACEHOLDER_MAP_LINK_PREFIX).host;
const POINT = /[?&]q=(-?\d+(?:\.\d+)?)(?:,|%2C)(-?\d+(?:\.\d+)?)(?![\d.])/i;

/** Link that opens the map provider at the point. */
export function buildClientMapLink(lat: number, lng: number): string {
  return `https://www.google.com/maps?q=${lat},${lng}`;
}

/** False for a link that is blank, leads to 0,0 or is a placeholder without a point. */
export function isUsableClientMapLink(gpsUrl: string | undefined): boolean {
  const link = gpsUrl?.trim();
  if (!link || link.includes('0,0')) return false;
  if (!link.includes(PLACEHOLDER_HOST)) return true;
  const [, lat, lng] = POINT.exec(link) ?? [];
  return Boolean(Number(lat) && Number(lng));
}
