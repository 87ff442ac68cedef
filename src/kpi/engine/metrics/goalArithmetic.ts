import { addDays, addMonths } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { isCalledOffState } from '@/core/records/orderReadings';
import type { QuotaHistoryEntry } from '@/core/records/remuneracionRule';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

/** Whole per cent, 0 or more. A goal of 0 gives 0, or 100 when `goalAlreadyMet` is set and the value is above 0. */
export function percentOfGoal(value: unknown, goal: unknown, goalAlreadyMet = false): number {
  const reached = Number(value);
  const wanted = Number(goal);
  if (!Number.isFinite(reached) || !Number.isFinite(wanted)) return 0;
  if (wanted <= 0) return goalAlreadyMet && reached > 0 ? 100 : 0;
  // Multiplied first: 29 / 200 * 100 falls a hair short of 14.5.
  return Math.max(0, Math.round((reached * 100) / wanted));
}

/** What is missing, spread over the days left; whole. 0 unless all three are finite numbers. */
export function dailyTarget(goal: number, achieved: number, remainingDays: number): number {
  if (![goal, achieved, remainingDays].every(Number.isFinite) || remainingDays <= 0) return 0;
  const missing = Math.max(0, goal - Math.max(0, achieved));
  return Math.round(missing / remainingDays);
}

/** The quota that held on `date` (YYYY-MM-DD); 0 when it is no number. */
export function quotaAtDate(
  currentQuota: unknown,
  history: readonly QuotaHistoryEntry[] | undefined,
  date: string,
): number {
  let quota = currentQuota;
  let nextChange = '';
  for (const entry of date && Array.isArray(history) ? history : []) {
    const until = String(entry?.until ?? '').slice(0, 10);
    if (until > date && (!nextChange || until < nextChange)) {
      nextChange = until;
      quota = entry.val;
    }
  }
  return toFiniteNumber(quota);
}

/**
 * One day for each month that the period holds, the last first. Quotas and salaries are a month's, so a longer period
 * takes that of each of these days. A week more makes no other month: some cycles last five weeks.
 */
export function monthDaysOf(start: string, end: string): string[] {
  const days = [end];
  const from = addDays(start, 7);
  // A damaged record may begin on no day, and every day lies after that.
  if (!from) return days;
  let day = addMonths(end, -1);
  while (day > from) {
    days.push(day);
    day = addMonths(end, -days.length);
  }
  return days;
}

/** Whether an order in this state counts as a sale; an absent state does. */
export const isValidOrderStatus = rememberByText((state) => !isCalledOffState(state));
