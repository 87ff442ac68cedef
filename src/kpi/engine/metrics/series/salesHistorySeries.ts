/*
 * Writes the sales history, one text line for each month with sales. The orders in range are
 * grouped by month and passed in month order to a writer chosen once: a client's own line when the
 * scope is a client, otherwise the company line. The company writer prepares its lookups and visit
 * counts a single time, then sums up each month's orders and turns them into figures, top names
 * and a drilldown resolver. The finished lines are joined with line breaks.
 */
import { toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import type { Cliente } from '@/core/records/cliente';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { percentOfGoal } from '@/kpi/engine/metrics/goalArithmetic';
import { shortMonthLabel } from '@/kpi/engine/metrics/monthNames';
import { compactRecords, orderLines } from '@/kpi/engine/metrics/recordReaders';
import { parseMoneyText } from '@/kpi/engine/metrics/sales/moneyText';
import { dayOf, monthOf } from '@/kpi/engine/metrics/sales/orderFigures';
import { ordersInRange } from '@/kpi/engine/metrics/sales/ordersInRange';
import { clientsByCode, productsBySku } from '@/kpi/engine/metrics/sales/recordLookups';
import type { SalesPreparation } from '@/kpi/engine/metrics/sales/salesPreparation';
import { isInactiveSellerOrder } from '@/kpi/engine/metrics/sales/sellerRoster';
import {
  addTo,
  entryOf,
  groupSliced,
  highestBy,
  highestKey,
  inKeyOrder,
  tallySliced,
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
import { topClientName } from '@/kpi/engine/metrics/series/clientGroups';
import { clientMonthLine } from '@/kpi/engine/metrics/series/clientPurchaseSeries';
import { lineName, presentLineFigures } from '@/kpi/engine/metrics/series/lineFigures';
import {
  clientKeyOf,
  type OrderLookups,
  orderLookups,
} from '@/kpi/engine/metrics/series/orderLookups';
import { lineRecords, orderRecord } from '@/kpi/engine/metrics/series/saleRecords';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

/** Of the price. */
const HIGH_MARGIN_PERCENT = 30;
/**
 * In the order of `getDay()`, where 0 is Sunday.
 */
const WEEKDAYS = ['Dom', 'Lun', 'Mar', 'Mié', 'Jue', 'Vie', 'Sáb'];

/**
 * A day that can't be read gives NaN as its index, finds no name and becomes 'N/A'.
 */
const weekdayOf = rememberByText((day) => WEEKDAYS[toLocalNoon(day).getDay()] ?? 'N/A');

/** A line whose cost or price isn't known counts as one of low margin. */
function hasHighMargin(line: ItemPedido, product: Producto | undefined): boolean {
  const price = parseMoneyText(line.precio);
  // The price must be above zero, or the comparison below would say nothing about a margin.
  if (!product?.costo || price <= 0) return false;
  // Multiplied out instead of divided, and inclusive: at a price of 100, a cost of 70 gives 3000
  // >= 3000 and counts as high, while a cost of 71 gives 2900 and doesn't.
  return (price - parseMoneyText(product.costo)) * 100 >= HIGH_MARGIN_PERCENT * price;
}

/**
 * Gathers all sums of one month in a single pass over its orders. The money of the month, its
 * clients and its sellers comes from order totals, that of products from the lines, so the two
 * need not add up to the same amount.
 */
function* sumUpMonth(orders: readonly Pedido[], sales: SalesPreparation, lookups: OrderLookups) {
  const catalogue = productsBySku(sales.context.catalogo);
  const month = {
    amount: 0,
    lines: 0,
    highMarginLines: 0,
    productKeys: new Set<string>(),
    byProduct: new Map<string, number>(),
    byClient: new Map<string, number>(),
    bySeller: new Map<string, { name: string; amount: number }>(),
    ordersByWeekday: new Map<string, number>(),
    byDate: new Map<string, DateSeriesPoint>(),
  };
  yield* forEachSliced(orders, (order) => {
    const total = parseMoneyText(order.total);
    const day = dayOf(order);
    month.amount += total;
    addTo(month.byClient, clientKeyOf(order), total);
    // The total isn't passed here, so the best weekday is the one with the most orders, not the
    // most money.
    addTo(month.ordersByWeekday, weekdayOf(day));
    // An inactive seller's order is kept out of the seller ranking alone; its total still counts
    // for the month, the client and the day.
    if (!isInactiveSellerOrder(order, sales.roster)) {
      const { id, name } = lookups.resolveOrderSeller(order);
      const seller = entryOf(month.bySeller, id, () => ({ name, amount: 0 }));
      // An order that knows just the id may create the entry with the id as its name; a later one
      // that brings a real name corrects it.
      if (name !== id) seller.name = name;
      seller.amount += total;
    }
    let units = 0;
    for (const line of orderLines(order)) {
      const figures = presentLineFigures(line);
      // Distinct products are counted by sku where there is one, but the top product is ranked by
      // name: two skus with the same name count as two products and compete as one.
      const productKey = line.sku || lineName(line);
      units += figures.units;
      addTo(month.byProduct, lineName(line), figures.amount);
      month.productKeys.add(productKey);
      month.lines += 1;
      // A line that finds no product in the catalogue still counts in `lines` and so lowers the
      // share of high margin.
      if (hasHighMargin(line, catalogue.get(productKey))) month.highMarginLines += 1;
    }
    // After the loop, because the day takes the order's total once together with the units of all
    // its lines.
    addToDateSeries(month.byDate, day, total, units);
  });
  return month;
}

const recordsOfMonth =
  (
    orders: readonly Pedido[],
    lookups: OrderLookups,
    clients: ReadonlyMap<string, Cliente>,
    catalogue: ReadonlyMap<string, Producto>,
  ) =>
  () =>
    orders.flatMap((order) => {
      const client = clients.get(clientKeyOf(order));
      // A new object for each order, so setting fields on it touches no order or client. They must
      // be set before `lineRecords`, which copies them into the record of each line.
      const record = orderRecord(order, client, lookups);
      record.salespersonName = lookups.resolveOrderSeller(order).name;
      record.city = order.ciudad || '';
      record.hood = client?.barrio || '';
      return lineRecords(order, record, (line) => {
        // The same fallback as the product key of the month's sums, so lines without a sku are
        // listed under their name.
        const sku = line.sku || lineName(line);
        return { sku, category: catalogue.get(sku)?.categoria || 'General' };
      });
    });

type MonthWriter = (month: string, orders: readonly Pedido[]) => Sliced<string>;

/**
 * Does the work that is common to all months, then returns a generator function that writes one
 * month from its orders.
 */
function* companyMonthWriter(sales: SalesPreparation): Sliced<MonthWriter> {
  const { clientes, catalogo, visits } = sales.context;
  const source = chartSourceOf(sales);
  const lookups = yield* orderLookups(sales);
  // Keyed by the first seven characters of the date, as in "2024-03", which has to match the month
  // keys of the orders. In a scoped view a visit without a client code counts as 0.
  const visitsByMonth = yield* tallySliced(
    compactRecords(visits),
    (visit) => toISODateString(visit.fecha).slice(0, 7),
    (visit) => (!source.scopedView || visit.clienteCodigo ? 1 : 0),
  );
  return function* (key, orders) {
    const month = yield* sumUpMonth(orders, sales, lookups);
    const profitable = percentOfGoal(month.highMarginLines, month.lines);
    // An order is itself a contact, so the base is at least the number of orders and the rate
    // can't pass 100%: 30 orders with 20 visits show (30/30), 20 orders with 50 visits show
    // (20/50).
    const contacts = Math.max(visitsByMonth.get(key) ?? 0, orders.length);
    return seriesLine(shortMonthLabel(key), month.amount, {
      totalPedidos: orders.length,
      mixProductos: month.lines
        ? `${profitable}% Rentables / ${100 - profitable}% Tráfico`
        : 'Sin datos',
      strikeRate: `${percentOfGoal(orders.length, contacts)}% (${orders.length}/${contacts})`,
      productosComprados: month.productKeys.size,
      productosVendidos: month.productKeys.size,
      cicloComercial: 0,
      diaMayorVenta: highestKey(month.ordersByWeekday) ?? 'N/A',
      topCliente: topClientName(month.byClient, clientes),
      topVendedor: highestBy(month.bySeller.values(), ({ amount }) => amount)?.name ?? 'N/A',
      topProducto: highestKey(month.byProduct) ?? 'N/A',
      topZona: 'N/A',
      seriesByDate: dateSeriesPoints(month.byDate),
      lazyDetailRef: registerDrilldown(
        `chart_historico_ventas::${key}`,
        recordsOfMonth(orders, lookups, clientsByCode(clientes), productsBySku(catalogo)),
        source.orders,
      ),
    });
  };
}

/** A point for each month of the period that has sales: of one client, or of the scope as a whole. */
export function* salesHistorySeries(sales: SalesPreparation): Sliced<ChartSeriesText> {
  const source = chartSourceOf(sales);
  const { valid } = yield* ordersInRange(source.orders, sales.start, sales.end);
  // Leaves before any lookups are built, since a period without orders needs none of them.
  if (!valid.length) return EMPTY_SERIES;
  // Chosen outside the loop so that the company's lookups and visit counts are prepared once and
  // not for each month; a client's history skips them altogether.
  const writeMonth: MonthWriter = source.clientScope
    ? (month, orders) => clientMonthLine(month, orders, sales.context)
    : yield* companyMonthWriter(sales);
  const lines: string[] = [];
  for (const [month, orders] of inKeyOrder(yield* groupSliced(valid, monthOf))) {
    lines.push(yield* writeMonth(month, orders));
    // Hands control back after each month, so a long history can be spread over several slices.
    yield;
  }
  return lines.join('\n');
}
