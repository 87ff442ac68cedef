/*
 * Groups dated records into weeks or months and writes one text line for each group, in order of
 * time. The length of the period picks the pair of functions that make a group's key and its
 * label. Groups without records get no line.
 */
import { daysBetween, toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import { dayLabel, monthLabel } from '@/kpi/engine/metrics/monthNames';
import { type ChartSeriesText, seriesLine } from '@/kpi/engine/metrics/series/chartSeriesText';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** Days; a longer period is counted by months. */
const LONGEST_WEEKLY_SPAN = 60;

function mondayOf(day: string): string {
  const date = toLocalNoon(day);
  // Steps back to Monday: 0 days from a Monday, 6 from a Sunday. A result below 1 rolls into the
  // month before, so Saturday 1 March gives 24 February.
  date.setDate(date.getDate() - ((date.getDay() + 6) % 7));
  return toISODateString(date);
}

const WEEKS = { keyOf: mondayOf, labelOf: (monday: string) => `Semana ${dayLabel(monday)}` };
const MONTHS = { keyOf: (day: string) => day.slice(0, 7), labelOf: monthLabel };

interface Bucket {
  records: number;
  values: Set<unknown>;
}

/** Records by week or month of `fecha`, else `createdAt`; with `distinctField` the distinct values of that field. */
export function* periodHistogramSeries<T extends { fecha?: unknown; createdAt?: unknown }>(
  records: readonly T[],
  { startDate = '', endDate = '' }: { startDate?: string; endDate?: string },
  distinctField?: keyof T,
): Sliced<ChartSeriesText> {
  const { keyOf, labelOf } =
    daysBetween(startDate, endDate) <= LONGEST_WEEKLY_SPAN ? WEEKS : MONTHS;
  const buckets = new Map<string, Bucket>();
  // A second way to the same bucket objects, so the key is worked out only once for each day.
  const bucketsByDay = new Map<string, Bucket>();
  const openBucket = (day: string) => {
    const key = keyOf(day);
    const bucket = buckets.get(key) ?? { records: 0, values: new Set() };
    buckets.set(key, bucket);
    bucketsByDay.set(day, bucket);
    return bucket;
  };

  yield* forEachSliced(records, (record) => {
    const day = toISODateString(record.fecha || record.createdAt);
    if (!day) return;
    const bucket = bucketsByDay.get(day) ?? openBucket(day);
    bucket.records += 1;
    // Records that lack the field count together as one value.
    if (distinctField) bucket.values.add(record[distinctField] ?? '');
  });

  // Sorted by key before labelling, since the keys run in order of time and the labels do not.
  const lines = [...buckets]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([key, bucket]) =>
      seriesLine(labelOf(key), distinctField ? bucket.values.size : bucket.records),
    );
  return lines.join('\n') || 'Sin datos en el periodo';
}
