import { toLocalNoon } from '@/core/calendar/calendarDates';
import { type DateStyle, formatDay } from '@/core/formatting/dateFormats';
import { auditMillis } from '@/intelligence/audit-log/auditValues';

/** Local days, YYYY-MM-DD. Without both it is the whole history; a start alone is that one day. */
export interface AuditPeriod {
  start: string;
  end: string;
}

/** A value without a time lies in no period. */
export function inDateRange({ start, end }: AuditPeriod): (value: unknown) => boolean {
  const last = end || start;
  const from = start ? toLocalNoon(start).setHours(0, 0, 0, 0) : Number.NEGATIVE_INFINITY;
  const until = last ? toLocalNoon(last).setHours(24, 0, 0, 0) : Number.POSITIVE_INFINITY;
  return (value) => {
    const millis = auditMillis(value);
    return millis !== 0 && millis >= from && millis < until;
  };
}

const dayText = (day: string, style: DateStyle | 'named' = 'named') =>
  formatDay(day, style).replaceAll('.', '');

/** Month and year that both days share are told once. */
export function formatAuditPeriodLabel({ start, end }: AuditPeriod): string {
  if (!start) return 'Todo el historial';
  if (!end || end === start) return dayText(start);
  const share = (letters: number) => start.slice(0, letters) === end.slice(0, letters);
  if (share(7)) return `${Number(start.slice(8))} - ${dayText(end)}`;
  if (share(4)) return `${dayText(start, { day: 'numeric', month: 'short' })} - ${dayText(end)}`;
  return `${dayText(start)} - ${dayText(end)}`;
}
