/*
 * Shows a box with the texts of one point above that point. The position starts as drawing units
 * of the layout and ends as per cent of the drawing, so it doesn't depend on the size in pixels.
 */
import { clamp } from '@/core/functions/clamp';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { PLOT, type PlotLayout } from '@/kpi/engine/chart/plots/plotLayout';
import { pointTooltipContent } from '@/kpi/engine/chart/pointTooltip';
import { toneStyle } from '@/kpi/engine/chart/toneStyle';
import styles from './plots.module.css';

/** Per cent of its own width by which the box moves left; near a phone's edges it opens inwards. */
function shiftAt(across: number, isNarrow: boolean): number {
  // At 0 the box starts at its anchor, at 100 it ends there, and at 50 it is centred on it.
  if (isNarrow && across <= 26) return 0;
  return isNarrow && across >= 74 ? 100 : 50;
}

interface LinePointTooltipProps {
  index: number;
  layout: PlotLayout;
  color: string;
}

export function LinePointTooltip({ index, layout, color }: LinePointTooltipProps) {
  const { displayedPoints, isScoreChart, figures, isNarrow } = useChartModel();
  const point = displayedPoints[index];
  // The index may no longer have a point; then nothing is drawn.
  if (!point) return null;
  const texts = pointTooltipContent(point, index, {
    isScoreChart,
    isMoneyChart: figures.isMoneyChart,
  });
  // The view box begins at -margin, so the margin counts in both position and width: x 400 with a
  // margin of 100 gives 500 / 900, about 55.6 per cent.
  const across = ((layout.xOf(index) + layout.margin) / (PLOT.viewWidth + layout.margin)) * 100;
  // The narrow limits, 26 and 74, match those of shiftAt: a point at 10 per cent is anchored at 26
  // and its box opens to the right.
  const edge = isNarrow ? 26 : 14;
  return (
    <div
      className={styles.tooltip}
      role="tooltip"
      style={{
        ...toneStyle(color),
        left: `${clamp(across, edge, 100 - edge)}%`,
        top: `${clamp((layout.yOf(point.numericValue) / PLOT.viewHeight) * 100, 16, 76)}%`,
        translate: `-${shiftAt(across, isNarrow)}% calc(-100% - 7px)`,
      }}
    >
      <b>{texts.title}</b>
      <strong>{texts.valueText}</strong>
      <span className="cut">{texts.topClientText}</span>
      <span className="muted">{texts.dateText}</span>
    </div>
  );
}
