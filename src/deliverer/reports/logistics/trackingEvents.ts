import { toISODateString } from '@/core/calendar/calendarDates';
import { type DateRange, getPeriodRange } from '@/core/calendar/periods';
import { formatDay, readShownDate } from '@/core/formatting/dateFormats';
import type { ManifiestoEntrega, RegistroRastreo } from '@/core/records/manifestRecords';
import { readTimestampMillis } from '@/core/time/timestamps';

export const DATE_PRESETS = [
  { label: 'Hoy', period: 'TODAY' },
  { label: 'Ayer', period: 'YESTERDAY' },
  { label: 'Semana', period: 'WEEK' },
  { label: 'Mes', period: 'MONTH' },
] as const;

export type DatePreset = (typeof DATE_PRESETS)[number]['period'];

/** No preset reaches beyond today. */
export function presetRange(preset: DatePreset, today: string): DateRange {
  const range = getPeriodRange(preset, today);
  return preset === 'MONTH' ? { ...range, end: today } : range;
}

/** A calendar date counts at noon of its local day; 0 for what can't be read. */
const millisOf = (value: unknown) =>
  typeof value === 'string' ? (readShownDate(value)?.getTime() ?? 0) : readTimestampMillis(value);

/** Milliseconds; 0 for an event without a readable time. */
export const eventMillis = ({ timestamp, fecha }: RegistroRastreo) =>
  millisOf(timestamp) || millisOf(fecha);

function rangeTest({ start, end }: DateRange): (millis: number) => boolean {
  if (!start || !end) return () => true;
  const from = new Date(`${start}T00:00:00.000`).getTime();
  const to = new Date(`${end}T23:59:59.999`).getTime();
  return (millis) => millis >= from && millis <= to;
}

/** All of them while a bound is missing. */
export function eventsInRange(
  events: readonly RegistroRastreo[],
  range: DateRange,
): RegistroRastreo[] {
  const isInRange = rangeTest(range);
  return events.filter((event) => isInRange(eventMillis(event) || millisOf(event.createdAt)));
}

/** A manifest counts on the days on which it was made, changed and closed. */
export function manifestsInRange(
  manifests: readonly ManifiestoEntrega[],
  range: DateRange,
): ManifiestoEntrega[] {
  const isInRange = rangeTest(range);
  return manifests.filter(({ finalizedAt, updatedAt, fecha, createdAt }) =>
    [finalizedAt, updatedAt, fecha, createdAt].some((moment) => isInRange(millisOf(moment))),
  );
}

export interface TrackingDay {
  /** The local day as it is shown: 5/3/2026. */
  day: string;
  events: RegistroRastreo[];
}

/** Days and events keep the order of the list. */
export function groupEventsByDay(events: readonly RegistroRastreo[]): TrackingDay[] {
  const days = new Map<string, TrackingDay>();
  for (const event of events) {
    const millis = eventMillis(event);
    if (!millis) continue;
    const date = toISODateString(new Date(millis));
    const group = days.get(date) ?? { day: formatDay(date, 'plain'), events: [] };
    group.events.push(event);
    days.set(date, group);
  }
  return [...days.values()];
}
