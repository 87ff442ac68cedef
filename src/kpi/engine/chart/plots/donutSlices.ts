/*
 * Works out the slices of a donut that is drawn as dashed strokes on one circle, and the length of
 * its legend labels. A slice's share of the positive total sets its dash length, and the lengths
 * before it set its offset.
 */
import { mixColors, shadeColor, tintColor } from '@/kpi/engine/chart/chartColors';
import type { ChartFigures } from '@/kpi/engine/chart/chartFigures';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';

export const RING_RADIUS = 44;
const RING_LENGTH = 2 * Math.PI * RING_RADIUS;

export interface DonutSlice {
  point: ChartPoint;
  /** Share of the values above 0, from 0 to 1. */
  pct: number;
  color: string;
  dashArray: string;
  dashOffset: number;
}

/** A slice for each point; those above 0 share the ring. */
export function donutSlices(
  points: readonly ChartPoint[],
  { colorScale: { current }, barColorFor }: ChartFigures,
  barColorMode: string | undefined,
): DonutSlice[] {
  const total = points.reduce((sum, point) => sum + Math.max(0, point.numericValue), 0);

  function sliceColorFor(value: number, index: number, share: number) {
    if (barColorMode === 'single') {
      // Runs from 0 to 1 by position, not by value: three points get 0, 0.5 and 1. The divisor is
      // at least 1, so a single point gets 0.
      const place = index / Math.max(1, points.length - 1);
      return mixColors(shadeColor(current, 0.22), tintColor(current, 0.36), place);
    }
    return barColorMode === 'gradient'
      ? mixColors(tintColor(current, 0.44), shadeColor(current, 0.26), share)
      : barColorFor(value);
  }

  // Length used up by earlier slices. The map below depends on running in the order of the points.
  let drawn = 0;
  return points.map((point, index) => {
    // Values 3, 0 and 1 give 0.75, 0 and 0.25. With no value above 0 the total is 0, but then
    // nothing is divided by it.
    const pct = point.numericValue > 0 ? point.numericValue / total : 0;
    // A negative dash offset moves the dash forward along the circle, so each slice begins where
    // the one before ended.
    const [start, length] = [drawn, pct * RING_LENGTH];
    drawn += length;
    return {
      point,
      pct,
      color: sliceColorFor(point.numericValue, index, pct),
      dashArray: `${length} ${Math.max(0, RING_LENGTH - length)}`,
      dashOffset: 0 - start,
    };
  });
}

/**
 * Least width and label length, widest first; the search takes the first row that fits, so the
 * order matters.
 */
const LABEL_LENGTHS = [
  [980, 72],
  [760, 58],
  [620, 48],
  [480, 38],
] as const;

/** Characters of a label in the legend. */
export function donutLabelMax(
  width: number,
  compactMode: boolean,
  isProductDomain: boolean,
): number {
  // A width of 700 in compact mode gives 48 - 4 = 44; below 480 the length starts from 24.
  const length = LABEL_LENGTHS.find(([least]) => width >= least)?.[1] ?? 24;
  return length - (compactMode ? 4 : 0) + (isProductDomain ? 24 : 0);
}
