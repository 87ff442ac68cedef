import { readTimestampDate } from '@/core/time/timestamps';

/** As milliseconds, smaller numbers would lie in the spring of 1970. */
const SECONDS_BELOW = 10_000_000_000;

const DAY_MONTH_YEAR = /^(\d{1,2})\/(\d{1,2})\/(\d{4})/;

/**
 * Reads dates as old records hold them: beside timestamps and ISO texts also seconds since 1970 and texts written
 * day/month/year. Null when unreadable.
 */
export function toDateValue(value: unknown): Date | null {
  if (typeof value === 'number' && value < SECONDS_BELOW) return readTimestampDate(value * 1000);
  const written = typeof value === 'string' && DAY_MONTH_YEAR.exec(value);
  if (!written) return readTimestampDate(value);
  const [, day, month, year] = written;
  return new Date(Number(year), Number(month) - 1, Number(day));
}
