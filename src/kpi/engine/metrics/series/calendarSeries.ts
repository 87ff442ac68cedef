/*
 * Builds chart texts that sum orders over consecutive days, weeks or months. Each rule makes its
 * buckets from today's date and passes them with a list of orders to `bucketSeries`, which finds
 * the orders by day and writes one line per bucket. The rules differ in the span, the label, what
 * an order adds and how a finished sum is shown.
 */
import { addDays, todayLocalISODate, toLocalNoon } from '@/core/calendar/calendarDates';
import { type DateRange, monthAround } from '@/core/calendar/periods';
import { isWorkingDay } from '@/core/calendar/workingDays';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { isAnnulledAsWritten } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { percentOfGoal } from '@/kpi/engine/metrics/goalArithmetic';
import { dayLabel, monthAbbreviation, monthLabel } from '@/kpi/engine/metrics/monthNames';
import { orderIndex } from '@/kpi/engine/metrics/orderIndex';
import { isReturnedOrRefused, plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import type { SalesRules } from '@/kpi/engine/metrics/sales/salesPreparation';
import { type ChartSeriesText, seriesLine } from '@/kpi/engine/metrics/series/chartSeriesText';
import { type Sliced, sumSliced } from '@/kpi/engine/metrics/slicedMetric';

/**
 * Both ends belong to the bucket.
 */
interface Bucket extends DateRange {
  label: string;
}

const WEEKS = 8;
const WORKING_DAYS = 30;
/** Today and the days before it among which the working days are sought. */
const CALENDAR_DAYS = 36;
/**
 * In percent; a month at 230 % of its goal is drawn as 150.
 */
const MAX_COMPLIANCE = 150;
/** Pesos; for a company in which nobody has a quota. */
const DEFAULT_MONTHLY_GOAL = 100_000_000;

/** From 1 − count up to 0. */
const stepsUpToNow = (count: number) =>
  Array.from({ length: count }, (_, place) => place + 1 - count);

/**
 * The current month is the last bucket: in October a count of 6 runs from May to October.
 */
function lastMonths(count: number, labelOf: (firstDay: string) => string): Bucket[] {
  return stepsUpToNow(count)
    .map((months) => monthAround(todayLocalISODate(), months))
    .map((month) => ({ ...month, label: labelOf(month.start) }));
}

function weeksUpTo(
  lastDay: string,
  labelOf: (firstDay: string, place: number) => string,
): Bucket[] {
  return stepsUpToNow(WEEKS).map((weeks, place) => {
    // Weeks are counted back from the last day, not from a Monday. With 2025-10-15 the last one
    // begins on 10-09 and the first, 55 days back, on 08-21.
    const start = addDays(lastDay, 7 * weeks - 6);
    return { start, end: addDays(start, 6), label: labelOf(start, place) };
  });
}

const saleOf = (order: Pedido) => (isAnnulledAsWritten(order) ? 0 : plainTotal(order));

/** A line for every bucket, also for one without orders. */
function* bucketSeries(
  orders: readonly Pedido[],
  buckets: readonly Bucket[],
  amountOf = saleOf,
  present = (sum: number) => sum,
): Sliced<ChartSeriesText> {
  // The index holds positions in this very list, so `amountAt` must read from the same `orders`.
  const index = yield* orderIndex(orders, 'fecha');
  const amountAt = (position: number) => {
    const order = orders[position];
    return order ? amountOf(order) : 0;
  };
  const lines: string[] = [];
  for (const { label, start, end } of buckets) {
    let sum = 0;
    for (const [day, positions] of index) {
      // Days are YYYY-MM-DD texts, whose alphabetical order is that of time.
      if (day >= start && day <= end) sum += yield* sumSliced(positions, amountAt);
    }
    lines.push(seriesLine(label, present(sum)));
    // Pauses after each bucket, even one for which no order was summed.
    yield;
  }
  return lines.join('\n');
}

/** Series that end today, whatever the card's period; oldest first. */
export const CALENDAR_SERIES: SalesRules<ChartSeriesText> = {
  chart_ventas_semanal({ allOrders }) {
    // Number drops the leading zero, so '09' is shown as 9.
    const labelOf = (day: string) => `Semana ${Number(day.slice(8))} ${monthAbbreviation(day)}`;
    return bucketSeries(allOrders, weeksUpTo(todayLocalISODate(), labelOf));
  },

  ven_historico_semanal: ({ scopeOrders }) =>
    bucketSeries(
      scopeOrders,
      weeksUpTo(todayLocalISODate(), (_, place) => `S${place + 1}`),
    ),

  chart_ventas_mensual: ({ allOrders }) => bucketSeries(allOrders, lastMonths(12, monthLabel)),

  chart_ventas_diario({ allOrders, context: { includeSaturdays = true, excludedDates } }) {
    const days = stepsUpToNow(CALENDAR_DAYS)
      .map((steps) => addDays(todayLocalISODate(), steps))
      .filter((day) => isWorkingDay(toLocalNoon(day), includeSaturdays, excludedDates))
      .slice(-WORKING_DAYS);
    // Buckets of a single day, at most 30; the series is shorter when fewer working days are
    // found.
    return bucketSeries(
      allOrders,
      days.map((day) => ({ start: day, end: day, label: dayLabel(day) })),
    );
  },

  // Each returned or refused order adds 1, so the lines show counts and not pesos.
  chart_devoluciones_historico: ({ allOrders }) =>
    bucketSeries(allOrders, lastMonths(6, monthAbbreviation), (order) =>
      Number(isReturnedOrRefused(order)),
    ),

  chart_cumplimiento_historico({ allOrders, users }) {
    const quotas = users.reduce((sum, user) => sum + toFiniteNumber(user.salesQuota), 0);
    // The percentage is taken of the month's finished sum. The current quotas of all users, active
    // or not, measure all six months.
    return bucketSeries(allOrders, lastMonths(6, monthAbbreviation), saleOf, (sold) =>
      Math.min(MAX_COMPLIANCE, percentOfGoal(sold, quotas || DEFAULT_MONTHLY_GOAL)),
    );
  },
};
