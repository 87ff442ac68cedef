import type { Timestamp } from 'firebase/firestore';

/** A moment as records hold it: written by the server, by a device clock, or restored from a cache. */
export type TimestampLike =
  Timestamp | Date | string | number | { seconds: number; nanoseconds?: number } | null;

/** Milliseconds since 1970; NaN when the value is absent or can't be read. */
function parseMillis(value: unknown): number {
  if (!value) return Number.NaN;
  if (typeof value === 'number' || typeof value === 'string') return new Date(value).getTime();
  if (typeof value !== 'object') return Number.NaN;
  if (value instanceof Date) return value.getTime();
  if ('toMillis' in value && typeof value.toMillis === 'function') return Number(value.toMillis());
  if ('seconds' in value && typeof value.seconds === 'number') {
    const nanoseconds = 'nanoseconds' in value ? Number(value.nanoseconds ?? 0) : 0;
    return value.seconds * 1000 + nanoseconds / 1e6;
  }
  if ('toDate' in value && typeof value.toDate === 'function') return Number(value.toDate());
  return Number.NaN;
}

/** Milliseconds since 1970; 0 when the value is absent or can't be read. */
export function readTimestampMillis(value: unknown): number {
  return parseMillis(value) || 0;
}

/** The moment as a date, or null when the value is absent or can't be read. */
export function readTimestampDate(value: unknown): Date | null {
  const date = new Date(parseMillis(value));
  return Number.isNaN(date.getTime()) ? null : date;
}
