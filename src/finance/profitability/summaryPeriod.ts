import { monthAround } from '@/core/calendar/periods';
import { getMonthDateRange } from '@/finance/planning/monthlyBudget';

export type SummaryPeriodPreset =
  'THIS_MONTH' | 'LAST_MONTH' | 'LAST_3_MONTHS' | 'LAST_6_MONTHS' | 'LAST_12_MONTHS' | 'CUSTOM';

/** First and last day, YYYY-MM-DD. */
export interface DayRange {
  start: string;
  end: string;
}

/** What a card's selector holds; the dates are "" until chosen. */
export interface PeriodChoice {
  preset: SummaryPeriodPreset;
  customStart: string;
  customEnd: string;
}

export const THIS_MONTH: PeriodChoice = { preset: 'THIS_MONTH', customStart: '', customEnd: '' };

/** First and last month, counted from this one. */
const MONTHS = {
  THIS_MONTH: [0, 0],
  LAST_MONTH: [-1, -1],
  LAST_3_MONTHS: [-2, 0],
  LAST_6_MONTHS: [-5, 0],
  LAST_12_MONTHS: [-11, 0],
} as const;

export function getSummaryPeriodRange(
  { preset, customStart, customEnd }: PeriodChoice,
  today: string,
): DayRange {
  if (preset !== 'CUSTOM') {
    const [first, last] = MONTHS[preset];
    return { start: monthAround(today, first).start, end: monthAround(today, last).end };
  }
  const month = getMonthDateRange((customStart || customEnd).slice(0, 7));
  return month
    ? { start: customStart || month.start, end: customEnd || month.end }
    : monthAround(today);
}
