/*
 * Ranks sellers by what they sold today and by how far that covers their daily need. Today's valid
 * orders are added up into one mutable entry per seller, then `withCompliance` turns the entries
 * into rows with a percentage, and each ranking sorts and writes them as text lines. The two
 * rankings differ in who is listed, in the key that tells sellers apart and in the sort order.
 * Goals and earlier sales come from the month in question, while the totals shown are always
 * today's.
 */
import { addDays, daysBetween, todayLocalISODate } from '@/core/calendar/calendarDates';
import { type DateRange, monthAround } from '@/core/calendar/periods';
import { formatCOP } from '@/core/formatting/money';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { normalizeIdentifier } from '@/core/users/userNames';
import { monthDaysOf } from '@/kpi/engine/metrics/goalArithmetic';
import { workingDaysLeft } from '@/kpi/engine/metrics/operations/periodDays';
import { plainTotal, sellerIdOf } from '@/kpi/engine/metrics/sales/orderFigures';
import { ordersInRange } from '@/kpi/engine/metrics/sales/ordersInRange';
import { findUser, shownUserName, usersById } from '@/kpi/engine/metrics/sales/recordLookups';
import {
  challengeTargetOn,
  type SalesPreparation,
  type SalesRules,
  userQuotaAt,
} from '@/kpi/engine/metrics/sales/salesPreparation';
import { salesByIdAndName, soldBy } from '@/kpi/engine/metrics/sales/salesSums';
import { isInactiveSellerOrder } from '@/kpi/engine/metrics/sales/sellerRoster';
import { entryOf } from '@/kpi/engine/metrics/sales/tallies';
import { seriesLabel, seriesLine } from '@/kpi/engine/metrics/series/chartSeriesText';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** Today's sales of one seller. */
export interface SellerDayTotal {
  name: string;
  /** Pesos. */
  total: number;
  /**
   * May hold a normalized name, or be empty, when the orders give no id.
   */
  id: string;
  /** Per cent of what the day needs. */
  compliancePct: number;
}

type SellerSales = Omit<SellerDayTotal, 'compliancePct'>;

/**
 * The ranking compares sellers with each other, so it prefers all orders to those of the selected
 * scope.
 */
const daySource = ({ allOrders, scopeOrders }: SalesPreparation) =>
  allOrders.length ? allOrders : scopeOrders;

function* todaysOrders(sales: SalesPreparation): Sliced<readonly Pedido[]> {
  const today = todayLocalISODate();
  return (yield* ordersInRange(daySource(sales), today, today)).valid;
}

/** Adds each order to the entry that `entryFor` picks for its seller, unless that seller has left. */
function addOrders(
  orders: readonly Pedido[],
  { roster }: SalesPreparation,
  entryFor: (id: string, name: string) => SellerSales,
): Sliced<void> {
  const users = usersById(roster.activeUsers);
  return forEachSliced(orders, (order) => {
    // Skipped before `entryFor` runs, so that a seller who has left doesn't even get an empty
    // entry.
    if (isInactiveSellerOrder(order, roster)) return;
    const id = sellerIdOf(order);
    const name =
      toTrimmedText(order.vendedorNombre) || shownUserName(users.get(id)) || 'Sin Asignar';
    entryFor(id, name).total += plainTotal(order);
  });
}

/**
 * A challenge running on the period's last day takes the place of the quota. A target of 0 counts
 * as none, and a seller without an id can't have one.
 */
function goalOf({ id, name }: SellerSales, sales: SalesPreparation): number {
  const target = id ? challengeTargetOn(sales.end, id, sales) : 0;
  return target || userQuotaAt(findUser(sales.roster.activeUsers, id, name), sales.end);
}

const SHORTEST_MONTH = 28;

