/*
 * Draws the displayed points as horizontal bars in one SVG, with three upright axis lines behind
 * them. The row texts are made first because the layout is worked out from them, and the same
 * texts and layout then go to each HorizontalBarRow. Rows and axis share one scale: axisMax
 * corresponds to longestBar.
 */
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { HorizontalBarRow } from '@/kpi/engine/chart/plots/HorizontalBarRow';
import {
  AXIS_FONT_SIZE,
  layoutHorizontalBars,
  productRowText,
} from '@/kpi/engine/chart/plots/horizontalLayout';
import styles from './plots.module.css';

/** Every shadow is a picture of its own for the browser; beyond these rows scrolling would stall. */
const MOST_SHADOWS = 150;

/** Draws the chart model around it. */
export function HorizontalBarChart() {
  const chart = useChartModel();
  const { displayedPoints, figures, selectPoint } = chart;
  const { isProductDomain, measuredWidth, zoom } = chart;
  const texts = displayedPoints.map((point) =>
    isProductDomain ? productRowText(point) : point.label,
  );
  const layout = layoutHorizontalBars(texts, { isProductDomain, measuredWidth, zoom });
  // The view starts at `left`, and `width` is its right edge, so the viewBox is width - left units
  // wide.
  const { left, width, height, barStart, longestBar } = layout;
  // SVG ids hold for the whole page, so the instance id keeps two charts from using each other's
  // shadow.
  const shadowId = `${chart.chartInstanceId}-h-shadow`;
  // The lines stand at none, half and all of longestBar. With an axisMax of 200 the middle one is
  // labelled for 100, where the bar of that value ends. At 150 rows the bars still have shadows;
  // at 151 none has.
  return (
    <div className={`fades-sideways ${styles.horizontal}`}>
      <svg
        className={styles.canvas}
        viewBox={`${left} 0 ${width - left} ${height}`}
        style={{ minWidth: layout.leastPixels }}
        aria-label="Gráfico"
      >
        <filter id={shadowId} x="-20%" y="-20%" width="140%" height="140%">
          <feDropShadow
            dx={2}
            dy={0}
            stdDeviation={3}
            floodColor={chart.baseColor}
            floodOpacity={0.15}
          />
        </filter>
        {[0, 0.5, 1].map((part) => (
          <g key={part} transform={`translate(${barStart + longestBar * part})`}>
            <line className={styles.upright} y1={10} y2={height - 30} />
            <text y={height - 10} fontSize={AXIS_FONT_SIZE} textAnchor="middle">
              {figures.axisValueLabel(figures.axisMax * part)}
            </text>
          </g>
        ))}
        {displayedPoints.map((point, index) => (
          <HorizontalBarRow
            // biome-ignore lint/suspicious/noArrayIndexKey: labels repeat, and a row is its place
            key={index}
            point={point}
            index={index}
            text={texts[index] ?? ''}
            isCut={!isProductDomain}
            layout={layout}
            figures={figures}
            shadow={texts.length <= MOST_SHADOWS ? `url(#${shadowId})` : undefined}
            onSelect={selectPoint}
          />
        ))}
      </svg>
    </div>
  );
}
