import { readTimestampDate } from '@/core/time/timestamps';

// Calendar dates travel as local texts, YYYY-MM-DD, which compare in the order of the days.

const twoDigits = (part: number) => String(part).padStart(2, '0');

function toLocalDateText(date: Date): string {
  if (Number.isNaN(date.getTime())) return '';
  const year = String(date.getFullYear()).padStart(4, '0');
  return `${year}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

/** The local date, YYYY-MM-DD; `now` is the current time when not given. */
export function todayLocalISODate(now = new Date()): string {
  return toLocalDateText(now);
}

/** The local time of day, HH:mm on a 24-hour clock. */
export function localClockTime(now = new Date()): string {
  return `${twoDigits(now.getHours())}:${twoDigits(now.getMinutes())}`;
}

/**
 * Local date of a database timestamp, a date or a text, YYYY-MM-DD; "" for anything else.
 * A plain number or a { seconds } record gives "": convert it first.
 */
export function toISODateString(value: unknown): string {
  if (typeof value === 'string') {
    const text = value.trim();
    if (/^\d{4}-\d{2}-\d{2}/.test(text)) return text.slice(0, 10);
    const [, day, month, year] = /^(\d{2})\/(\d{2})\/(\d{4})/.exec(text) ?? [];
    return year ? `${year}-${month}-${day}` : toLocalDateText(new Date(text));
  }
  if (value instanceof Date) return toLocalDateText(value);
  const isTimestamp = value && typeof value === 'object' && 'toDate' in value;
  return isTimestamp ? toLocalDateText(readTimestampDate(value) ?? new Date(Number.NaN)) : '';
}

/** As `toISODateString`, also for numbers of milliseconds and moments restored from a cache. */
export function readCalendarDate(value: unknown): string {
  return toISODateString(value) || toISODateString(readTimestampDate(value));
}

/** Noon of a calendar date, where no change of the clock's offset moves the day; an invalid date for other texts. */
export function toLocalNoon(dateText: string): Date {
  const [year, month, day] = dateText.split('-').map(Number);
  return new Date(year ?? Number.NaN, (month ?? Number.NaN) - 1, day ?? Number.NaN, 12);
}

/** Whole days from one calendar date to another; NaN when one of them can't be read. */
export function daysBetween(from: string, to: string): number {
  return Math.round((toLocalNoon(to).getTime() - toLocalNoon(from).getTime()) / 86_400_000);
}

/** The calendar date that many days later, or earlier; "" when the date can't be read. */
export function addDays(dateText: string, days: number): string {
  const date = toLocalNoon(dateText);
  date.setDate(date.getDate() + days);
  return toLocalDateText(date);
}

/** That day of the month that many months later, or earlier; the last one of a shorter month. */
export function addMonths(dateText: string, months: number): string {
  const from = toLocalNoon(dateText);
  const date = new Date(from.getFullYear(), from.getMonth() + months + 1, 0, 12);
  date.setDate(Math.min(from.getDate(), date.getDate()));
  return toLocalDateText(date);
}

/** Both bounds included; `start` may be `GLOBAL_START`, only then may `end` be "". */
export function isDateInRange(value: unknown, start: string, end: string): boolean {
  const date = toISODateString(value);
  if (date.length !== 10) return false;
  if (start === 'GLOBAL_START') return !end || date <= end;
  return Boolean(start && end) && date >= start && date <= end;
}
