import { daysBetween, todayLocalISODate, toISODateString } from '@/core/calendar/calendarDates';

/** Also read: "DAY" and "HOY" for TODAY, "THIS_MONTH" for MONTH; any other word means the current month. */
export type PeriodKeyword =
  | 'TODAY'
  | 'YESTERDAY'
  | 'WEEK'
  | 'LAST_WEEK'
  | 'MONTH'
  | 'LAST_MONTH'
  | 'YEAR'
  | 'LAST_YEAR'
  | 'ALL_TIME'
  | 'CUSTOM';

/** Start of a period without a lower bound. */
export const GLOBAL_START = 'GLOBAL_START';

export interface DateRange {
  /** YYYY-MM-DD or `GLOBAL_START`. */
  start: string;
  /** YYYY-MM-DD. */
  end: string;
}

const OTHER_WORDS: Readonly<Record<string, PeriodKeyword>> = {
  DAY: 'TODAY',
  HOY: 'TODAY',
  THIS_MONTH: 'MONTH',
};

/** The keyword in capitals, other words for it replaced; MONTH for none. */
export function readPeriodKeyword(keyword: string | undefined): string {
  const word = String(keyword || 'MONTH').toUpperCase();
  return OTHER_WORDS[word] ?? word;
}

/** The local date that many years, months and days from today; the day counts from today unless `day` is given. */
function dateFromToday(shift: { years?: number; months?: number; days?: number; day?: number }) {
  const today = new Date();
  return toISODateString(
    new Date(
      today.getFullYear() + (shift.years ?? 0),
      today.getMonth() + (shift.months ?? 0),
      (shift.day ?? today.getDate()) + (shift.days ?? 0),
      12,
    ),
  );
}

/** The month that many months from this one, first to last day. */
export function monthFromToday(months: number): DateRange {
  return {
    start: dateFromToday({ months, day: 1 }),
    end: dateFromToday({ months: months + 1, day: 0 }),
  };
}

/** Monday of this week, or of the week that many weeks away; a Sunday belongs to the Monday before it. */
function mondayFromToday(weeks = 0): string {
  const daysSinceMonday = (new Date().getDay() + 6) % 7;
  return dateFromToday({ days: 7 * weeks - daysSinceMonday });
}

const yearStart = (years: number) => `${new Date().getFullYear() + years}-01-01`;

/** MONTH and LAST_MONTH take the custom dates when both are given. Never fails. */
export function getPeriodRange(
  keyword?: PeriodKeyword | (string & {}),
  customStart?: string,
  customEnd?: string,
): DateRange {
  const today = todayLocalISODate();
  const custom = customStart && customEnd ? { start: customStart, end: customEnd } : null;
  switch (readPeriodKeyword(keyword)) {
    case 'TODAY':
      return { start: today, end: today };
    case 'YESTERDAY': {
      const yesterday = dateFromToday({ days: -1 });
      return { start: yesterday, end: yesterday };
    }
    case 'WEEK':
      return { start: mondayFromToday(), end: today };
    case 'LAST_WEEK': {
      const daysSinceMonday = daysBetween(mondayFromToday(), today);
      return { start: mondayFromToday(-1), end: dateFromToday({ days: -1 - daysSinceMonday }) };
    }
    case 'MONTH':
      return custom ?? monthFromToday(0);
    case 'LAST_MONTH':
      return custom ?? monthFromToday(-1);
    case 'YEAR':
      return { start: yearStart(0), end: today };
    case 'LAST_YEAR':
      return { start: yearStart(-1), end: `${new Date().getFullYear() - 1}-12-31` };
    case 'ALL_TIME':
      return { start: GLOBAL_START, end: today };
    case 'CUSTOM':
      return { start: customStart || GLOBAL_START, end: customEnd || today };
    default:
      return monthFromToday(0);
  }
}

/** The value so far, extrapolated to the last day of the period. */
export function projectToPeriodEnd(value: number, start: string, end: string): number {
  const today = todayLocalISODate();
  const daysGone = daysBetween(start, today);
  const periodDays = daysBetween(start, end) + 1;
  // Without a lower bound or a readable date there is nothing to extrapolate over.
  if (Number.isNaN(daysGone) || Number.isNaN(periodDays) || today >= end) return value;
  if (daysGone < 0) return 0;
  return (value / Math.max(daysGone, 1)) * periodDays;
}
