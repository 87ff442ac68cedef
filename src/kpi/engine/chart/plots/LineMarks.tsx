/*
 * Draws the contents of a line or area plot: gradients, reference line, fill, optional area bars,
 * the line itself and its points. Each displayed point is turned once into a mark with its x and
 * y, and all the shapes use that list, so they stay aligned. SVG paints in document order, so the
 * transparent slots come last and catch the pointer above everything else.
 */
import { clamp } from '@/core/functions/clamp';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { polylinePath } from '@/kpi/engine/chart/chartPaths';
import type { GradientStop, LineStyle } from '@/kpi/engine/chart/plots/lineStyle';
import { PLOT, type PlotLayout } from '@/kpi/engine/chart/plots/plotLayout';
import { pointMark } from '@/kpi/engine/chart/plots/pointMark';
import styles from './plots.module.css';

/**
 * Null stops draw nothing, and the caller then uses a plain colour instead of the gradient. Offset
 * and opacity together form the key, so no two stops of a gradient may share both.
 */
const drawStops = (stops: readonly GradientStop[] | null) =>
  stops?.map(({ offset, color, opacity }) => (
    <stop
      key={`${offset} ${opacity}`}
      offset={`${offset}%`}
      stopColor={color}
      stopOpacity={opacity}
    />
  ));

interface LineMarksProps {
  layout: PlotLayout;
  style: LineStyle;
  /**
   * Gets the point's place in displayedPoints when the pointer enters its slot.
   */
  onHover(index: number): void;
}

/** The band, the line and its points. */
export function LineMarks({ layout, style, onHover }: LineMarksProps) {
  const { displayedPoints, selectPoint, chartType, chartInstanceId, ...options } = useChartModel();
  const { showFill, showPoints, fillSizePct } = options;
  const { slotWidth, xOf, yOf } = layout;
  // The x of a mark also serves as its React key and as the test for the last point, so each mark
  // needs an x of its own.
  const marks = displayedPoints.map((point, index) => ({
    point,
    x: xOf(index),
    y: yOf(point.numericValue),
  }));
  const last = marks.at(-1);
  // The gradient and the reference line need a last mark, so an empty chart ends here, after the
  // hook has run.
  if (!last) return null;

  // The ids carry the instance id because url(#...) looks through the whole page; with equal ids
  // one chart could take another's gradient or clip.
  const strokeId = `${chartInstanceId}-line-stroke-gradient`;
  const fillId = `${chartInstanceId}-fade-gradient`;
  const clipId = `${chartInstanceId}-line-fill-clip`;
  // The filled shape reaches from the line to the baseline, and the clip leaves its lowest part.
  // At a fillSizePct of 40, only the bottom 40% of the plot height can show fill.
  const fillHeight = (PLOT.height * fillSizePct) / 100;
  // Area bars take 24% of the slot within limits: a slot of 50 gives 12, one of 10 is raised to 4
  // and one of 100 is cut to 14.
  const areaWidth = clamp(0.24 * slotWidth, 4, 14);
  // The last point stands out: the dashed reference line runs at its height, its area bar has
  // twice the opacity of the others, and it has its own marker style.
  return (
    <>
      <defs>
        {/* In the plot's units: a level line has no box for a gradient to span. */}
        <linearGradient id={strokeId} gradientUnits="userSpaceOnUse" x1={xOf(0)} x2={last.x}>
          {drawStops(style.strokeStops)}
        </linearGradient>
        <linearGradient id={fillId} x2={0} y2={1}>
          {drawStops(style.fillStops)}
        </linearGradient>
        <clipPath id={clipId}>
          <rect
            x={PLOT.left}
            y={PLOT.baseline - fillHeight}
            width={PLOT.width}
            height={fillHeight}
          />
        </clipPath>
      </defs>
      <line
        x1={PLOT.left}
        x2={PLOT.right}
        y1={last.y}
        y2={last.y}
        strokeDasharray="4 6"
        {...style.reference}
      />
      {showFill ? (
        <path
          d={polylinePath(marks, PLOT.baseline)}
          clipPath={`url(#${clipId})`}
          {...(style.fillStops ? { fill: `url(#${fillId})` } : style.plainFill)}
        />
      ) : null}
      {chartType === 'area'
        ? marks.map(({ x, y }) => (
            <rect
              key={x}
              x={x - areaWidth / 2}
              y={y}
              width={areaWidth}
              height={Math.max(2, PLOT.baseline - y)}
              rx={1}
              fill={style.color}
              fillOpacity={x === last.x ? 0.14 : 0.07}
            />
          ))
        : null}
      <path
        d={polylinePath(marks)}
        fill="none"
        stroke={style.strokeStops ? `url(#${strokeId})` : style.color}
        strokeWidth={style.width}
        strokeLinecap="square"
      />
      {marks.map(({ point, x, y }, index) => (
        <g
          key={x}
          className={styles.mark}
          onPointerEnter={() => onHover(index)}
          {...pointMark(point, selectPoint)}
        >
          <rect
            x={x - slotWidth / 2}
            y={PLOT.top}
            width={slotWidth}
            height={PLOT.height}
            fill="transparent"
          />
          {showPoints ? (
            <circle
              cx={x}
              cy={y}
              fill="#ffffff"
              stroke={style.color}
              {...(x === last.x ? style.lastMarker : style.marker)}
            />
          ) : null}
        </g>
      ))}
    </>
  );
}
