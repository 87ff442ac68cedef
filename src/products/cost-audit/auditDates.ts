import { isDateInRange } from '@/core/calendar/calendarDates';
import { formatDay, formatMoment, readShownDate } from '@/core/formatting/dateFormats';

/** Calendar dates, YYYY-MM-DD: both or none. */
export interface AuditRange {
  start: string;
  end: string;
}

/** Without a range every readable date is inside. */
export function isInAuditRange(value: unknown, { start, end }: AuditRange): boolean {
  const date = readShownDate(value);
  return date !== null && (!start || isDateInRange(date, start, end));
}

export const formatAuditDay = (value: unknown) => formatDay(value, 'paddedNamed') || '--/--/--';

export const formatAuditTime = (value: unknown) =>
  formatMoment(value, 'clock').toLowerCase() || '--:--';
