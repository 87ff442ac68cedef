import { GRID_STEPS } from '@/kpi/engine/chart/chartFigures';

/** Columns and lines are drawn in these units, whatever the chart's width. */
export const PLOT = {
  viewWidth: 800,
  viewHeight: 240,
  left: 70,
  right: 775,
  width: 705,
  top: 20,
  height: 180,
  baseline: 200,
  valueLabelX: 55,
  pointLabelY: 230,
} as const;

/** No text of a drawing is lower on the screen. */
export const LEAST_TEXT_PIXELS = 9;

/** A generous width of a character, as a share of the font size. */
const CHARACTER_WIDTH = 0.66;

export const textWidth = (texts: readonly string[], fontSize: number): number =>
  texts.reduce((longest, { length }) => Math.max(longest, length), 0) * CHARACTER_WIDTH * fontSize;

export interface PlotLayout {
  /** Units added on the left for enlarged value labels. */
  margin: number;
  valueFontSize: number;
  pointFontSize: number;
  gridLines: { y: number; label: string }[];
  pointLabels: { x: number; label: string }[];
  slotWidth: number;
  /** Middle of the point's slot. */
  xOf(index: number): number;
  yOf(value: number): number;
}

export function layoutPlot(plot: {
  /** One for each point, shortened already. */
  labels: readonly string[];
  axisMax: number;
  axisValueLabel(value: number): string;
  /** Pixels on the screen; 0 when not known. */
  screenWidth: number;
}): PlotLayout {
  const { labels, axisMax, axisValueLabel } = plot;
  const gridLines = Array.from({ length: GRID_STEPS + 1 }, (_, step) => ({
    y: PLOT.baseline - (PLOT.height * step) / GRID_STEPS,
    label: axisValueLabel((axisMax * step) / GRID_STEPS),
  }));

  // Larger labels need a margin, which shrinks the drawing, which asks for larger labels: this solves both at once.
  const pixels = plot.screenWidth ? Math.max(plot.screenWidth, 160) : PLOT.viewWidth;
  const labelEms = textWidth(
    gridLines.map(({ label }) => label),
    1,
  );
  const leastSize = Math.max(
    (LEAST_TEXT_PIXELS * PLOT.viewWidth) / pixels,
    (LEAST_TEXT_PIXELS * (PLOT.viewWidth - PLOT.valueLabelX)) /
      (pixels - LEAST_TEXT_PIXELS * labelEms),
  );
  const pointFontSize = Math.max(9, leastSize);

  const slotWidth = PLOT.width / (labels.length || 1);
  const xOf = (index: number) => PLOT.left + (index + 0.5) * slotWidth;
  const labelStep = Math.max(
    Math.ceil(labels.length / 12),
    pointFontSize > 9 ? Math.ceil((textWidth(labels, pointFontSize) + 6) / slotWidth) : 1,
  );
  return {
    margin: Math.max(0, labelEms * leastSize - PLOT.valueLabelX),
    valueFontSize: Math.max(10, leastSize),
    pointFontSize,
    gridLines,
    pointLabels: labels.flatMap((label, index) =>
      index % labelStep ? [] : [{ x: xOf(index), label }],
    ),
    slotWidth,
    xOf,
    yOf: (value) => PLOT.baseline - (value / axisMax) * PLOT.height,
  };
}
