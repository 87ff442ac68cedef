import { readCalendarDate, toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import {
  type DateRange,
  GLOBAL_START,
  getPeriodRange,
  type PeriodKeyword,
  readPeriodKeyword,
} from '@/core/calendar/periods';
import { formatDay } from '@/core/formatting/dateFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { seriesByDateOf } from '@/kpi/engine/chart/chartLabels';
import type {
  ChartDatedAmount,
  ChartPoint,
  ChartPointDetail,
  ChartTransaction,
} from '@/kpi/engine/chart/chartPoint';
import { storedRecords } from '@/kpi/engine/chart/storedRecords';

export type PeriodFilter = Exclude<PeriodKeyword, 'CUSTOM'>;

export const periodLabels: Readonly<Record<PeriodFilter, string>> = {
  TODAY: 'Hoy',
  YESTERDAY: 'Ayer',
  WEEK: 'Semana',
  LAST_WEEK: 'Sem. Ant.',
  MONTH: 'Mes',
  LAST_MONTH: 'Mes Ant.',
  YEAR: 'Año',
  LAST_YEAR: 'Año Ant.',
  ALL_TIME: 'Total',
};

/** Where the chart's list has a card's period; undefined for dates of its own. */
export function readPeriodFilter(keyword: string): PeriodFilter | undefined {
  const word = readPeriodKeyword(keyword);
  return Object.keys(periodLabels).find((filter): filter is PeriodFilter => filter === word);
}

/** A period with the sums that one chart has made for it. */
export interface ChartPeriod {
  filter: PeriodFilter;
  /** The day from which the period is seen, YYYY-MM-DD. */
  today: string;
  /** Null for all time. */
  days: DateRange | null;
  /** The series was worked out for these days: every point's own value and goal are theirs. */
  isOfCard: boolean;
  /** False without a readable date, also under "ALL_TIME". */
  isDateInPeriod(value: unknown): boolean;
  /** The point's value inside the period; its own value when it has no dated data. */
  pointPeriodValue(point: ChartPoint): number;
}

const DAY_TEXT = /^\d{4}-\d{2}-\d{2}$/;

/** YYYY-MM-DD or "". A text that begins with such a day keeps it whatever its time and zone. */
export const toIsoDay = (value: unknown): string =>
  typeof value === 'string' && DAY_TEXT.test(value) ? value : readCalendarDate(value);

/** A chart's week and year run to their last day, where the calendar's stop at today. Null is all time. */
function periodWindow(filter: PeriodFilter, today: string): DateRange | null {
  if (filter === 'ALL_TIME') return null;
  const { start, end } = getPeriodRange(filter, today);
  if (filter === 'YEAR') return { start, end: `${start.slice(0, 4)}-12-31` };
  if (filter !== 'WEEK') return { start, end };
  const sunday = toLocalNoon(start);
  sunday.setDate(sunday.getDate() + 6);
  return { start, end: toISODateString(sunday) };
}

export const sumAmounts = (entries: readonly { amount: number }[]): number =>
  entries.reduce((sum, { amount }) => sum + toFiniteNumber(amount), 0);

function weightedMean(entries: readonly ChartDatedAmount[]): number {
  let [sum, weights] = [0, 0];
  for (const { amount, samples, count } of entries) {
    const weight = Math.max(1, toFiniteNumber(samples ?? count));
    sum += toFiniteNumber(amount) * weight;
    weights += weight;
  }
  return weights ? sum / weights : 0;
}

function createPeriod(
  filter: PeriodFilter,
  today: string,
  days: DateRange | null,
  isOfCard: boolean,
): ChartPeriod {
  const values = new WeakMap<ChartPointDetail, number>();

  function isDateInPeriod(value: unknown) {
    const day = toIsoDay(value);
    return day !== '' && (!days || (day >= days.start && day <= days.end));
  }

  function valueInPeriod(detail: ChartPointDetail): number | undefined {
    const series = seriesByDateOf(detail);
    if (!series.length && !Array.isArray(detail.transactions)) return undefined;
    const entries = series.length ? series : storedRecords(detail.transactions);
    const inside = days ? entries.filter(({ date }) => isDateInPeriod(date)) : entries;
    const isAverage = series.length > 0 && detail.seriesAggregation === 'average';
    const value = isAverage ? weightedMean(inside) : sumAmounts(inside);
    values.set(detail, value);
    return value;
  }

  function pointPeriodValue({ details, numericValue }: ChartPoint) {
    const detail = isOfCard ? undefined : details?.[0];
    return detail ? (values.get(detail) ?? valueInPeriod(detail) ?? numericValue) : numericValue;
  }

  return { filter, today, days, isOfCard, isDateInPeriod, pointPeriodValue };
}

/**
 * Call it once for a chart: the function that it returns keeps the chart's sums. The card's first and last day, joined by
 * "/", are given with the card's own period alone.
 */
export function createChartPeriods(): (
  filter: PeriodFilter,
  today: string,
  cardDates?: string,
) => ChartPeriod {
  const periods = new Map<string, ChartPeriod>();
  return (filter, today, cardDates) => {
    const isOfCard = cardDates !== undefined;
    const [start = GLOBAL_START, end = ''] = cardDates?.split('/') ?? [];
    const ofCard = start === GLOBAL_START ? null : { start, end };
    const days = isOfCard ? ofCard : periodWindow(filter, today);
    const key = `${today} ${filter} ${isOfCard} ${days?.start} ${days?.end}`;
    const period = periods.get(key) ?? createPeriod(filter, today, days, isOfCard);
    periods.set(key, period);
    return period;
  };
}

export function hasDatedSeries(points: readonly ChartPoint[]): boolean {
  return points.some(({ details }) => {
    const detail = details?.[0];
    return storedRecords(detail?.transactions).length > 0 || seriesByDateOf(detail).length > 0;
  });
}

const PERIODS_WITH_DAYS: readonly PeriodFilter[] = ['WEEK', 'LAST_WEEK', 'MONTH', 'LAST_MONTH'];

export function dailyBreakdownAvailable(
  points: readonly ChartPoint[],
  filter: PeriodFilter,
  isScoreChart: boolean,
): boolean {
  return !isScoreChart && PERIODS_WITH_DAYS.includes(filter) && hasDatedSeries(points);
}

/** The point's sale lines inside the period; never undated ones. */
export function periodTransactions(
  detail: ChartPointDetail | undefined,
  period: ChartPeriod,
): ChartTransaction[] {
  return storedRecords(detail?.transactions).filter(({ date }) => period.isDateInPeriod(date));
}

/** Short weekday, day and month of a YYYY-MM-DD day. */
export function dayAxisLabel(day: string): string {
  const weekday = formatDay(day, { weekday: 'short' }).replace('.', '');
  return weekday ? `${weekday} ${formatDay(day, { day: '2-digit', month: '2-digit' })}` : day;
}

/** Day, short month and year; a value that is no date comes back as its text. */
export function longDateLabel(value: unknown): string {
  // Browsers read a date into any words that end in a number, such as "Semana 12" or "Abril 2025".
  const day = typeof value === 'string' && !/^\s*\d+[-/]\d/.test(value) ? '' : toIsoDay(value);
  return formatDay(day, 'paddedNamed') || String(value ?? '');
}
