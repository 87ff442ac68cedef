import { addDays, daysBetween, toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';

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

/** The month that many months from that of a day (YYYY-MM-DD), first to last day. */
export function monthAround(today: string, months = 0): DateRange {
  const noon = toLocalNoon(today);
  const dayOf = (month: number, day: number) =>
    toISODateString(new Date(noon.getFullYear(), noon.getMonth() + month, day, 12));
  return { start: dayOf(months, 1), end: dayOf(months + 1, 0) };
}

/** A Sunday belongs to the Monday before it. */
const mondayOf = (day: string) => addDays(day, -((toLocalNoon(day).getDay() + 6) % 7));

/** As seen from `today`, YYYY-MM-DD. MONTH and LAST_MONTH take the custom dates when both are given. Never fails. */
export function getPeriodRange(
  keyword: PeriodKeyword | (string & {}) | undefined,
  today: string,
  customStart?: string,
  customEnd?: string,
): DateRange {
  const year = Number(today.slice(0, 4));
  const custom = customStart && customEnd ? { start: customStart, end: customEnd } : null;
  switch (readPeriodKeyword(keyword)) {
    case 'TODAY':
      return { start: today, end: today };
    case 'YESTERDAY': {
      const yesterday = addDays(today, -1);
      return { start: yesterday, end: yesterday };
    }
    case 'WEEK':
      return { start: mondayOf(today), end: today };
    case 'LAST_WEEK':
      return { start: addDays(mondayOf(today), -7), end: addDays(mondayOf(today), -1) };
    case 'MONTH':
      return custom ?? monthAround(today);
    case 'LAST_MONTH':
      return custom ?? monthAround(today, -1);
    case 'YEAR':
      return { start: `${year}-01-01`, end: today };
    case 'LAST_YEAR':
      return { start: `${year - 1}-01-01`, end: `${year - 1}-12-31` };
    case 'ALL_TIME':
      return { start: GLOBAL_START, end: today };
    case 'CUSTOM':
      return { start: customStart || GLOBAL_START, end: customEnd || today };
    default:
      return monthAround(today);
  }
}

/** The value so far, extrapolated to the last day of the period. */
export function projectToPeriodEnd(
  value: number,
  start: string,
  end: string,
  today: string,
): number {
  const daysGone = daysBetween(start, today);
  const periodDays = daysBetween(start, end) + 1;
  // Without a lower bound or a readable date there is nothing to extrapolate over.
  if (Number.isNaN(daysGone) || Number.isNaN(periodDays) || today >= end) return value;
  if (daysGone < 0) return 0;
  return (value / Math.max(daysGone, 1)) * periodDays;
}
