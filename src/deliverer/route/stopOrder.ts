import type { LatLng } from '@/core/rules/geometry';
import type { ParadaEntrega } from '@/deliverer/home/deliveryStop';

/** Stops with an outcome stay first; the others follow nearest next from the start, those without a position last. */
export function optimizeStopOrder(stops: readonly ParadaEntrega[], start: LatLng): ParadaEntrega[] {
  const ordered = stops.filter((stop) => stop.estadoDetallado);
  const open = stops.filter((stop) => !stop.estadoDetallado);
  const placed = open.flatMap((stop) =>
    stop.lat && stop.lng ? [{ stop, lat: stop.lat, lng: stop.lng }] : [],
  );
  let here = start;
  while (placed.length > 0) {
    // Plain degrees: this near the equator they are as long in both directions.
    const distance = ({ lat, lng }: LatLng) => Math.hypot(lat - here.lat, lng - here.lng);
    const nearest = placed.reduce((best, next) => (distance(next) < distance(best) ? next : best));
    placed.splice(placed.indexOf(nearest), 1);
    ordered.push(nearest.stop);
    here = nearest;
  }
  return [...ordered, ...open.filter((stop) => !stop.lat || !stop.lng)];
}

/** Puts the dragged stop in the place of the one it was dropped on. */
export function moveStop(
  stops: readonly ParadaEntrega[],
  draggedId: string,
  overId: string,
): readonly ParadaEntrega[] {
  const dragged = stops.find(({ id }) => id === draggedId);
  const place = stops.findIndex(({ id }) => id === overId);
  return dragged && place >= 0
    ? stops.filter((stop) => stop !== dragged).toSpliced(place, 0, dragged)
    : stops;
}
