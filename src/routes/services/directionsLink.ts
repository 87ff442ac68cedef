import type { LatLng } from '@/core/rules/geometry';

/** Points between start and end that a link may hold. */
const MAX_WAYPOINTS = 9;

/** '' without stops. Holds at most the first nine stops and the last. */
export function buildDirectionsUrl(
  startLat: number,
  startLng: number,
  stops: readonly LatLng[],
): string {
  const last = stops.at(-1);
  if (!last) return '';
  const toText = ({ lat, lng }: LatLng) => `${lat},${lng}`;
  const waypoints = stops.slice(0, -1).slice(0, MAX_WAYPOINTS).map(toText).join('|');
  return [
    'https://www.google.com/maps/dir/?api=1',
    `origin=${startLat},${startLng}`,
    `destination=${toText(last)}`,
    ...(waypoints ? [`waypoints=${waypoints}`] : []),
    'travelmode=driving',
  ].join('&');
}
