import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { getOrderVersion, type Pedido } from '@/core/records/orderRecord';
import { isOnTheRoad } from '@/core/records/orderStates';
import type { RegistroEntrega } from '@/core/records/registroEntrega';
import type { ClientIndex } from '@/deliverer/home/clientDeliveryInfo';
import {
  isOrderHandled,
  type ParadaEntrega,
  stateOf,
  toDeliveryStop,
} from '@/deliverer/home/deliveryStop';
import type { ActiveManifest } from '@/dispatch/manifests/manifestServices';

/** What a recorded delivery or incident makes of its stop. */
export type StopResult = Pick<
  ParadaEntrega,
  | 'estado'
  | 'estadoDetallado'
  | 'total'
  | 'recaudoMetodo'
  | 'montoRecaudado'
  | 'montoRecaudadoEfectivo'
  | 'montoRecaudadoTransferencia'
>;

/** The run as the phone holds it between two loads. */
export interface ActiveRoute {
  manifest: ManifiestoEntrega;
  /** As the last load brought them, in stop order. */
  orders: readonly Pedido[];
  /** Recorded on this phone, by order id; `version` is that of the order that was checked out. */
  results: ReadonlyMap<string, { version: number; result: StopResult }>;
}

export function resultOf({ recaudo, estadoFinal }: RegistroEntrega): StopResult {
  return {
    estado: recaudo.metodo === 'NO_PAGO' ? estadoFinal : 'ENTREGADO',
    estadoDetallado: estadoFinal,
    total: recaudo.monto,
    recaudoMetodo: recaudo.metodo,
    montoRecaudado: recaudo.monto,
    montoRecaudadoEfectivo: recaudo.montoEfectivo ?? 0,
    montoRecaudadoTransferencia: recaudo.montoTransferencia ?? 0,
  };
}

/** The manifest goes on listing an order that the office took back or gave to another run. */
function isStopOf(manifestId: string, stop: ParadaEntrega): boolean {
  if (stop.manifiestoId) return stop.manifiestoId === manifestId;
  return isOrderHandled(stop) || isOnTheRoad(stop.estado);
}

/**
 * The App's list of orders lags behind the server, and a load takes its orders from there. So a result recorded here
 * holds until a load brings a newer order, and a pending stop follows the list.
 */
export function routeStops(
  { manifest, orders, results }: ActiveRoute,
  allOrders: readonly Pedido[],
  clientIndex: ClientIndex,
): ParadaEntrega[] {
  const ids = new Set(orders.map(({ id }) => id));
  const listed = new Map(
    allOrders.filter(({ id }) => ids.has(id)).map((order) => [order.id, order]),
  );
  const stopOf = (order: Pedido): ParadaEntrega => {
    const stop = toDeliveryStop(order, clientIndex);
    const version = getOrderVersion(order);
    const recorded = results.get(order.id);
    const latest = listed.get(order.id);
    const seen = Math.max(version, recorded?.version ?? 0);
    // So the office gives back to the deliverer what he reported by mistake.
    const isPutBack = latest && stateOf(latest) === 'EN TRANSITO' && getOrderVersion(latest) > seen;
    if (isPutBack) return toDeliveryStop(latest, clientIndex);
    if (recorded && version <= recorded.version) return { ...stop, ...recorded.result };
    const isOutdated = latest && !isOrderHandled(stop) && getOrderVersion(latest) > version;
    return isOutdated ? toDeliveryStop(latest, clientIndex) : stop;
  };
  return orders.map(stopOf).filter((stop) => isStopOf(manifest.id, stop));
}

/** The route after a load: in the manifest's order again, with the results of the same run kept. */
export function loadedRoute(
  { manifiesto, pedidos }: ActiveManifest,
  before: ActiveRoute | null,
): ActiveRoute {
  const results = before?.manifest.id === manifiesto.id ? before.results : new Map();
  return { manifest: manifiesto, orders: pedidos, results };
}

export function withResult(
  route: ActiveRoute,
  stop: ParadaEntrega,
  result: StopResult,
): ActiveRoute {
  const results = new Map(route.results).set(stop.id, { version: getOrderVersion(stop), result });
  return { ...route, results };
}

/** Orders that aren't among the stops go last. */
export function withStopOrder(route: ActiveRoute, stops: readonly ParadaEntrega[]): ActiveRoute {
  const places = new Map(stops.map(({ id }, place) => [id, place]));
  const placeOf = ({ id }: Pedido) => places.get(id) ?? places.size;
  return { ...route, orders: route.orders.toSorted((a, b) => placeOf(a) - placeOf(b)) };
}
