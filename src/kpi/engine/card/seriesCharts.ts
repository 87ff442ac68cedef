import { getPeriodRange } from '@/core/calendar/periods';
import { guessChartCategory, hasItemsLimit } from '@/kpi/dashboard/definitions/chartCategory';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { CardView } from '@/kpi/engine/card/cardView';
import { isSeries } from '@/kpi/engine/card/seriesValue';
import type { KpiChartProps } from '@/kpi/engine/chart/chartModel';

const VISUALS_BY_CHART = {
  HORIZONTAL_BAR: ['BULLET', 'TARGET_POINTER', 'STACK_METER', 'THERMOMETER', 'STEP_PROGRESS'],
  DONUT: ['DONUT', 'PIE', 'LIQUID', 'SEGMENT_RING', 'DUAL_ARC'],
  BAR: ['GAUGE', 'SEMICIRCLE', 'SOLID_BAR', 'PULSE_COLUMNS'],
  AREA: ['RADAR_HEX'],
};

const PLAIN_CHART_TYPES = ['BAR', 'HORIZONTAL_BAR', 'LINE', 'AREA'];
const RANKING_KEYS = ['ven_ventas_por_vendedor_hoy', 'ven_ranking_diario'];

export const visualTypeOf = (kpi: SysKpiDefinition): string =>
  String(kpi.chartType || 'NUMBER').toUpperCase();

/** The chart that a visual stands for when its value is a series. */
function visualToChartType(visualType: string): string | undefined {
  return Object.entries(VISUALS_BY_CHART).find(([, visuals]) => visuals.includes(visualType))?.[0];
}

const isRanking = (kpi: SysKpiDefinition) =>
  RANKING_KEYS.includes(kpi.fieldKey) && visualTypeOf(kpi) !== 'NONE';

/** Meant to be a chart, whatever its value and its visual. */
function isChartCard({ kpi, isChartsAnalysisView }: CardView): boolean {
  return kpi.isChart === true || /^chart_/.test(kpi.fieldKey) || isChartsAnalysisView;
}

/** Otherwise a series is a short list. */
export function drawsSeriesAsChart(view: CardView): boolean {
  const { kpi } = view;
  return isChartCard(view) || isRanking(kpi) || visualToChartType(visualTypeOf(kpi)) !== undefined;
}

/** Such content takes no part in the cards' entrance motion. */
export function isChartLike(view: CardView): boolean {
  const { kpi, val } = view;
  if (isChartCard(view) || RANKING_KEYS.includes(kpi.fieldKey)) return true;
  return (
    isSeries(val) && (drawsSeriesAsChart(view) || PLAIN_CHART_TYPES.includes(visualTypeOf(kpi)))
  );
}

/** What the chart takes from the card, besides the points. */
export function chartPropsOf(view: CardView): Omit<KpiChartProps, 'dataPoints'> {
  const { kpi } = view;
  const shows = (mode: string | undefined) =>
    mode === 'SHOW' || (mode !== 'HIDE' && (view.isChartsAnalysisView || isRanking(kpi)));
  // Under another period they are left from an earlier range.
  const { customStartDate, customEndDate }: Partial<typeof kpi> =
    kpi.period === 'CUSTOM' ? kpi : {};
  const { start, end } = getPeriodRange(kpi.period, view.today, customStartDate, customEndDate);
  const isAboutClient = view.isClientContext || kpi.fieldKey === 'cli_historico_compras';
  return {
    baseColor: view.accentColor,
    contentStyle: { ...view.contentStyle, marginTop: 'var(--space-5)' },
    isMoney: view.isMoney,
    chartSize: kpi.chartSize,
    kpiField: kpi.fieldKey,
    viewContext: isAboutClient ? 'CLIENT' : undefined,
    initialChartType: kpi.chartDisplayType || visualToChartType(visualTypeOf(kpi)),
    barColorMode: kpi.barColorMode || 'auto',
    customBarColor: kpi.customBarColor,
    customBarColors: kpi.customBarColors,
    // The builder stores one for every chart; a chart over time would show its days in the order of their size.
    initialLimitN: hasItemsLimit(guessChartCategory(kpi.fieldKey))
      ? kpi.chartItemsLimit
      : undefined,
    cardPeriod: kpi.period || 'MONTH',
    cardDates: `${start}/${end}`,
    showControls: shows(kpi.chartControlsMode),
    showDetailPanel: shows(kpi.chartDetailMode),
    lineStrokeWidth: kpi.lineStrokeWidth,
    showLinePoints: kpi.showLinePoints,
    pointStrokeWidth: kpi.pointStrokeWidth,
    showLineFill: kpi.showLineFill,
    lineFillSize: kpi.lineFillSize,
  };
}
