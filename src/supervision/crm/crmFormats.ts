import { localClockTime, readCalendarDate } from '@/core/calendar/calendarDates';
import { formatDay } from '@/core/formatting/dateFormats';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { readTimestampDate } from '@/core/time/timestamps';

/** "$" and whole pesos in the device's grouping. */
export const formatCrmMoney = (amount: number) => `$${formatDeviceCount(Math.round(amount))}`;

/** Day, short month and year; "Sin fecha" when the value is absent or can't be read. */
export const formatCrmDate = (value: unknown) => formatDay(value, 'paddedNamed') || 'Sin fecha';

/** A stored moment as forms hold it, local YYYY-MM-DDTHH:MM; "" when it can't be read. */
export function toDateTimeText(value: unknown): string {
  const date = readTimestampDate(value);
  return date ? `${readCalendarDate(date)}T${localClockTime(date)}` : '';
}

/** The first moment of a calendar date, local time; null when the text is none. */
export const startOfDay = (day: string) => readTimestampDate(`${day}T00:00`);
