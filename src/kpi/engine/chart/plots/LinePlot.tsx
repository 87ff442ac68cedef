/*
 * Draws the points of the chart model as a line, an area or a spline and opens a tooltip at the
 * hovered one. A single layout goes to the canvas, the marks and the tooltip, so that the three
 * agree on where a point lies. The marks report an index, which is kept as hover state; when the
 * pointer leaves the wrapper, the state is cleared.
 */
import { useState } from 'react';
import { shortAxisLabel } from '@/kpi/engine/chart/chartLabels';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { LineMarks } from '@/kpi/engine/chart/plots/LineMarks';
import { LinePointTooltip } from '@/kpi/engine/chart/plots/LinePointTooltip';
import { lineStyle } from '@/kpi/engine/chart/plots/lineStyle';
import { PlotCanvas } from '@/kpi/engine/chart/plots/PlotCanvas';
import type { PlotLayout } from '@/kpi/engine/chart/plots/plotLayout';
import { usePlotLayout } from '@/kpi/engine/chart/plots/usePlotLayout';
import styles from './plots.module.css';

/** Line, area and spline. Draws the chart model around it. */
export function LinePlot() {
  const { figures, chartType, props, lineWidth, pointStroke, fillSizePct } = useChartModel();
  const layout = usePlotLayout(shortAxisLabel);
  // Other points have another layout, which ends the hover.
  const [hover, setHover] = useState<{ index: number; layout: PlotLayout } | null>(null);
  // 'spline' alone is told apart here; the other types that reach this component share one style.
  // Its colour is passed to the tooltip too.
  const style = lineStyle(figures, {
    isSpline: chartType === 'spline',
    isGradient: props.barColorMode === 'gradient',
    lineWidth,
    pointStroke,
    fillSizePct,
  });
  return (
    <div className={styles.linePlot} onPointerLeave={() => setHover(null)}>
      <PlotCanvas layout={layout}>
        <LineMarks layout={layout} style={style} onHover={(index) => setHover({ index, layout })} />
      </PlotCanvas>
      {hover?.layout === layout ? (
        <LinePointTooltip index={hover.index} layout={layout} color={style.color} />
      ) : null}
    </div>
  );
}
