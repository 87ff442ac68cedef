/*
 * Draws the SVG frame of a plot around the marks passed as children. SVG paints in document order,
 * so the marks cover the grid, and the labels under the points come last.
 */
import type { ReactNode } from 'react';
import { PLOT, type PlotLayout } from '@/kpi/engine/chart/plots/plotLayout';
import styles from './plots.module.css';

/** The grid and the labels that columns and lines share. */
export function PlotCanvas({ layout, children }: { layout: PlotLayout; children: ReactNode }) {
  // The margin widens the view box to the left of 0, so larger value labels get room while the x
  // of every mark stays as it is.
  const { margin, gridLines, pointLabels, valueFontSize, pointFontSize } = layout;
  // The grid line of step 0 has exactly the y of PLOT.baseline, so strict equality finds it.
  return (
    <svg
      className={styles.canvas}
      viewBox={`${-margin} 0 ${PLOT.viewWidth + margin} ${PLOT.viewHeight}`}
      aria-label="Gráfico"
    >
      {gridLines.map(({ y, label }) => (
        <g key={y}>
          <line
            className={y === PLOT.baseline ? styles.baseline : styles.gridLine}
            x1={PLOT.left}
            x2={PLOT.right}
            y1={y}
            y2={y}
          />
          <text
            x={PLOT.valueLabelX}
            y={y + 0.3 * valueFontSize}
            fontSize={valueFontSize}
            textAnchor="end"
          >
            {label}
          </text>
        </g>
      ))}
      {children}
      {pointLabels.map(({ x, label }) => (
        <text key={x} x={x} y={PLOT.pointLabelY} fontSize={pointFontSize} textAnchor="middle">
          {label}
        </text>
      ))}
    </svg>
  );
}
