import { rememberForList } from '@/core/lists/rememberForList';
import { foldText } from '@/core/text/foldText';
import { shareOf } from '@/kpi/engine/chart/chartFigures';
import { type ProductLabel, splitProductLabel } from '@/kpi/engine/chart/chartLabels';
import type { PanelLimit } from '@/kpi/engine/chart/chartModel';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';
import { sortByValue } from '@/kpi/engine/chart/displayedPoints';

export interface RankedRow extends ProductLabel {
  value: number;
  /** Per cent of all points. */
  percentage: number;
  /** Per cent of all points, in this row and those above it. */
  cumulative: number;
  /** 1 for the largest. */
  rank: number;
  source: ChartPoint;
}

/** The points from the largest down. */
export const rankedRows = rememberForList((points: readonly ChartPoint[]): RankedRow[] => {
  const total = points.reduce((sum, point) => sum + point.numericValue, 0);
  let runningSum = 0;
  return sortByValue(points, 'desc').map((source, index) => {
    runningSum += source.numericValue;
    return {
      ...splitProductLabel(source),
      value: source.numericValue,
      percentage: shareOf(source.numericValue, total),
      cumulative: shareOf(runningSum, total),
      rank: index + 1,
      source,
    };
  });
});

export const withinLimit = <T>(rows: readonly T[], limit: PanelLimit): readonly T[] =>
  limit === 'all' ? rows : rows.slice(0, limit);

const searchTexts = rememberForList((rows: readonly RankedRow[]) =>
  rows.map((row) => foldText(`${row.displayLabel} ${row.name} ${row.presentation}`)),
);

export function searchRows(rows: readonly RankedRow[], searchText: string): readonly RankedRow[] {
  const wanted = foldText(searchText);
  if (!wanted) return rows;
  const texts = searchTexts(rows);
  return rows.filter((_, index) => texts[index]?.includes(wanted));
}

/** What a full bar stands for: the first row's value, and at least 1. */
export const largestValue = (rows: readonly RankedRow[]): number =>
  Math.max(1, rows[0]?.value ?? 0);

/** The width of a bar; the smallest can still be seen. */
export const barWidth = (value: number, largest: number): string =>
  `${Math.max(2, (value / largest) * 100)}%`;
