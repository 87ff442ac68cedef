import type { Sliced } from '@/kpi/engine/metrics/slicedMetric';

/**
 * A chart series as text: lines of label "::" value, optionally "::" and a JSON detail, joined by "\n".
 * "Sin datos::0" stands for a detailed series without points.
 */
export type ChartSeriesText = string;

export const EMPTY_SERIES: ChartSeriesText = 'Sin datos::0';

export interface DateSeriesPoint {
  /** YYYY-MM-DD. */
  date: string;
  /** Pesos. */
  amount: number;
  units: number;
}

const PLAIN_DIGITS = new Intl.NumberFormat('en-US', {
  useGrouping: false,
  maximumFractionDigits: 20,
});

/** A name that can't be taken for the end of a field or of a line. */
export function seriesLabel(label: string): string {
  return String(label)
    .replace(/:{2,}/g, ' - ')
    .replace(/\r\n|[\n\r\u2028\u2029]/g, ' ')
    .replace(/:$/, ': ');
}

/** Digits, a point and a minus: never an exponent. */
function seriesValue(value: number): string {
  if (!Number.isFinite(value)) return '0';
  const text = String(value);
  return text.includes('e') ? PLAIN_DIGITS.format(value) : text;
}

/** One line of a series; keeps "::" and line breaks out of the label. */
export function seriesLine(label: string, value: number, detail?: object): string {
  const line = `${seriesLabel(label)}::${seriesValue(value)}`;
  return detail ? `${line}::${JSON.stringify(detail)}` : line;
}

/** A line for each point, with a pause after each, since a detail may be long. */
export function* writeSeries<T>(
  points: Iterable<T>,
  lineOf: (point: T) => string,
  withoutPoints = EMPTY_SERIES,
): Sliced<ChartSeriesText> {
  const lines: string[] = [];
  for (const point of points) {
    lines.push(lineOf(point));
    yield;
  }
  return lines.length ? lines.join('\n') : withoutPoints;
}

/** The first characters of a longer label, and "...". */
export function shortenLabel(label: string, length: number): string {
  return label.length > length ? `${label.slice(0, length)}...` : label;
}

/** An empty date is ignored. */
export function addToDateSeries(
  series: Map<string, DateSeriesPoint>,
  date: string,
  amount: number,
  units: number,
): void {
  if (!date) return;
  const point = series.get(date);
  if (point) {
    point.amount += amount;
    point.units += units;
  } else series.set(date, { date, amount, units });
}

/** Oldest first. */
export function dateSeriesPoints(series: ReadonlyMap<string, DateSeriesPoint>): DateSeriesPoint[] {
  return [...series.values()].sort((a, b) => (a.date < b.date ? -1 : 1));
}
