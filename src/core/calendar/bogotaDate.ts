import { readTimestampDate } from '@/core/time/timestamps';

/** Colombia keeps one time all year. */
const BEHIND_UTC = 5 * 3_600_000;

const DAY = /^\d{4}-\d{2}-\d{2}$/;
const DAY_FIRST = /^(\d{1,2})[/-](\d{1,2})[/-](\d{4})$/;

/** Today's day in Bogota, YYYY-MM-DD. */
export function todayBogotaISODate(now = new Date()): string {
  return new Date(now.getTime() - BEHIND_UTC).toISOString().slice(0, 10);
}

/** The day of a moment in Bogota; a bare day is itself, anything unreadable "". */
export function bogotaDayOf(value: unknown): string {
  if (typeof value === 'string' && DAY.test(value)) return value;
  const moment = readTimestampDate(value);
  return moment ? todayBogotaISODate(moment) : '';
}

/** The day that a text begins with or names as day, month and year; else as `bogotaDayOf`. */
export function normalizeDateText(value: unknown): string {
  if (typeof value !== 'string') return bogotaDayOf(value);
  const text = value.trim();
  if (DAY.test(text.slice(0, 10))) return text.slice(0, 10);
  const [, day, month, year] = DAY_FIRST.exec(text) ?? [];
  if (day && month) return `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
  return bogotaDayOf(text);
}
