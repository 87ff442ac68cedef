import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { formatScoreNumber } from '@/kpi/engine/chart/chartValueTexts';
import { DonutLegendRow } from '@/kpi/engine/chart/plots/DonutLegendRow';
import { donutSlices, RING_RADIUS } from '@/kpi/engine/chart/plots/donutSlices';
import { pointMark } from '@/kpi/engine/chart/plots/pointMark';
import styles from './DonutChart.module.css';

const RING = { cx: 60, cy: 60, r: RING_RADIUS };

/** From this share on a slice gets a light edge, which tells it from a neighbour of its own colour. */
const EDGED_FROM = 0.02;

/** Draws the chart model around it. */
export function DonutChart() {
  const chart = useChartModel();
  const { figures, isScoreChart, isProductDomain, selectPoint } = chart;
  const slices = donutSlices(chart.displayedPoints, figures, chart.props.barColorMode);
  return (
    <div className={styles.donut} data-compact={chart.compactMode}>
      <svg viewBox="0 0 120 120" aria-label="Gráfico">
        <g className={styles.ring} transform="rotate(-90 60 60)">
          <circle className={styles.track} {...RING} />
          {/* Round ends would make a dot of an arc without length. */}
          {slices
            .filter(({ pct }) => pct > 0)
            .map(({ point, pct, color, dashArray, dashOffset }) => (
              <g key={dashOffset} strokeDasharray={dashArray} strokeDashoffset={dashOffset}>
                {pct >= EDGED_FROM ? <circle className={styles.edge} {...RING} /> : null}
                <circle stroke={color} {...RING} {...pointMark(point, selectPoint)} />
              </g>
            ))}
        </g>
        <circle className={styles.middle} {...RING} r={28} />
        <text className={styles.caption} x={60} y={56}>
          {isScoreChart ? 'Prom.' : 'Total'}
        </text>
        <text className={styles.total} x={60} y={71}>
          {isScoreChart
            ? formatScoreNumber(figures.chartAverage)
            : figures.formatChartValue(figures.chartTotal, true)}
        </text>
      </svg>
      <ol className={styles.legend} data-dense={isProductDomain}>
        {slices.slice(0, isProductDomain ? 12 : 5).map((slice, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: labels repeat, and a row is its place
          <DonutLegendRow key={index} slice={slice} index={index} />
        ))}
      </ol>
    </div>
  );
}
