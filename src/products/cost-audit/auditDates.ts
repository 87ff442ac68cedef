import { isDateInRange, toLocalNoon } from '@/core/calendar/calendarDates';
import { readTimestampDate } from '@/core/time/timestamps';

/** Calendar dates, YYYY-MM-DD: both or none. */
export interface AuditRange {
  start: string;
  end: string;
}

const DAY = new Intl.DateTimeFormat('es-CO', { day: '2-digit', month: 'short', year: 'numeric' });
const TIME = new Intl.DateTimeFormat('es-CO', { hour: '2-digit', minute: '2-digit' });

/** A calendar date is that day here, whatever it would be in UTC. */
export function readAuditDate(value: unknown): Date | null {
  const isCalendarDate = typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value);
  return readTimestampDate(isCalendarDate ? toLocalNoon(value) : value);
}

/** Without a range every readable date is inside. */
export function isInAuditRange(value: unknown, { start, end }: AuditRange): boolean {
  const date = readAuditDate(value);
  return date !== null && (!start || isDateInRange(date, start, end));
}

export function formatAuditDay(value: unknown): string {
  const date = readAuditDate(value);
  return date ? DAY.format(date) : '--/--/--';
}

export function formatAuditTime(value: unknown): string {
  const date = readAuditDate(value);
  return date ? TIME.format(date).toLowerCase() : '--:--';
}
