/*
 * Draws one row of the horizontal bar chart: label, bar and value around a common middle line. Its
 * place follows from the index and the shared layout alone, so rows need nothing from each other.
 */
import type { ChartFigures } from '@/kpi/engine/chart/chartFigures';
import { cutLabel } from '@/kpi/engine/chart/chartLabels';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';
import type { HorizontalLayout } from '@/kpi/engine/chart/plots/horizontalLayout';
import { pointMark } from '@/kpi/engine/chart/plots/pointMark';
import styles from './plots.module.css';

interface HorizontalBarRowProps {
  point: ChartPoint;
  index: number;
  /**
   * Shown in full as the row's tooltip, even when the visible label is cut.
   */
  text: string;
  /** The label column holds twelve characters. */
  isCut: boolean;
  layout: HorizontalLayout;
  figures: ChartFigures;
  /**
   * When undefined, the bar gets no filter attribute.
   */
  shadow: string | undefined;
  onSelect(point: ChartPoint): void;
}

export function HorizontalBarRow(props: HorizontalBarRowProps) {
  const { point, index, text, isCut, layout, figures, shadow, onSelect } = props;
  const { barStart, slot, thickness } = layout;
  // Rows start 10 units down, level with the axis lines. With a slot of 30, the first middles are
  // at 25 and 55.
  const middle = 10 + (index + 0.5) * slot;
  // A value of 50 on an axis to 200 with a longestBar of 400 gives 100. A negative value gives a
  // negative length, which SVG does not accept as a width, so the drawing below uses 0 and the
  // value text stays beside the start.
  const length = (point.numericValue / figures.axisMax) * layout.longestBar;
  return (
    <g className={styles.mark} {...pointMark(point, onSelect)}>
      <title>{text}</title>
      <rect y={middle - slot / 2} width={layout.width} height={slot} fill="transparent" />
      <text
        className={styles.rowLabel}
        x={barStart - layout.labelGap}
        y={middle + layout.labelDrop}
        fontSize={layout.labelSize}
        textAnchor="end"
      >
        {isCut ? cutLabel(text, 12) : text}
      </text>
      <rect
        className={styles.bar}
        x={barStart}
        y={middle - thickness / 2}
        width={Math.max(0, length)}
        height={thickness}
        rx={2}
        fill={figures.barColorFor(point.numericValue)}
        filter={shadow}
      />
      <text
        className={styles.rowValue}
        x={barStart + Math.max(0, length) + 8}
        y={middle + 4}
        fontSize={layout.valueSize}
      >
        {figures.formatChartValue(point.numericValue, true)}
      </text>
    </g>
  );
}
