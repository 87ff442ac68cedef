import { listOf, recordOf } from '@/core/documents/fieldKinds';
import { parseMoneyText } from '@/kpi/engine/card/cardMoneyText';
import { parseNumberedLine } from '@/kpi/engine/card/rankingLine';
import type { ChartPoint, ChartPointDetail } from '@/kpi/engine/chart/chartPoint';

const SEPARATOR = '::';
const TITLE_LINE = /^__TITLE__::.*\r?\n/;

/** These write their counts for people: "1.234". */
const GROUPED_COUNT_KEYS = new Set([
  'cli_historico_activos',
  'des_historico_entregas',
  'op_historico_visitas',
]);

/** Their points count clients, but their dated data are pesos, which the chart would draw in their place. */
const CLIENT_COUNT_KEYS = new Set(['chart_historico_clientes', 'chart_clientes_activos']);

export const isSeries = (value: unknown): boolean =>
  typeof value === 'string' && value.includes(SEPARATOR);

/** One line a point; a title line is left out. */
export function seriesLines(text: string): string[] {
  return text
    .replace(TITLE_LINE, '')
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);
}

export interface SeriesRow {
  label: string;
  /** Missing on a line that is only a label. */
  valueText?: string;
  /** NaN when the text is no plain number. */
  amount: number;
}

export function readSeriesRow(line: string, fieldKey: string): SeriesRow {
  const ranked = parseNumberedLine(line);
  if (ranked) return { label: ranked.name, valueText: ranked.amountText, amount: ranked.amount };
  const [label = '', valueText] = line.split(SEPARATOR, 2);
  const isGrouped = GROUPED_COUNT_KEYS.has(fieldKey) && /\d/.test(valueText ?? '');
  return { label, valueText, amount: isGrouped ? parseMoneyText(valueText) : Number(valueText) };
}

const readDetailRecords = listOf(recordOf<ChartPointDetail>({}));

function readDetails(line: string, fieldKey: string): ChartPointDetail[] {
  const valueEnd = line.indexOf(SEPARATOR, line.indexOf(SEPARATOR) + SEPARATOR.length);
  const json = valueEnd < 0 ? '' : line.slice(valueEnd + SEPARATOR.length);
  if (!/^[{[]/.test(json)) return [];
  let details: ChartPointDetail[];
  try {
    details = readDetailRecords([JSON.parse(json)].flat());
  } catch {
    // The point is still worth drawing.
    return [];
  }
  if (!CLIENT_COUNT_KEYS.has(fieldKey)) return details;
  return details.map(({ seriesByDate: _pesos, ...detail }) => detail);
}

/** null for a line without a figure. */
export function readSeriesPoint(line: string, fieldKey: string): ChartPoint | null {
  const { label, valueText, amount } = readSeriesRow(line, fieldKey);
  if (valueText === undefined || (Number.isNaN(amount) && !/\d/.test(valueText))) return null;
  return {
    label,
    valueStr: valueText,
    numericValue: Number.isNaN(amount) ? parseMoneyText(valueText) : amount,
    details: readDetails(line, fieldKey),
  };
}

export function parseSeriesValue(text: string, fieldKey: string): ChartPoint[] {
  return seriesLines(text).flatMap((line) => readSeriesPoint(line, fieldKey) ?? []);
}
