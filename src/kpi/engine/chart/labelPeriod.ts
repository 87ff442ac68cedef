import { getPeriodRange } from '@/core/calendar/periods';
import type { PeriodFilter } from '@/kpi/engine/chart/chartPeriod';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';

const MONTH_NAMES =
  'enero febrero marzo abril mayo junio julio agosto septiembre octubre noviembre diciembre'.split(
    ' ',
  );

/** A word of three letters or more and a year; "Mayo 200g" is a product. */
const MONTH_LABEL = /^([a-z]{3,})\.? (\d{4}|\d{1,2})(?!\w)/;

/** YYYY-MM of "Marzo 2025" or "sept 25"; "" for a label that names no month. */
export function monthOfLabel(label: string): string {
  const [, word, digits] = MONTH_LABEL.exec(label.toLowerCase()) ?? [];
  const month = word ? MONTH_NAMES.findIndex((name) => name.startsWith(word)) + 1 : 0;
  const year = Number(digits);
  return month ? `${year < 100 ? 2000 + year : year}-${String(month).padStart(2, '0')}` : '';
}

/** Drops the points named after a month outside the period. Days and weeks stand for today's month. */
export function filterByLabelPeriod(
  points: readonly ChartPoint[],
  filter: PeriodFilter,
  today: string,
): readonly ChartPoint[] {
  if (filter === 'ALL_TIME') return points;
  const wanted =
    filter === 'YEAR' || filter === 'LAST_YEAR'
      ? getPeriodRange(filter, today).start.slice(0, 4)
      : getPeriodRange(filter === 'LAST_MONTH' ? filter : 'MONTH', today).start.slice(0, 7);
  return points.filter(({ label }) => {
    const month = monthOfLabel(label);
    return !month || month.startsWith(wanted);
  });
}
