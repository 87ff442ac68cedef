import { clamp } from '@/core/functions/clamp';
import { foldText } from '@/core/text/foldText';
import { presentationOf } from '@/kpi/engine/chart/chartLabels';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';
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

/** Units right of the longest bar, for its value. */
const VALUE_ROOM = 80;
const SHORTEST_AXIS = 160;

export function layoutHorizontalBars(
  labels: readonly string[],
  chart: { isProductDomain: boolean; measuredWidth: number; zoom: number },
) {
  const sizes = chart.isProductDomain ? PRODUCTS : OTHERS;
  const { barStart, labelSize } = sizes;
  const height = Math.max(200, labels.length * sizes.pitch + 28);
  const slot = (height - 40) / (labels.length || 1);

  // The drawing never shrinks below readable text. Where it doesn't fit, it gives up the blank space
  // before its labels; then it shortens the bars, and at last it scrolls.
  const leastScale = LEAST_TEXT_PIXELS / Math.min(labelSize, AXIS_FONT_SIZE) / chart.zoom;
  const room = chart.measuredWidth / leastScale || sizes.width;
  const blank = Math.max(0, barStart - sizes.labelGap - textWidth(labels, labelSize));
  const left = room < sizes.width ? blank : 0;
  const width = clamp(left + room, barStart + SHORTEST_AXIS + VALUE_ROOM, sizes.width);
  return {
    ...sizes,
    left,
    width,
    height,
    slot,
    leastPixels: Math.round((width - left) * leastScale),
    longestBar: width - barStart - VALUE_ROOM,
    thickness: chart.isProductDomain ? 11 : clamp(0.42 * slot, 6, 16),
  };
}

export type HorizontalLayout = ReturnType<typeof layoutHorizontalBars>;

/** The name with its presentation, unless that adds nothing. */
export function productRowText({ label, details }: ChartPoint): string {
  const presentation = presentationOf(details?.[0]);
  const folded = foldText(presentation);
  return folded === 'estandar' || foldText(label).includes(folded)
    ? label
    : `${label} - ${presentation}`;
}
