import { foldText } from '@/core/text/foldText';
import { presentationOf } from '@/kpi/engine/chart/chartLabels';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';
import { clamp } from '@/kpi/engine/chart/clamp';
import { LEAST_TEXT_PIXELS, textWidth } from '@/kpi/engine/chart/plots/plotLayout';

/** In units of the drawing; `barStart` is where the label column ends. */
const PRODUCTS = {
  width: 1040,
  barStart: 420,
  pitch: 24,
  labelGap: 10,
  labelDrop: 3,
  labelSize: 7.2,
  valueSize: 8.2,
};
const OTHERS = {
  width: 800,
  barStart: 120,
  pitch: 35,
  labelGap: 8,
  labelDrop: 4,
  labelSize: 11,
  valueSize: 11,
};

export const AXIS_FONT_SIZE = 10;

export function layoutHorizontalBars(rows: number, isProductDomain: boolean) {
  const sizes = isProductDomain ? PRODUCTS : OTHERS;
  const height = Math.max(200, rows * sizes.pitch + 28);
  const slot = (height - 40) / (rows || 1);
  return {
    ...sizes,
    height,
    slot,
    longestBar: sizes.width - sizes.barStart - 80,
    thickness: isProductDomain ? 11 : clamp(0.42 * slot, 6, 16),
  };
}

export type HorizontalLayout = ReturnType<typeof layoutHorizontalBars>;

/**
 * Narrower than `leastWidth` pixels the smallest text can't be read, so the drawing scrolls.
 * It then begins at `left`, where its longest label does, and not with blank space.
 */
export function readableView(
  { width, barStart, labelGap, labelSize }: HorizontalLayout,
  labels: readonly string[],
  chartWidth: number,
  zoom: number,
): { left: number; leastWidth: number } {
  const leastScale = LEAST_TEXT_PIXELS / Math.min(labelSize, AXIS_FONT_SIZE) / zoom;
  const blank = Math.max(0, barStart - labelGap - textWidth(labels, labelSize));
  const left = chartWidth < width * leastScale ? blank : 0;
  return { left, leastWidth: Math.ceil((width - left) * leastScale) };
}

/** The name with its presentation, unless that adds nothing. */
export function productRowText({ label, details }: ChartPoint): string {
  const presentation = presentationOf(details?.[0]);
  const folded = foldText(presentation);
  return folded === 'estandar' || foldText(label).includes(folded)
    ? label
    : `${label} - ${presentation}`;
}
