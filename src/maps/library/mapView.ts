import type { LatLng } from '@/core/rules/geometry';
import type { MapObject } from '@/maps/mapLibraryObjects';

/** Shows all the points, `margin` pixels clear of the edges and of the `coveredTop` pixels that something lies over. */
export function fitToPoints(
  map: MapObject,
  points: readonly LatLng[],
  margin: number,
  coveredTop = 0,
): void {
  if (points.length === 0) return;
  const lats = points.map(({ lat }) => lat);
  const lngs = points.map(({ lng }) => lng);
  map.fitBounds(
    {
      north: Math.max(...lats),
      south: Math.min(...lats),
      east: Math.max(...lngs),
      west: Math.min(...lngs),
    },
    { top: margin + coveredTop, right: margin, bottom: margin, left: margin },
  );
}

/** Has the map measure itself again. */
export function notifyResize(map: MapObject): void {
  google.maps.event.trigger(map, 'resize');
}
