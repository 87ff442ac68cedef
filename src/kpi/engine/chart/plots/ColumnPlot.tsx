/*
 * Draws one column per displayed point on the shared plot canvas. usePlotLayout supplies the slot
 * width and the two scales, and the same layout goes to PlotCanvas, so the columns and the canvas
 * agree on positions.
 */
import { clamp } from '@/core/functions/clamp';
import { columnAxisLabel } from '@/kpi/engine/chart/chartLabels';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { roundedTopBarPath } from '@/kpi/engine/chart/chartPaths';
import { PlotCanvas } from '@/kpi/engine/chart/plots/PlotCanvas';
import { PLOT } from '@/kpi/engine/chart/plots/plotLayout';
import { pointMark } from '@/kpi/engine/chart/plots/pointMark';
import { usePlotLayout } from '@/kpi/engine/chart/plots/usePlotLayout';
import styles from './plots.module.css';

/** Units; the smallest sale is still seen. */
const LEAST_HEIGHT = 6;

/** Vertical columns. Draws the chart model around it. */
export function ColumnPlot() {
  const { displayedPoints, figures, selectPoint, props } = useChartModel();
  const layout = usePlotLayout(columnAxisLabel);
  const { slotWidth, xOf, yOf } = layout;
  const isOfClient = props.viewContext === 'CLIENT' || props.kpiField === 'cli_historico_compras';
  // A column takes 40% of its slot within limits: a slot of 50 gives 20, a slot of 5 is raised to
  // 4, and a slot of 200 is cut to 60, or to 40 for a client.
  const width = clamp(0.4 * slotWidth, 4, isOfClient ? 40 : 60);
  return (
    <PlotCanvas layout={layout}>
      {displayedPoints.map((point, index) => {
        const [x, value] = [xOf(index), point.numericValue];
        // SVG y grows downwards, so the height is the distance from the value up to the baseline.
        // A value of 0 or less draws no column, but its transparent slot still takes the pointer.
        const height = Math.max(LEAST_HEIGHT, PLOT.baseline - yOf(value));
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: labels repeat, and a column is its place
          <g key={index} className={styles.mark} {...pointMark(point, selectPoint)}>
            <rect
              x={x - slotWidth / 2}
              y={PLOT.top}
              width={slotWidth}
              height={PLOT.height}
              fill="transparent"
            />
            {value > 0 ? (
              <path
                className={styles.bar}
                d={roundedTopBarPath(x - width / 2, PLOT.baseline - height, width, height, 24)}
                fill={figures.barColorFor(value)}
              />
            ) : null}
          </g>
        );
      })}
    </PlotCanvas>
  );
}
