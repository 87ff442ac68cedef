/*
 * Builds the chart of sellers by amount sold, each with goals, clients, segments and top figures.
 * One pass over the orders of every date that aren't annulled finds the seller of each order; days
 * in the period feed the seller's sums, and all days feed the series by date. Sellers with a
 * positive amount are then ranked and written. The series is made first at that point, because its
 * earliest date sets how far back the monthly goals go.
 */
import { isDateInRange, todayLocalISODate } from '@/core/calendar/calendarDates';
import { GLOBAL_START, monthAround } from '@/core/calendar/periods';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { percentOfGoal, quotaAtDate } from '@/kpi/engine/metrics/goalArithmetic';
import { compactRecords, orderLines } from '@/kpi/engine/metrics/recordReaders';
import { parseMoneyText } from '@/kpi/engine/metrics/sales/moneyText';
import { dayOf } from '@/kpi/engine/metrics/sales/orderFigures';
import { withoutAnnulled } from '@/kpi/engine/metrics/sales/ordersInRange';
import { findUser, productsBySku, segmentOf } from '@/kpi/engine/metrics/sales/recordLookups';
import {
  challengeTargetOn,
  goalMonths,
  type SalesPreparation,
  userQuotaAt,
} from '@/kpi/engine/metrics/sales/salesPreparation';
import { isInactiveSellerOrder } from '@/kpi/engine/metrics/sales/sellerRoster';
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
import {
  addSegmentSale,
  countByFirstPurchase,
  firstPurchases,
  type SegmentSales,
  segmentDetail,
} from '@/kpi/engine/metrics/series/clientGroups';
import { lineName, plainLineFigures } from '@/kpi/engine/metrics/series/lineFigures';
import {
  clientKeyOf,
  type OrderLookups,
  type OrderSeller,
  orderLookups,
} from '@/kpi/engine/metrics/series/orderLookups';
import { lineRecords, orderRecord } from '@/kpi/engine/metrics/series/saleRecords';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** The figures are of the period; `byDate` holds every date. */
interface SellerSales extends OrderSeller {
  amount: number;
  orders: number;
  byClient: Tally;
  segments: SegmentSales;
  ordersByZone: Tally;
  linesByCategory: Tally;
  /**
   * The largest single line, not the product with the highest sum.
   */
  topLine: { name: string; amount: number };
  byDate: Map<string, DateSeriesPoint>;
}

type Catalogue = ReadonlyMap<string, Producto>;

/**
 * The maps are created anew for each seller, and the top line starts at 0, so it stays 'N/A' until
 * a line with a positive amount arrives.
 */
const startSeller = (seller: OrderSeller): SellerSales => ({
  ...seller,
  amount: 0,
  orders: 0,
  byClient: new Map(),
  segments: new Map(),
  ordersByZone: new Map(),
  linesByCategory: new Map(),
  topLine: { name: 'N/A', amount: 0 },
  byDate: new Map(),
});

function categoryOf(line: ItemPedido, catalogue: Catalogue): string {
  const product = catalogue.get(line.sku);
  return product?.categoria || product?.linea || 'General';
}

function addToPeriod(
  seller: SellerSales,
  order: Pedido,
  lookups: OrderLookups,
  catalogue: Catalogue,
): void {
  const client = lookups.resolveOrderClient(order);
  const total = parseMoneyText(order.total);
  // The money comes from the order's total; the lines below serve just the top line and the
  // categories.
  seller.amount += total;
  seller.orders += 1;
  addTo(seller.byClient, clientKeyOf(order), total);
  addSegmentSale(seller.segments, segmentOf(client), clientKeyOf(order), total);
  // No amount is passed, so the seller's zone is the one with the most orders, even if another
  // brought more money.
  addTo(seller.ordersByZone, lookups.resolveClientZone(client, order));
  for (const line of orderLines(order)) {
    const { amount } = plainLineFigures(line);
    // Strictly greater, so the first of equal lines stays. A product sold on three lines of 40
    // loses to one sold on a single line of 100.
    if (amount > seller.topLine.amount) seller.topLine = { name: lineName(line), amount };
    addTo(seller.linesByCategory, categoryOf(line, catalogue));
  }
}

/**
 * Splits the order over the day by its lines, so a day can differ from the sum of order totals
 * when an order's total and lines disagree.
 */
function addToDay(seller: SellerSales, order: Pedido, day: string): void {
  const lines = orderLines(order);
  // An order without lines would otherwise vanish from the series; it enters with its total and 0
  // units.
  if (!lines.length) addToDateSeries(seller.byDate, day, parseMoneyText(order.total), 0);
  for (const line of lines) {
    const { amount, units } = plainLineFigures(line);
    addToDateSeries(seller.byDate, day, amount, units);
  }
}