/** The goal is a month's: a ranking over a day or a year goes by this month. */
function goalPeriod({ start, end }: DateRange): DateRange {
  // Both ends count: 2025-02-01 to 2025-02-28 is 27 days apart, plus 1 is 28. Length alone isn't
  // enough, since 31 days may straddle two months.
  const isMonth =
    daysBetween(start, end) + 1 >= SHORTEST_MONTH && monthDaysOf(start, end).length === 1;
  return isMonth ? { start, end } : monthAround(todayLocalISODate());
}

/** Today's sales against what is missing of the goal, spread over the working days left. */
function* withCompliance(
  sellers: Iterable<SellerSales>,
  sales: SalesPreparation,
): Sliced<SellerDayTotal[]> {
  const { start, end } = goalPeriod(sales);
  const today = todayLocalISODate();
  // Ends yesterday, so that today's sales don't lower the need they are measured against.
  const before = yield* ordersInRange(daySource(sales), start, addDays(today, -1));
  const soldBefore = yield* salesByIdAndName(before.valid);
  const daysLeft = workingDaysLeft({ ...sales.context, startDate: start, endDate: end });
  return Array.from(sellers, (seller) => {
    const goal = goalOf(seller, sales);
    if (goal <= 0) return { ...seller, compliancePct: 0 };
    // With a goal of 30,000,000, 20,000,000 sold before today and 10 days left, the day needs
    // 1,000,000; selling 500,000 today gives 50 %. At least one day is assumed, which avoids
    // dividing by 0. Once the goal was met before today, the need is 0 and the compliance 100.
    const dailyNeed = Math.max(0, goal - soldBy(seller, soldBefore)) / Math.max(daysLeft, 1);
    return { ...seller, compliancePct: dailyNeed > 0 ? (seller.total * 100) / dailyNeed : 100 };
  });
}

const percentField = ({ compliancePct }: SellerDayTotal) => `::PCT::${Math.round(compliancePct)}`;

export const DAY_RANKINGS: SalesRules<string> = {
  /** Those who sold today, told apart by name, by their sales. */
  *ven_ventas_por_vendedor_hoy(sales) {
    const orders = yield* todaysOrders(sales);
    if (!orders.length) return 'Sin ventas';
    const sellers = new Map<string, SellerSales>();
    yield* addOrders(orders, sales, (id, name) => {
      // Spellings that normalize alike share one entry, which keeps the name and id of its first
      // order. Without an id the key stands in for it.
      const key = normalizeIdentifier(name);
      return entryOf(sellers, key, () => ({ id: id || key, name, total: 0 }));
    });
    return (yield* withCompliance(sellers.values(), sales))
      .sort((a, b) => b.total - a.total)
      .map((seller) => seriesLine(seller.name, seller.total) + percentField(seller))
      .join('\n');
  },

  /** All active sellers, told apart by id, by their compliance. */
  *ven_ranking_diario(sales) {
    const sellers = new Map<string, SellerSales>();
    const entryFor = (id: string, name: string) =>
      entryOf(sellers, id || name.toLowerCase(), () => ({ id, name, total: 0 }));
    // The roster goes in before the orders: sellers without sales today are listed too, and the
    // roster's name holds over the one written on an order.
    for (const user of sales.roster.activeVendorUsers) {
      entryFor(toTrimmedText(user.id), shownUserName(user) || user.id || 'Vendedor');
    }
    yield* addOrders(yield* todaysOrders(sales), sales, entryFor);
    if (!sellers.size) return 'Sin vendedores configurados';
    // Whoever met the goal before today has 100 % without selling anything. Setting those to 0
    // keeps them from outranking sellers who did sell today.
    return (yield* withCompliance(sellers.values(), sales))
      .map((seller) => (seller.total > 0 ? seller : { ...seller, compliancePct: 0 }))
      .sort((a, b) => b.compliancePct - a.compliancePct || b.total - a.total)
      .map(
        (seller, place) =>
          `${place + 1}. ${seriesLabel(seller.name)} (${formatCOP(seller.total)}) ${percentField(seller)}`,
      )
      .join('\n');
  },
};
