/*
 * Prepares what the list table needs: rows with a bounded percentage and a colour, a star rating,
 * and column widths for the space at hand. Nothing here keeps state, so each result depends on the
 * arguments alone.
 */
import { clamp } from '@/core/functions/clamp';
import { type ChartFigures, shareOf } from '@/kpi/engine/chart/chartFigures';
import { presentationOf, unitsOf } from '@/kpi/engine/chart/chartLabels';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';

export interface ChartListRow {
  point: ChartPoint;
  /** 1 for the first. */
  position: number;
  /** 0 to 100: per cent of the total, or the score. */
  pct: number;
  color: string;
  /**
   * True when the first detail has a presentation or a unit count other than 0.
   */
  hasProductData: boolean;
}

/** The first 12 points. */
export function listRows(
  points: readonly ChartPoint[],
  { chartTotal, barColorFor }: ChartFigures,
  isScoreChart: boolean,
): ChartListRow[] {
  return points.slice(0, 12).map((point, index) => {
    const { numericValue: value, details } = point;
    // A score is used as it stands, so 130 becomes 100 and -5 becomes 0. Other values become a
    // share of the chart total, with a negative total taken as 0.
    return {
      point,
      position: index + 1,
      pct: clamp(isScoreChart ? value : shareOf(value, Math.max(0, chartTotal)), 0, 100),
      color: barColorFor(value),
      hasProductData: Boolean(presentationOf(details?.[0]) || unitsOf(details?.[0])),
    };
  });
}

/** "★★★☆☆" for a share above 0, else "". */
export function shareStars(pct: number): string {
  if (pct <= 0) return '';
  // One star for any share above 0, and one more for each threshold reached: 10 passes 3 and 8 and
  // gives three stars, 25 gives all five.
  const stars = 1 + [3, 8, 15, 25].filter((least) => pct >= least).length;
  return '★'.repeat(stars).padEnd(5, '☆');
}

/** Grid columns with and without product data, and the pixels of a progress bar. */
const NARROW = {
  product: 'minmax(0, 1fr) 108px 62px 84px 122px',
  plain: 'minmax(0, 2fr) 98px 140px',
  bar: 54,
};
const WIDE = {
  product: 'minmax(0, 1fr) 118px 66px 88px 128px',
  plain: 'minmax(0, 2.4fr) minmax(110px, 1fr) minmax(170px, 1.5fr)',
  bar: 58,
};
const MEDIUM = {
  product: 'minmax(0, 1fr) 110px 64px 84px 122px',
  plain: 'minmax(0, 2.2fr) minmax(100px, 0.95fr) minmax(154px, 1.4fr)',
  bar: 54,
};
const SMALL = {
  product: 'minmax(0, 1fr) 104px 62px 82px 116px',
  plain: 'minmax(0, 2fr) minmax(94px, 0.9fr) minmax(144px, 1.3fr)',
  bar: 52,
};

export function tableLayout(isNarrow: boolean, width: number) {
  // Narrow wins over any width. Otherwise 980 is already wide, 900 is medium and 759 is small.
  if (isNarrow) return NARROW;
  if (width >= 980) return WIDE;
  return width >= 760 ? MEDIUM : SMALL;
}
