import { todayLocalISODate, toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import { GLOBAL_START } from '@/core/calendar/periods';
import { countWorkingDays } from '@/core/calendar/workingDays';
import type { Pedido } from '@/core/records/orderRecord';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { firstOrderDay } from '@/kpi/engine/metrics/orderIndex';
import type { Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** Today and the bounds of the period, YYYY-MM-DD; a bound that is no date counts as today. */
export function periodDays({ startDate, endDate }: KpiContext) {
  const today = todayLocalISODate();
  const dayOf = (bound?: string) => toISODateString(toLocalNoon(String(bound))) || today;
  return { today, start: dayOf(startDate), end: dayOf(endDate) };
}

/** By the context's Saturdays and days off, both days included; 0 when one of them is no date. */
export function workingDaysBetween(
  from: string,
  to: string,
  { includeSaturdays, excludedDates }: KpiContext,
): number {
  const daysOff = Array.isArray(excludedDates) ? excludedDates : [];
  return countWorkingDays(toLocalNoon(from), toLocalNoon(to), includeSaturdays, daysOff);
}

/** Today included; all of them before the period begins. */
export function workingDaysLeft(context: KpiContext): number {
  const { today, start, end } = periodDays(context);
  const hasBegun = start <= today;
  return workingDaysBetween(hasBegun ? today : start, end, context);
}

/** Working days since the first order, for a period without a start; 0 for any other. */
export function* workingDaysOfAllTime(
  orders: readonly Pedido[],
  context: KpiContext,
): Sliced<number> {
  if (context.startDate !== GLOBAL_START) return 0;
  return workingDaysBetween(yield* firstOrderDay(orders), periodDays(context).end, context);
}
