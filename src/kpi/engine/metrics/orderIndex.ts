import { isDateInRange, toISODateString } from '@/core/calendar/calendarDates';
import { GLOBAL_START } from '@/core/calendar/periods';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import {
  compactRecords,
  isCancelledOrReturned,
  orderDate,
  timestampDay,
  toLocalNoonDate,
} from '@/kpi/engine/metrics/recordReaders';
import {
  filterSliced,
  forEachSliced,
  rememberSliced,
  type Sliced,
} from '@/kpi/engine/metrics/slicedMetric';

// A list is gone through once to find the days of its records. Every period is then cut from that index, in the
// order of the list, since ties go to the record met first. A period's list keeps its identity, so what is
// derived from it can be remembered by it.

/** Positions in a list by day, YYYY-MM-DD, each in rising order. Records without a day are left out. */
export type DayIndex = ReadonlyMap<string, readonly number[]>;

/** Which day of an order counts: `fecha`; `fechaPedido`, else `fecha`; or that of `orderDate`. */
export type OrderDayRule = 'fecha' | 'fechaPedido' | 'orderDate';

function* indexByDay<T>(records: readonly T[], dayOf: (record: T) => string): Sliced<DayIndex> {
  const index = new Map<string, number[]>();
  yield* forEachSliced(records, (record, position) => {
    const day = record ? dayOf(record) : '';
    const positions = index.get(day);
    if (positions) positions.push(position);
    else if (day) index.set(day, [position]);
  });
  return index;
}

/** The records that one of the indexes dates within the period, by the bounds of `isDateInRange`. */
function* cutPeriod<T>(
  records: readonly T[],
  indexes: readonly DayIndex[],
  start = '',
  end = '',
): Sliced<readonly T[]> {
  const days = indexes.flatMap((index) =>
    [...index].filter(([day]) => isDateInRange(day, start, end)),
  );
  const positions = new Uint32Array(days.reduce((count, [, ofDay]) => count + ofDay.length, 0));
  let filled = 0;
  for (const [, ofDay] of days) {
    positions.set(ofDay, filled);
    filled += ofDay.length;
  }
  yield;
  const inPeriod: T[] = [];
  let previous = -1;
  for (const position of positions.sort()) {
    const record = records[position];
    if (record && position !== previous) inPeriod.push(record);
    previous = position;
  }
  yield;
  return inPeriod;
}

const daysOfNoons = new Map<number, string>();

/** The day of `orderDate`, YYYY-MM-DD; "" without one. */
export function orderDateDay(order: Pedido): string {
  const noon = orderDate(order);
  if (!noon) return '';
  let day = daysOfNoons.get(noon.getTime());
  if (day === undefined) {
    day = toISODateString(noon);
    daysOfNoons.set(noon.getTime(), day);
  }
  return day;
}

const ORDER_DAYS: Record<OrderDayRule, (order: Pedido) => string> = {
  fecha: (order) => toISODateString(order.fecha),
  fechaPedido: (order) => toISODateString(order.fechaPedido || order.fecha),
  orderDate: orderDateDay,
};

export const orderIndex = rememberSliced((orders: readonly Pedido[], rule: OrderDayRule) =>
  indexByDay(orders, ORDER_DAYS[rule]),
);

/** YYYY-MM-DD; "" without orders. */
export const firstOrderDay = rememberSliced(function* (orders: readonly Pedido[]) {
  const [first = ''] = [...(yield* orderIndex(orders, 'fecha')).keys()].sort();
  return first;
});

const cutOrders = rememberSliced(function* (
  orders: readonly Pedido[],
  rule: OrderDayRule,
  start?: string,
  end?: string,
) {
  return yield* cutPeriod(orders, [yield* orderIndex(orders, rule)], start, end);
});

/** The orders whose day passes `isDateInRange`, in any state. */
export function ordersInPeriod(
  orders: readonly Pedido[] | undefined,
  start: string | undefined,
  end: string | undefined,
  rule: OrderDayRule = 'fecha',
): Sliced<readonly Pedido[]> {
  return cutOrders(compactRecords(orders), rule, start, end);
}

const LAST_DAY = '9999-12-31';

/** The orders by their `orderDate`, in any state. Both days included; a bound that is no date sets none. */
export function ordersDatedInPeriod(
  orders: readonly Pedido[] | undefined,
  start: string | undefined,
  end: string | undefined,
): Sliced<readonly Pedido[]> {
  const first = toISODateString(toLocalNoonDate(start)) || GLOBAL_START;
  const last = toISODateString(toLocalNoonDate(end)) || LAST_DAY;
  return ordersInPeriod(orders, first, last, 'orderDate');
}

const withoutUndoneSales = rememberSliced((orders: readonly Pedido[]) =>
  filterSliced(orders, (order) => !isCancelledOrReturned(order)),
);

/** As `ordersDatedInPeriod`, without cancelled and returned orders. */
export function* validOrdersInPeriod(
  orders: readonly Pedido[] | undefined,
  start: string | undefined,
  end: string | undefined,
): Sliced<readonly Pedido[]> {
  return yield* withoutUndoneSales(yield* ordersDatedInPeriod(orders, start, end));
}

/** By `id`; of two orders with one id the first. */
export const ordersById = rememberSliced(function* (
  orders: readonly Pedido[],
): Sliced<ReadonlyMap<string, Pedido>> {
  const byId = new Map<string, Pedido>();
  yield* forEachSliced(compactRecords(orders), (order) => {
    if (!byId.has(order.id)) byId.set(order.id, order);
  });
  return byId;
});

/** The first date that a visit holds. */
export const visitMoment = (visit: VisitaCliente): unknown =>
  visit.fecha || visit.createdAt || visit.timestamp || visit.fechaRegistro;

const visitIndex = rememberSliced((visits: readonly VisitaCliente[]) =>
  indexByDay(visits, (visit) => toISODateString(visit.fecha || visit.createdAt)),
);

const visitMomentIndex = rememberSliced((visits: readonly VisitaCliente[]) =>
  indexByDay(visits, (visit) => {
    // A date without a time can't fall on another day than the one it names.
    const isPlainDate = typeof visit.fecha === 'string' && visit.fecha.length === 10;
    return isPlainDate ? '' : timestampDay(visitMoment(visit));
  }),
);

const cutVisits = rememberSliced(function* (
  visits: readonly VisitaCliente[],
  rule: 'day' | 'dayOrMoment',
  start?: string,
  end?: string,
) {
  const indexes = [yield* visitIndex(visits)];
  if (rule === 'dayOrMoment' && start !== GLOBAL_START)
    indexes.push(yield* visitMomentIndex(visits));
  return yield* cutPeriod(visits, indexes, start, end);
});

/**
 * The visits whose `fecha`, else `createdAt`, passes `isDateInRange`. With "dayOrMoment" also those whose
 * `visitMoment` falls within a period that has a start.
 */
export function visitsInPeriod(
  visits: readonly VisitaCliente[] | undefined,
  start: string | undefined,
  end: string | undefined,
  rule: 'day' | 'dayOrMoment' = 'day',
): Sliced<readonly VisitaCliente[]> {
  return cutVisits(compactRecords(visits), rule, start, end);
}
