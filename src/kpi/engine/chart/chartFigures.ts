import { formatCOP } from '@/core/formatting/money';
import { formatCompactNumber, formatDecimal } from '@/core/formatting/numberFormats';
import { DEFAULT_CHART_COLOR } from '@/kpi/engine/chart/chartColors';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';
import {
  formatAxisAmount,
  formatScore,
  formatScoreNumber,
  formatScoreOf100,
} from '@/kpi/engine/chart/chartValueTexts';
import { PLAIN_FIGURE_KEYS, RUNNING_TOTAL_KEYS } from '@/kpi/engine/chart/seriesTraits';
import { type ColorRules, gradientEnds, valueColorer } from '@/kpi/engine/chart/valueColors';

export type { ChartColorThreshold } from '@/kpi/engine/chart/valueColors';

export interface ColorScale {
  low: string;
  mid: string;
  high: string;
  current: string;
}

/** Totals, colours and value texts of the displayed points. */
export interface ChartFigures {
  chartTotal: number;
  chartAverage: number;
  isMoneyChart: boolean;
  /** The average on a score chart, else the total. */
  footerValue: number;
  /** 1 when no value is above 0. */
  maxValue: number;
  /** The value at the end of the axis. */
  axisMax: number;
  barColorFor(value: number): string;
  colorScale: ColorScale;
  /** Of the spline, and of the dashed line at the last value. */
  strokeColor: string;
  axisValueLabel(value: number): string;
  formatChartValue(value: number, compact?: boolean): string;
}

export interface ChartFigureInputs extends Omit<ColorRules, 'baseColor'> {
  baseColor?: string;
  isMoney: boolean;
  isScoreChart: boolean;
}

/** Between the lines of the grid; the lowest stands at 0. */
export const GRID_STEPS = 4;

/** Per cent; 0 of a total that is 0. */
export const shareOf = (value: number, total: number): number =>
  total ? (value * 100) / total : 0;

export function computeChartFigures(
  points: readonly ChartPoint[],
  inputs: ChartFigureInputs,
): ChartFigures {
  const { isScoreChart, barColorMode: mode } = inputs;
  const values = points.map(({ numericValue }) => numericValue);
  const smallest = values.reduce((a, b) => Math.min(a, b), values[0] ?? 0);
  const largest = values.reduce((a, b) => Math.max(a, b), values[0] ?? 0);
  const chartTotal = RUNNING_TOTAL_KEYS.has(inputs.kpiField)
    ? largest
    : values.reduce((sum, value) => sum + value, 0);
  const chartAverage = chartTotal / (values.length || 1);
  const maxValue = largest > 0 ? largest : 1;
  const isMoneyChart =
    !isScoreChart &&
    !PLAIN_FIGURE_KEYS.has(inputs.kpiField) &&
    (inputs.isMoney || chartAverage > 1000 || (inputs.kpiField ?? '').includes('ventas'));

  const baseColor = inputs.baseColor || DEFAULT_CHART_COLOR;
  const barColorFor = valueColorer({ ...inputs, baseColor }, maxValue);
  const singleColor = mode === 'single' ? inputs.customBarColor : undefined;

  function scaleOfMode(): ColorScale {
    if (mode === 'gradient')
      return { ...gradientEnds(baseColor), mid: baseColor, current: baseColor };
    const colorOf = mode === 'single' ? () => singleColor || baseColor : barColorFor;
    return {
      low: colorOf(smallest),
      mid: colorOf(chartAverage),
      high: colorOf(largest),
      current: colorOf(values.at(-1) || chartAverage),
    };
  }
  const colorScale = scaleOfMode();

  function axisEnd() {
    if (isScoreChart) return 100;
    const end = 1.1 * maxValue;
    // Half a client stands beside no line of the grid.
    return isMoneyChart ? end : GRID_STEPS * Math.ceil(end / GRID_STEPS);
  }

  function axisValueLabel(value: number) {
    if (isScoreChart) return formatScoreNumber(value);
    return isMoneyChart ? formatAxisAmount(value) : formatCompactNumber(value);
  }

  function formatChartValue(value: number, compact = false) {
    if (isScoreChart) return compact ? formatScore(value) : formatScoreOf100(value);
    if (!isMoneyChart) return formatDecimal(value);
    if (!compact) return formatCOP(value);
    return `${value < 0 ? '-' : ''}${formatCompactNumber(Math.abs(Math.round(value)))}`;
  }

  return {
    chartTotal,
    chartAverage,
    isMoneyChart,
    footerValue: isScoreChart ? chartAverage : chartTotal,
    maxValue,
    axisMax: axisEnd(),
    barColorFor,
    colorScale,
    strokeColor: singleColor || inputs.baseColor || colorScale.current,
    axisValueLabel,
    formatChartValue,
  };
}
