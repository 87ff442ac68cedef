import { toISODateString } from '@/core/calendar/calendarDates';

export type ExpensePeriodPreset = 'THIS_MONTH' | 'LAST_MONTH' | 'THIS_YEAR' | 'CUSTOM';

export interface ExpensePeriod {
  preset: ExpensePeriodPreset;
  /** YYYY-MM-DD; "" when it was cleared. */
  start: string;
  end: string;
}

/** First and last day, YYYY-MM-DD. */
export function expensePeriodRange(
  preset: Exclude<ExpensePeriodPreset, 'CUSTOM'>,
  now = new Date(),
): { start: string; end: string } {
  const month = now.getMonth() - (preset === 'LAST_MONTH' ? 1 : 0);
  const [first, last] = preset === 'THIS_YEAR' ? [0, 11] : [month, month];
  return {
    start: toISODateString(new Date(now.getFullYear(), first, 1, 12)),
    end: toISODateString(new Date(now.getFullYear(), last + 1, 0, 12)),
  };
}
