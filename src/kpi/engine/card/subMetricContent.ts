/*
 * Prepares a sub-metric for display, either as ranking rows with bar shares and colours or as a
 * single text. Both paths treat the two client class keys apart, since their values are words and
 * not figures.
 */
import { formatFigure, percentOf, toBarPercent } from '@/kpi/engine/card/cardFigures';
import type { SubMetric } from '@/kpi/engine/card/cardTypes';
import { parseRankingLine, type RankingLine } from '@/kpi/engine/card/rankingLine';

export interface RankingRow extends RankingLine {
  /** Per cent of the largest amount. */
  share: number;
  /** By the share of the goal; null for the card's own colour. */
  color: string | null;
}

/**
 * Must stay in descending order, because the first threshold reached wins: 83 misses 100 and stops
 * at 80.
 */
const COMPLIANCE_COLORS = [
  [100, '#16a34a'],
  [80, '#4ade80'],
  [60, '#f97316'],
  [40, '#eab308'],
  [Number.NEGATIVE_INFINITY, '#ef4444'],
] as const;

function complianceColor(percentage: number): string | null {
  // 0 also stands for a line without a goal, so it gets no warning colour.
  if (percentage === 0) return null;
  return COMPLIANCE_COLORS.find(([from]) => percentage >= from)?.[1] ?? null;
}

const isClientClassKey = (fieldKey: string): boolean =>
  fieldKey === 'cli_segmento' || fieldKey === 'cli_canal';

/** Empty when the metric is no ranking. */
export function rankingRows({ fieldKey, value }: SubMetric): RankingRow[] {
  // A cheap first test: "1.5" passes it too, but then yields no line and the result is still
  // empty.
  if (isClientClassKey(fieldKey) || typeof value !== 'string' || !/1\.|::/.test(value)) return [];
  const lines = value.split('\n').flatMap((line) => parseRankingLine(line) ?? []);
  const largest = lines.reduce((most, { amount }) => Math.max(most, amount), 0);
  return lines.map((line) => ({
    ...line,
    share: toBarPercent(percentOf(line.amount, largest)),
    color: complianceColor(line.percentage),
  }));
}

export function subMetricText({ fieldKey, type, value }: SubMetric): string {
  if (isClientClassKey(fieldKey)) return typeof value === 'string' ? value : '-';
  // null and undefined become "" and show as a dash, whereas a 0 becomes "0" and goes on to be
  // formatted.
  const text = String(value ?? '');
  if (!text || text.toLowerCase() === 'nan') return '-';
  if (type === 'STRING') return text;
  const figure = Number(value);
  return Number.isNaN(figure) ? '-' : formatFigure(figure, type);
}
