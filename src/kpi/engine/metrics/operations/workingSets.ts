import { isDateInRange } from '@/core/calendar/calendarDates';
import { GLOBAL_START } from '@/core/calendar/periods';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { ordersInPeriod, visitsInPeriod } from '@/kpi/engine/metrics/orderIndex';
import {
  compactRecords,
  isMerchandiserVisit,
  isNoSaleVisit,
  isVisitNotMade,
  timestampDay,
} from '@/kpi/engine/metrics/recordReaders';
import { filterSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { statusCode } from '@/kpi/engine/metrics/statusCode';

/** Lists that the operations metrics share. Those of the period are made when first asked for, once for all cards. */
export interface OperationsWorkingSets {
  readonly orders: readonly Pedido[];
  /** All loaded orders, else `orders`. */
  readonly allOrders: readonly Pedido[];
  readonly visits: readonly VisitaCliente[];
  readonly products: readonly Producto[];
  readonly clients: readonly Cliente[];
  periodOrders(): Sliced<readonly Pedido[]>;
  /** Period orders whose `estado` is not exactly "ANULADO", "RECHAZADO" or "DEVOLUCION". */
  effectiveOrders(): Sliced<readonly Pedido[]>;
  /** Period orders without those in any state of cancellation. */
  uncancelledOrders(): Sliced<readonly Pedido[]>;
  /** Period orders that are no longer pending. */
  dispatchedOrders(): Sliced<readonly Pedido[]>;
  periodVisits(): Sliced<readonly VisitaCliente[]>;
  /** Period visits without those that are still to come or were called off. */
  madeVisits(): Sliced<readonly VisitaCliente[]>;
  /** Of the made visits. */
  merchandiserVisits(): Sliced<readonly VisitaCliente[]>;
  noSaleVisits(): Sliced<readonly VisitaCliente[]>;
}

/** State codes of an order that has been delivered. */
export const DELIVERED_STATES: ReadonlySet<string> = new Set([
  'ENTREGADO',
  'ENVIADO',
  'FACTURADO',
  'COMPLETADO',
  'FINALIZADO',
  'PAGADO',
  'RECIBIDO',
]);

/** State codes of an order that has been cancelled. */
export const CANCELLED_STATES: ReadonlySet<string> = new Set([
  'ANULADO',
  'CANCELADO',
  'CANCELADA',
  'ANULACION',
  'ANULADO_TOTAL',
]);

export const isPendingOrder = ({ estado }: Pedido): boolean => statusCode(estado) === 'PENDIENTE';

/** A part of a period's records, remembered by the period's list. */
function subset<T>(keep: (record: T) => boolean) {
  const partOf = rememberSliced((records: readonly T[]) => filterSliced(records, keep));
  return function* (period: Sliced<readonly T[]>): Sliced<readonly T[]> {
    return yield* partOf(yield* period);
  };
}

const effective = subset<Pedido>(
  ({ estado }) => estado !== 'ANULADO' && estado !== 'RECHAZADO' && estado !== 'DEVOLUCION',
);
const uncancelled = subset<Pedido>(({ estado }) => !CANCELLED_STATES.has(statusCode(estado)));
const dispatched = subset<Pedido>((order) => !isPendingOrder(order));
const made = subset<VisitaCliente>((visit) => !isVisitNotMade(visit));
const byMerchandisers = subset<VisitaCliente>(isMerchandiserVisit);
const withoutSale = subset<VisitaCliente>(isNoSaleVisit);

export function operationsWorkingSets(context: KpiContext): OperationsWorkingSets {
  const { peds, globalPeds, visits, startDate, endDate } = context;
  const periodOrders = () => ordersInPeriod(peds, startDate, endDate);
  const periodVisits = () => visitsInPeriod(visits, startDate, endDate, 'dayOrMoment');
  const madeVisits = () => made(periodVisits());
  return {
    orders: compactRecords(peds),
    allOrders: compactRecords(Array.isArray(globalPeds) ? globalPeds : peds),
    visits: compactRecords(visits),
    products: compactRecords(context.catalogo),
    clients: compactRecords(context.clientes),
    periodOrders,
    effectiveOrders: () => effective(periodOrders()),
    uncancelledOrders: () => uncancelled(periodOrders()),
    dispatchedOrders: () => dispatched(periodOrders()),
    periodVisits,
    madeVisits,
    merchandiserVisits: () => byMerchandisers(madeVisits()),
    noSaleVisits: () => withoutSale(periodVisits()),
  };
}

/** Both days included. Never holds with the start "GLOBAL_START". */
export function isInPeriodByTimestamp(value: unknown, startDate = '', endDate = ''): boolean {
  return startDate !== GLOBAL_START && isDateInRange(timestampDay(value), startDate, endDate);
}

/** The client that the context is about, else that of its first order. */
export function* contextClientId(
  context: KpiContext,
  sets: OperationsWorkingSets,
): Sliced<string | undefined> {
  if (context.forcedContextId) return context.forcedContextId;
  const [firstOfPeriod] = yield* sets.periodOrders();
  return firstOfPeriod?.clienteId || sets.orders[0]?.clienteId || undefined;
}
