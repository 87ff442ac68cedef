/*
 * Builds the chart of client segments by amount sold in the period. Orders of the period that
 * aren't annulled are assigned to the segment of their client, and each segment gathers its
 * amount, orders, clients, zones and days in one pass. Segments with a positive amount are then
 * ranked and written as points, every one of which also carries the whole ranking. First purchases
 * are read from orders of all dates, since the period alone can't tell a new client from an old
 * one.
 */
import type { Pedido } from '@/core/records/orderRecord';
import { dayOf, plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import { withoutAnnulled } from '@/kpi/engine/metrics/sales/ordersInRange';
import { segmentOf } from '@/kpi/engine/metrics/sales/recordLookups';
import type { SalesPreparation } from '@/kpi/engine/metrics/sales/salesPreparation';
import { addTo, entryOf, highestKey, type Tally } from '@/kpi/engine/metrics/sales/tallies';
import { registerDrilldown } from '@/kpi/engine/metrics/series/chartDrilldown';
import {
  addToDateSeries,
  type ChartSeriesText,
  type DateSeriesPoint,
  dateSeriesPoints,
  seriesLine,
  writeSeries,
} from '@/kpi/engine/metrics/series/chartSeriesText';
import { chartSourceOf } from '@/kpi/engine/metrics/series/chartSource';
import { countByFirstPurchase, firstPurchases } from '@/kpi/engine/metrics/series/clientGroups';
import {
  clientKeyOf,
  type OrderLookups,
  orderLookups,
} from '@/kpi/engine/metrics/series/orderLookups';
import { segmentedOrderRecord } from '@/kpi/engine/metrics/series/saleRecords';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

interface Segment {
  name: string;
  /** Pesos. */
  amount: number;
  /**
   * Kept whole, both for the count of orders and for the records that the drilldown lists later.
   */
  orders: Pedido[];
  /**
   * Client keys rather than clients, so an order whose client isn't on file still counts; all
   * orders without a client id count as one.
   */
  clients: Set<string>;
  byZone: Tally;
  byDate: Map<string, DateSeriesPoint>;
}

const startSegment = (name: string): Segment => ({
  name,
  amount: 0,
  orders: [],
  clients: new Set(),
  byZone: new Map(),
  byDate: new Map(),
});

const topZoneOf = ({ byZone }: Segment) => highestKey(byZone) ?? 'N/A';

/**
 * The amount is replaced with `plainTotal`, the figure the segment was summed with, so that the
 * listed records add up to the point.
 */
const recordsOfSegment = (orders: readonly Pedido[], lookups: OrderLookups) => () =>
  orders.map((order) => ({ ...segmentedOrderRecord(order, lookups), amount: plainTotal(order) }));

/** A point for each segment of clients with sales in the period, the largest first. */
export function* segmentSeries(sales: SalesPreparation): Sliced<ChartSeriesText> {
  const { start, end } = sales;
  const source = chartSourceOf(sales);
  const lookups = yield* orderLookups(sales);
  const segments = new Map<string, Segment>();
  yield* forEachSliced(yield* withoutAnnulled(yield* source.periodOrders()), (order) => {
    // Found by the exact key, without the scoring of `resolveOrderClient`; the drilldown records
    // look the client up in the same way and so show the same segment.
    const client = lookups.clientByKey(clientKeyOf(order));
    const name = segmentOf(client);
    const segment = entryOf(segments, name, () => startSegment(name));
    const amount = plainTotal(order);
    segment.amount += amount;
    segment.orders.push(order);
    segment.clients.add(clientKeyOf(order));
    addTo(segment.byZone, lookups.resolveClientZone(client, order), amount);
    // Units stay 0 because the lines of the orders aren't read here.
    addToDateSeries(segment.byDate, dayOf(order), amount, 0);
  });

  // Takes the orders of every date. With those of the period alone, each client would seem to have
  // bought for the first time in it.
  const firstDays = yield* firstPurchases(source.orders);
  // A segment whose total is zero or below gets no point and no place in the ranking.
  const points = [...segments.values()]
    .filter(({ amount }) => amount > 0)
    .sort((a, b) => b.amount - a.amount);
  // Made once, before writing, because every point includes the same list.
  const segmentRanking = points.map((segment) => ({
    name: segment.name,
    amount: segment.amount,
    clients: segment.clients.size,
    orders: segment.orders.length,
    topZona: topZoneOf(segment),
  }));
  // New clients are those whose first purchase falls on or after the start: with a period from 1
  // March, one who first bought on 5 February isn't new. The end needs no check, as these clients
  // have bought within the period. Over all time there is no earlier date to compare with, so the
  // count is 0.
  return yield* writeSeries(points, (segment) =>
    seriesLine(segment.name, segment.amount, {
      clientesActivos: segment.clients.size,
      clientesAtendidos: segment.clients.size,
      clientesNuevos: source.allTime
        ? 0
        : countByFirstPurchase(segment.clients, firstDays, (day) => day >= start),
      clientesRecuperados: 0,
      tasaRetencion: '0%',
      topSegmento: segment.name,
      topSegmentoMonto: segment.amount,
      numericValue: segment.amount,
      segmentRanking,
      zona: topZoneOf(segment),
      topZona: topZoneOf(segment),
      pedidos: segment.orders.length,
      seriesByDate: dateSeriesPoints(segment.byDate),
      lazyDetailRef: registerDrilldown(
        `chart_segmentos::${start}::${end}::${segment.name}`,
        recordsOfSegment(segment.orders, lookups),
        source.orders,
      ),
    }),
  );
}
