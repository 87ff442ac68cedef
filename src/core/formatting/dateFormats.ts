import { toLocalNoon } from '@/core/calendar/calendarDates';
import { readTimestampDate } from '@/core/time/timestamps';

/** Colombian, unless it follows the device's language. */
export interface DateStyle extends Intl.DateTimeFormatOptions {
  followsDevice?: boolean;
}

const DAY_STYLES = {
  /** 05/03/2026 */
  padded: { day: '2-digit', month: '2-digit', year: 'numeric' },
  /** 5/3/2026 */
  plain: {},
  /** 5/03/2026 */
  medium: { dateStyle: 'medium' },
  /** 5 de mar de 2026 */
  named: { day: 'numeric', month: 'short', year: 'numeric' },
  /** 05 de mar de 2026 */
  paddedNamed: { day: '2-digit', month: 'short', year: 'numeric' },
  /** 5 de mar */
  withoutYear: { day: '2-digit', month: 'short' },
  device: { followsDevice: true },
} satisfies Record<string, DateStyle>;

const MOMENT_STYLES = {
  /** 5/03/26, 2:07 p. m. */
  short: { dateStyle: 'short', timeStyle: 'short' },
  /** 5/03/2026, 2:07 p. m. */
  medium: { dateStyle: 'medium', timeStyle: 'short' },
  /** 02:07 p. m. */
  clock: { hour: '2-digit', minute: '2-digit' },
  deviceClock: { hour: '2-digit', minute: '2-digit', followsDevice: true },
} satisfies Record<string, DateStyle>;

/** Making a format takes as long as some fifty uses of it. */
const formats = new Map<string, Intl.DateTimeFormat>();

function formatIn(style: DateStyle, value: unknown): string {
  const date = readShownDate(value);
  if (!date) return '';
  const key = JSON.stringify(style);
  const format =
    formats.get(key) ?? new Intl.DateTimeFormat(style.followsDevice ? undefined : 'es-CO', style);
  formats.set(key, format);
  return format.format(date);
}

/** A stored moment, or noon of a calendar date: that is its day here, whatever it would be in UTC. */
export function readShownDate(value: unknown): Date | null {
  const isCalendarDate = typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value);
  return readTimestampDate(isCalendarDate ? toLocalNoon(value) : value);
}

/** The day of a calendar date or of any stored moment; "" when it can't be read. */
export function formatDay(
  value: unknown,
  style: keyof typeof DAY_STYLES | DateStyle = 'padded',
): string {
  return formatIn(typeof style === 'string' ? DAY_STYLES[style] : style, value);
}

/** Day and time of any stored moment, or the time alone; "" when it can't be read. */
export function formatMoment(
  value: unknown,
  style: keyof typeof MOMENT_STYLES | DateStyle = 'short',
): string {
  return formatIn(typeof style === 'string' ? MOMENT_STYLES[style] : style, value);
}
