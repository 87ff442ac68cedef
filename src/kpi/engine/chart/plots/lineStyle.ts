/*
 * Turns the chart's colours and size settings into the paint of a line plot: stroke, fill, markers
 * and reference line. The settings are scaled and mostly clamped, so that extreme values still
 * give a drawable line. Gradients are returned as lists of stops, with null where a plain colour
 * is to be used.
 */
import { clamp } from '@/core/functions/clamp';
import { withAlpha } from '@/kpi/engine/chart/chartColors';
import type { ChartFigures } from '@/kpi/engine/chart/chartFigures';

export interface GradientStop {
  /** Per cent. */
  offset: number;
  color: string;
  opacity?: number;
}

interface LineOptions {
  isSpline: boolean;
  isGradient: boolean;
  lineWidth: number;
  pointStroke: number;
  fillSizePct: number;
}

/** Colours and widths of a line, an area or a spline. Without stops, `color` and `plainFill` paint. */
export function lineStyle({ colorScale, strokeColor }: ChartFigures, options: LineOptions) {
  const { isSpline, isGradient, lineWidth, pointStroke, fillSizePct } = options;
  const { low, mid, high, current } = colorScale;
  const fillShare = fillSizePct / 100;
  // A pointStroke of 2 gives 1.8. The last marker builds on this radius and is held between 3.2
  // and 6.4, so it comes out larger than the others.
  const markerRadius = clamp(0.9 * pointStroke, 1.4, 4.6);
  const strokeStops: GradientStop[] = [
    { offset: 0, color: low },
    { offset: 52, color: mid },
    { offset: 100, color: high },
  ];
  // The third stop moves with fillSizePct. Below 55 for a spline, or 42 otherwise, it precedes the
  // second stop in value; an SVG gradient then treats it as lying at the second one.
  const fillStops: GradientStop[] = isSpline
    ? [
        { offset: 0, color: mid, opacity: 0.12 },
        { offset: 55, color: low, opacity: 0.06 },
        { offset: fillSizePct, color: low, opacity: 0.035 },
        { offset: 100, color: low, opacity: 0.01 },
      ]
    : [
        { offset: 0, color: high, opacity: 0.18 },
        { offset: 42, color: mid, opacity: 0.08 },
        { offset: fillSizePct, color: low, opacity: 0.04 },
        { offset: 100, color: low, opacity: 0 },
      ];
  // In gradient mode both lists are set. Otherwise a line or an area keeps its fill stops, and a
  // spline gets neither list and relies on plainFill.
  return {
    color: isSpline ? strokeColor : current,
    width: clamp(0.38 * lineWidth, 1.1, 3.8),
    strokeStops: isGradient ? strokeStops : null,
    fillStops: isGradient || !isSpline ? fillStops : null,
    plainFill: { fill: strokeColor, fillOpacity: 0.025 + 0.055 * fillShare },
    marker: { r: markerRadius, strokeWidth: Math.max(0.85, 0.44 * pointStroke) },
    lastMarker: {
      r: clamp(markerRadius + 1.4, 3.2, 6.4),
      strokeWidth: Math.max(1.05, 0.72 * pointStroke),
    },
    reference: {
      stroke: withAlpha(strokeColor, 0.16 + 0.06 * fillShare),
      strokeWidth: clamp(0.18 * lineWidth, 0.7, 1.8),
    },
  };
}

export type LineStyle = ReturnType<typeof lineStyle>;
