import { type CSSProperties, createContext, use } from 'react';
import type { ChartColorThreshold, ChartFigures } from '@/kpi/engine/chart/chartFigures';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';
import type { ChartSettings } from '@/kpi/engine/chart/chartSettings';
import type { ChartControlState } from '@/kpi/engine/chart/useChartControls';
import type { ChartSelection } from '@/kpi/engine/chart/useChartSelection';

export interface KpiChartProps {
  /** Hand in the same list as long as nothing changed: a new one redraws the chart. */
  dataPoints: readonly ChartPoint[];
  baseColor?: string;
  /** Of the chart's outer box; its `zoom` is combined with the size. */
  contentStyle?: CSSProperties;
  isMoney?: boolean;
  /** "mini", "compact", "normal", "large" or "xlarge". */
  chartSize?: string;
  viewContext?: 'CLIENT';
  /** Metric key of the series; decides nouns, colours and the detail panel. */
  kpiField?: string;
  /** An id of `KPI_CHART_TYPES` or an older word. */
  initialChartType?: string;
  /** "auto", "single", "gradient" or "custom". */
  barColorMode?: string;
  customBarColor?: string;
  customBarColors?: readonly ChartColorThreshold[];
  /** Starts the chart with its largest N points. */
  initialLimitN?: number;
  /** The card's period keyword. A series that goes beyond the period opens with it. */
  cardPeriod?: string;
  /** First and last day of that period, joined by "/". */
  cardDates?: string;
  /** True when missing. */
  showControls?: boolean;
  /** True when missing. */
  showDetailPanel?: boolean;
  lineStrokeWidth?: number;
  showLinePoints?: boolean;
  pointStrokeWidth?: number;
  showLineFill?: boolean;
  /** Per cent. */
  lineFillSize?: number;
}

export type ChartDomain =
  'general' | 'segmentos' | 'pdv' | 'productos' | 'vendedores' | 'clientes' | 'entregas' | 'ventas';

/** How many rows a panel lists. */
export type PanelLimit = 20 | 40 | 80 | 'all';

/** The state of one chart, its derived values and what its controls call. */
export interface ChartModel extends ChartSettings, ChartControlState, ChartSelection {
  props: KpiChartProps;
  /** Unique on the screen; prefix of the ids of gradients, clips and filters. */
  chartInstanceId: string;
  isNarrow: boolean;
  /** Pixels; 0 before the first measure. */
  measuredWidth: number;
  dailyBreakdownAvailable: boolean;
  displayedPoints: readonly ChartPoint[];
  figures: ChartFigures;
  /** The displayed points add up to the chosen period. */
  isPeriodTotal: boolean;
}

export const ChartModelContext = createContext<ChartModel | null>(null);

/** Only inside a `KpiChart`; the drawings read it and take no props. */
export function useChartModel(): ChartModel {
  const model = use(ChartModelContext);
  if (!model) throw new Error('A drawing stands outside its KpiChart.');
  return model;
}
