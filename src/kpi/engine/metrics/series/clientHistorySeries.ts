/*
 * Writes a series line for each month with orders that begins in the period, its value being the
 * number of clients who bought in that month. The months are formed from all orders first and
 * walked oldest first, so that each can be set against the entry before it. One description of the
 * clients and one of the sales are then spread into a single JSON detail. The orders behind a
 * point aren't in that detail: they are left to a drilldown registered under the month's key.
 */
import { isDateInRange } from '@/core/calendar/calendarDates';
import { isAnnulledAsWritten } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { percentOfGoal } from '@/kpi/engine/metrics/goalArithmetic';
import { shortMonthLabel } from '@/kpi/engine/metrics/monthNames';
import { orderIndex } from '@/kpi/engine/metrics/orderIndex';
import { parseMoneyText } from '@/kpi/engine/metrics/sales/moneyText';
import { dayOf } from '@/kpi/engine/metrics/sales/orderFigures';
import { segmentOf } from '@/kpi/engine/metrics/sales/recordLookups';
import type { SalesPreparation } from '@/kpi/engine/metrics/sales/salesPreparation';
import {
  addTo,
  entryOf,
  highestKey,
  inKeyOrder,
  ranked,
  type Tally,
} from '@/kpi/engine/metrics/sales/tallies';
import { registerDrilldown } from '@/kpi/engine/metrics/series/chartDrilldown';
import {
  addToDateSeries,
  type ChartSeriesText,
  type DateSeriesPoint,
  dateSeriesPoints,
  EMPTY_SERIES,
  seriesLine,
} from '@/kpi/engine/metrics/series/chartSeriesText';
import { chartSourceOf } from '@/kpi/engine/metrics/series/chartSource';
import {
  addSegmentSale,
  countByFirstPurchase,
  firstPurchases,
  type SegmentSales,
  segmentDetail,
} from '@/kpi/engine/metrics/series/clientGroups';
import {
  clientKeyOf,
  type OrderLookups,
  orderLookups,
} from '@/kpi/engine/metrics/series/orderLookups';
import { segmentedOrderRecord } from '@/kpi/engine/metrics/series/saleRecords';
import {
  forEachSliced,
  mapSliced,
  rememberSliced,
  type Sliced,
} from '@/kpi/engine/metrics/slicedMetric';

interface Month {
  /** YYYY-MM. */
  key: string;
  /** Not annulled, by date. */
  orders: readonly Pedido[];
}

/** Oldest first. A month without orders isn't among them. */
const monthsWithOrders = rememberSliced(function* (orders: readonly Pedido[]): Sliced<Month[]> {
  const months = new Map<string, Pedido[]>();
  // Days come in key order and a Map keeps the order of insertion, so the months end up oldest
  // first. The comparison with the entry before relies on that.
  for (const [day, positions] of inKeyOrder(yield* orderIndex(orders, 'fecha'))) {
    for (const position of positions) {
      const order = orders[position];
      // A month gets its entry with its first order that isn't annulled, so one with annulled
      // orders alone never appears.
      if (order && !isAnnulledAsWritten(order))
        entryOf(months, day.slice(0, 7), () => []).push(order);
    }
    yield;
  }
  return Array.from(months, ([key, ofMonth]) => ({ key, orders: ofMonth }));
});

