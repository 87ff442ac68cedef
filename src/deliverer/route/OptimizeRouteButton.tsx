/*
 * Offers a button that reorders the stops of a run by nearness. A press finds the starting point,
 * computes the new order and hands it to `reorderStops`, with one notice before and one after. The
 * button stays disabled while the action is busy.
 */
import { MapPin } from 'lucide-react';
import { useAction } from '@/controls/useAction';
import { SUCCESS_PAUSE, showSuccessAlert } from '@/core/messages/alertService';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { resolveRouteStartPoint } from '@/deliverer/route/routeStartPoint';
import { optimizeStopOrder } from '@/deliverer/route/stopOrder';

export interface OptimizeRouteButtonProps {
  home: DelivererHome;
  manifest: ManifiestoEntrega;
}

/** Milliseconds by which a timer may be early. */
const MARGIN = 50;

async function optimizeRoute({ stops, reorderStops }: DelivererHome, manifest: ManifiestoEntrega) {
  // Comes first because it may reject: then neither a notice nor a new order has been given.
  const start = await resolveRouteStartPoint(manifest);
  showSuccessAlert('Optimizando ruta...');
  // Only stops without an outcome can move. An empty list ends here too, since `every` is true for
  // it.
  if (stops.every((stop) => stop.estadoDetallado)) return;
  reorderStops(optimizeStopOrder(stops, start));
  // A notice that follows another at once would be dropped.
  await new Promise((resolve) => setTimeout(resolve, SUCCESS_PAUSE + MARGIN));
  showSuccessAlert(`Ruta optimizada desde ${start.nombre}.`);
}

export function OptimizeRouteButton({ home, manifest }: OptimizeRouteButtonProps) {
  const { isBusy, run } = useAction();
  return (
    <button
      type="button"
      className="btn small btn-danger"
      disabled={isBusy}
      onClick={() => run(() => optimizeRoute(home, manifest))}
    >
      <MapPin aria-hidden="true" /> Optimizar Ruta
    </button>
  );
}
