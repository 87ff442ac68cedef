import { toISODateString } from '@/core/calendar/calendarDates';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import {
  isPendingOrder,
  type OperationsWorkingSets,
} from '@/kpi/engine/metrics/operations/workingSets';
import { visitMoment } from '@/kpi/engine/metrics/orderIndex';
import { timestampDay } from '@/kpi/engine/metrics/recordReaders';
import {
  countSliced,
  forEachSliced,
  rememberSliced,
  type Sliced,
} from '@/kpi/engine/metrics/slicedMetric';

// An interaction is one seller with one client on one day, however many orders and no-sales came of it.

const dayKey = (date: unknown) => toISODateString(date) || timestampDay(date);
const nameKey = (name: unknown) => toTrimmedText(name).toLowerCase();

/** "" without a day. A record that names nobody is an interaction by itself. */
function interactionKey(seller: unknown, client: unknown, date: unknown, ownKey: string | number) {
  const day = dayKey(date);
  if (!day) return '';
  const [who, whom] = [nameKey(seller), nameKey(client)];
  return who || whom ? `${who}||${whom}||${day}` : `${day}#${ownKey}`;
}

/** "" without a client or a day. */
function clientDayKey(client: unknown, date: unknown) {
  const [whom, day] = [nameKey(client), dayKey(date)];
  return whom && day && `${whom}||${day}`;
}

/** The distinct keys of a list's records, remembered by the list; "" is no key. */
function keysOf<T>(keyOf: (record: T, position: number) => string) {
  return rememberSliced(function* (records: readonly T[]): Sliced<ReadonlySet<string>> {
    const keys = new Set<string>();
    yield* forEachSliced(records, (record, position) => keys.add(keyOf(record, position)));
    keys.delete('');
    return keys;
  });
}

const saleInteractions = keysOf<Pedido>((order, position) => {
  if (isPendingOrder(order)) return '';
  const seller = order.vendedorId || order.creadoPor || order.userId || order.vendedorNombre;
  const client = order.clienteId || order.clienteCodigo || order.clientId;
  return interactionKey(seller, client, order.fecha || order.createdAt, order.id || position);
});

const noSaleInteractions = keysOf<VisitaCliente>((visit, position) => {
  // The id comes first: `usuario` holds a name, which never meets the id on the seller's order.
  const seller = visit.vendedorId || visit.usuario || visit.userId;
  const client = visit.clienteCodigo || visit.clienteId || visit.clientId;
  return interactionKey(seller, client, visitMoment(visit), visit.id || position);
});

export function* countInteractions(
  sets: OperationsWorkingSets,
): Sliced<{ withSale: number; all: number }> {
  const sales = yield* saleInteractions(yield* sets.effectiveOrders());
  const noSales = yield* noSaleInteractions(yield* sets.noSaleVisits());
  const withoutSale = yield* countSliced(noSales, (key) => !sales.has(key));
  return { withSale: sales.size, all: sales.size + withoutSale };
}

const clientDaysWithSale = keysOf<Pedido>((order) =>
  isPendingOrder(order)
    ? ''
    : clientDayKey(order.clienteId || order.clienteCodigo, order.fecha || order.createdAt),
);

/** How many of the visits fall on a day on which their client bought, from whichever seller. */
export function* countVisitsWithSale(
  visits: readonly VisitaCliente[],
  sets: OperationsWorkingSets,
): Sliced<number> {
  if (!visits.length) return 0;
  const sold = yield* clientDaysWithSale(yield* sets.effectiveOrders());
  return yield* countSliced(visits, (visit) =>
    sold.has(clientDayKey(visit.clienteCodigo || visit.clienteId, visitMoment(visit))),
  );
}