function* describeSales({ orders }: Month, lookups: OrderLookups) {
  const byClient: Tally = new Map();
  const byZone: Tally = new Map();
  const segments: SegmentSales = new Map();
  const byDate = new Map<string, DateSeriesPoint>();
  let sales = 0;
  yield* forEachSliced(orders, (order) => {
    const key = clientKeyOf(order);
    const client = lookups.clientByKey(key);
    const amount = parseMoneyText(order.total);
    sales += amount;
    addTo(byClient, key, amount);
    addSegmentSale(segments, segmentOf(client), key, amount);
    addTo(byZone, lookups.resolveClientZone(client, order), amount);
    // Units stay 0, since only order totals are added up here.
    addToDateSeries(byDate, dayOf(order), amount, 0);
  });
  const ranking = ranked(byClient);
  const nameAt = (place: number) => {
    // With a single client, places 0 and -1 are the same entry, so top and bottom name agree. An
    // empty ranking gives 'N/A'.
    const [key = 'N/A'] = ranking.at(place) ?? [];
    return lookups.clientByKey(key)?.nombre || key;
  };
  const zona = highestKey(byZone) ?? 'N/A';
  return {
    clienteTop: nameAt(0),
    clienteBajo: nameAt(-1),
    ...segmentDetail(segments),
    zona,
    topZona: zona,
    numericValue: sales,
    pedidos: orders.length,
    seriesByDate: dateSeriesPoints(byDate),
  };
}

function* describeClients(
  month: Month,
  before: Month | undefined,
  firstDays: ReadonlyMap<string, string>,
) {
  const active = new Set(yield* mapSliced(month.orders, clientKeyOf));
  const activeBefore = new Set(yield* mapSliced(before?.orders ?? [], clientKeyOf));
  // With A, B and C active now and B, C, D and E before, only A is absent before, and the
  // retention sets 3 - 1 = 2 clients against 4.
  const absentBefore = [...active].filter((key) => !activeBefore.has(key));
  // Days are YYYY-MM-DD, so comparing the texts compares the dates. If the entry before is
  // 2024-03, a client missing from it whose first purchase was on 2024-02-10 is recovered, but one
  // first seen on 2024-04-05 isn't. The oldest month has nothing before it and recovers nobody.
  const isOlder = (day: string) => before !== undefined && day < `${before.key}-01`;
  return {
    clientesActivos: active.size,
    clientesAtendidos: active.size,
    clientesNuevos: countByFirstPurchase(active, firstDays, (day) => day.startsWith(month.key)),
    clientesRecuperados: countByFirstPurchase(absentBefore, firstDays, isOlder),
    tasaRetencion: `${percentOfGoal(active.size - absentBefore.length, activeBefore.size)}%`,
  };
}

/**
 * Gives a resolver and not the records, so that they are built only when the drilldown is opened.
 */
const recordsOfMonth =
  ({ orders }: Month, lookups: OrderLookups) =>
  () =>
    orders.map((order) => segmentedOrderRecord(order, lookups));

/** The company's active clients in each month that begins within the period, against the last month with orders. */
export function* clientHistorySeries(sales: SalesPreparation): Sliced<ChartSeriesText> {
  const source = chartSourceOf(sales);
  const firstDays = yield* firstPurchases(source.orders);
  const lookups = yield* orderLookups(sales, { usesZoneMap: false });
  const months = yield* monthsWithOrders(sales.allOrders);
  const lines: string[] = [];
  for (const [place, month] of months.entries()) {
    // A month counts by its first day: a period from 2024-03-15 to 2024-05-20 leaves out March and
    // shows April and May. March still serves as the comparison for April, since the place refers
    // to the whole list.
    if (!source.allTime && !isDateInRange(`${month.key}-01`, sales.start, sales.end)) continue;
    const clients = yield* describeClients(month, months[place - 1], firstDays);
    // `lazyDetailRef` holds just the key text. The registration is tied to the full order list
    // because its resolver holds on to orders of that list.
    const detail = {
      ...clients,
      ...(yield* describeSales(month, lookups)),
      lazyDetailRef: registerDrilldown(
        `chart_historico_clientes::${month.key}`,
        recordsOfMonth(month, lookups),
        sales.allOrders,
      ),
    };
    lines.push(seriesLine(shortMonthLabel(month.key), clients.clientesActivos, detail));
    yield;
  }
  // Without a month in the period the join gives an empty text, which the placeholder line
  // replaces.
  return lines.join('\n') || EMPTY_SERIES;
}