/** The goals of the period's months, and of every month since the seller's first sale. */
function goalsOf({ id, name }: SellerSales, firstDay: string, sales: SalesPreparation) {
  const rule = compactRecords(sales.context.remuneracionRules).find(({ userId }) => userId === id);
  const user = findUser(sales.users, id, name);
  // The first source that gives a goal other than zero wins: the seller's own rule, then the
  // challenge, then the user's quota. Since `||` also passes over 0, a quota of 0 in the rule
  // doesn't stop the search.
  const goalOn = (day: string) =>
    quotaAtDate(rule?.salesQuota, rule?.quotaHistory, day) ||
    challengeTargetOn(day, id, sales) ||
    userQuotaAt(user, day);
  // Reaches to the end of the current month whatever period is shown, so the monthly goals can be
  // set beside the series of every date.
  const allMonths = goalMonths(
    { start: GLOBAL_START, end: monthAround(todayLocalISODate()).end },
    firstDay,
  );
  // The goal of the period is the sum of its months: three months with 1,000 each give 3,000.
  return {
    meta: goalMonths(sales, firstDay).reduce((sum, day) => sum + goalOn(day), 0),
    metasMensuales: allMonths.map((date) => ({ date, amount: goalOn(date) })),
  };
}

/** The seller's lines of every date. */
const recordsOfSeller =
  (id: string, orders: readonly Pedido[], lookups: OrderLookups, catalogue: Catalogue) => () =>
    orders.flatMap((order) => {
      // Resolved again for each order with the same lookups as the grouping, so the id compared
      // here is made in the same way as the seller's key.
      const seller = lookups.resolveOrderSeller(order);
      if (seller.id !== id) return [];
      const client = lookups.resolveOrderClient(order);
      // Segment, city, hood and seller name are filled in at this level because they are equal for
      // all lines of the order.
      const record = orderRecord(order, client, lookups);
      record.salespersonName = seller.name;
      record.segment = segmentOf(client);
      record.city = client?.ciudad || order.ciudad || '';
      record.hood = client?.barrio || '';
      return lineRecords(order, record, (line) => ({
        sku: line.sku || '',
        category: categoryOf(line, catalogue),
      }));
    });

/** A point for each seller with sales in the period, the largest first. */
export function* sellerSeries(sales: SalesPreparation): Sliced<ChartSeriesText> {
  const { start, end } = sales;
  const source = chartSourceOf(sales);
  const orders = yield* withoutAnnulled(source.orders);
  const lookups = yield* orderLookups(sales);
  const catalogue = productsBySku(sales.context.catalogo);
  const sellers = new Map<string, SellerSales>();
  yield* forEachSliced(orders, (order) => {
    // Orders of inactive sellers are left out entirely, from the period's sums as well as from the
    // series by date.
    if (isInactiveSellerOrder(order, sales.roster)) return;
    const named = lookups.resolveOrderSeller(order);
    // Grouped by id, so a seller written with different names but one id remains a single point.
    const seller = entryOf(sellers, named.id, () => startSeller(named));
    // While the name is still just the id, a later order may supply a better one; once a real name
    // is there it is kept.
    if (seller.name === seller.id) seller.name = named.name;
    const day = dayOf(order);
    // Sellers without a sale in the period keep an amount of 0 here and are filtered out before
    // writing.
    if (source.isInPeriod(day)) addToPeriod(seller, order, lookups, catalogue);
    addToDay(seller, order, day);
  });

  // One map for all sellers: a client who first bought from somebody else before the period isn't
  // new for this seller.
  const firstDays = yield* firstPurchases(sales.allOrders);
  const points = [...sellers.values()]
    .filter(({ amount }) => amount > 0)
    .sort((a, b) => b.amount - a.amount);
  return yield* writeSeries(points, (seller) => {
    const seriesByDate = dateSeriesPoints(seller.byDate);
    // Takes the first point as the seller's first sale, so it relies on the series being in date
    // order.
    const goals = goalsOf(seller, seriesByDate[0]?.date ?? '', sales);
    const topClientKey = highestKey(seller.byClient) ?? '';
    // If the client isn't found, the point shows the first 15 characters of the key instead of a
    // name.
    const topClient = lookups.clientByKey(topClientKey);
    // The average ticket divides by the number of orders, which is at least 1 here because an
    // amount above zero needs an order in the period: 1,000 over 3 orders gives 333.
    return seriesLine(seller.name, seller.amount, {
      ...goals,
      cumplimiento: percentOfGoal(seller.amount, goals.meta),
      pedidos: seller.orders,
      clientesAtendidos: seller.byClient.size,
      clientesNuevos: countByFirstPurchase(seller.byClient.keys(), firstDays, (day) =>
        isDateInRange(day, start, end),
      ),
      topCategoria: highestKey(seller.linesByCategory) ?? 'N/A',
      topCliente:
        topClient?.nombre || topClient?.nombre_negocio || topClientKey.slice(0, 15) || 'N/A',
      topProducto: seller.topLine.name,
      ...segmentDetail(seller.segments),
      zona: highestKey(seller.ordersByZone) ?? 'N/A',
      ticketPromedio: Math.round(seller.amount / seller.orders),
      seriesByDate,
      lazyDetailRef: registerDrilldown(
        `chart_historico_vendedores::${start}::${end}::${seller.id}`,
        recordsOfSeller(seller.id, orders, lookups, catalogue),
        source.orders,
      ),
    });
  });
}
