import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { dayOf } from '@/kpi/engine/metrics/sales/orderFigures';
import { withoutAnnulled } from '@/kpi/engine/metrics/sales/ordersInRange';
import { clientsById } from '@/kpi/engine/metrics/sales/recordLookups';
import { entryOf, highestKey, type Tally } from '@/kpi/engine/metrics/sales/tallies';
import { clientKeyOf } from '@/kpi/engine/metrics/series/orderLookups';
import { forEachSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** By client key, the day of the earliest order that isn't annulled. */
export const firstPurchases = rememberSliced(function* (
  orders: readonly Pedido[],
): Sliced<ReadonlyMap<string, string>> {
  const days = new Map<string, string>();
  yield* forEachSliced(yield* withoutAnnulled(orders), (order) => {
    const day = dayOf(order);
    const earliest = days.get(clientKeyOf(order));
    if (day && (!earliest || day < earliest)) days.set(clientKeyOf(order), day);
  });
  return days;
});

/** How many of the clients have a first purchase that passes the test. */
export function countByFirstPurchase(
  clientKeys: Iterable<string>,
  firstDays: ReadonlyMap<string, string>,
  counts: (day: string) => boolean,
): number {
  let count = 0;
  for (const key of clientKeys) {
    const day = firstDays.get(key);
    if (day && counts(day)) count += 1;
  }
  return count;
}

/** Of the key with the highest sum: the name of the client with that id, else the key's beginning. */
export function topClientName(byClient: Tally, clients: readonly Cliente[] | undefined): string {
  const key = highestKey(byClient) ?? '';
  return clientsById(clients).get(key)?.nombre || key.slice(0, 15) || 'N/A';
}

/** What each segment's clients bought. */
export type SegmentSales = Map<string, { amount: number; clients: Set<string>; orders: number }>;

export function addSegmentSale(
  segments: SegmentSales,
  name: string,
  clientKey: string,
  amount: number,
): void {
  const segment = entryOf(segments, name, () => ({
    amount: 0,
    clients: new Set<string>(),
    orders: 0,
  }));
  segment.amount += amount;
  segment.clients.add(clientKey);
  segment.orders += 1;
}

/** The fields of a point's detail that tell of its segments, the largest first. */
export function segmentDetail(segments: SegmentSales) {
  const segmentRanking = Array.from(segments, ([name, { amount, clients, orders }]) => ({
    name,
    amount,
    clients: clients.size,
    orders,
  })).sort((a, b) => b.amount - a.amount);
  const [top] = segmentRanking;
  return { topSegmento: top?.name ?? 'N/A', topSegmentoMonto: top?.amount ?? 0, segmentRanking };
}
