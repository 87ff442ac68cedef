import { monthAround } from '@/core/calendar/periods';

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
  today: string,
): { start: string; end: string } {
  const year = today.slice(0, 4);
  if (preset === 'THIS_YEAR') return { start: `${year}-01-01`, end: `${year}-12-31` };
  return monthAround(today, preset === 'LAST_MONTH' ? -1 : 0);
}
