/*
 * Turns a stored chart definition into the complete form the builder edits, and derives the line
 * look from that form. Defaults are filled in once at opening, so the sections need not deal with
 * missing fields. Numbers of the line settings are kept as stored and limited only on the way to
 * the screen, which lets an unusual width survive an edit of something else. Old spellings of the
 * type, the width in columns and the flags are translated here too.
 */
import { clamp } from '@/core/functions/clamp';
import { type KpiGridSpan, normalizeGridSpan } from '@/kpi/dashboard/definitions/gridSpan';
import { isKpiFlagSet } from '@/kpi/dashboard/definitions/kpiFlags';
import { LEGACY_LINE_CHART_TYPES } from '@/kpi/dashboard/definitions/kpiLooks';
import type {
  KpiBarColorThreshold,
  SysKpiDefinition,
} from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { DEFAULT_CHART_COLOR } from '@/kpi/engine/chart/chartColors';

/** Working copy of a chart definition in the builder, with every default filled in; never stored as such. */
export interface KpiChartForm {
  /** Missing for a new chart. */
  id?: string;
  order: number;
  mobileOrder?: number;
  label: string;
  fieldKey: string;
  /**
   * Set to STRING whatever the definition held, so a stored NUMBER does not survive a save.
   */
  type: 'STRING';
  active: boolean;
  period: string;
  customStartDate: string;
  customEndDate: string;

  chartDisplayType: string;
  /**
   * Carried along from the definition; saving turns it off and empties the secondary type.
   */
  chartUseCombinedDisplay: boolean;
  chartSecondaryDisplayType: string;
  chartColorPreset: string;
  customChartColor: string;
  chartShowLegend: boolean;
  chartShowGrid: boolean;
  chartAnimated: boolean;
  chartItemsLimit: number;
  chartControlsMode: string;
  chartDetailMode: string;
  chartSize: string;
  /** As typed; limited only when shown, like the two widths below. */
  lineStrokeWidth: number;
  showLinePoints: boolean;
  pointStrokeWidth: number;
  showLineFill: boolean;
  lineFillSize: number;
  barColorMode: string;
  customBarColor: string;
  /**
   * May be in any order; the colour rules sort it. Pass a new list to `change` instead of altering
   * this one, which can be the definition's own.
   */
  customBarColors: KpiBarColorThreshold[];

  showInChartsView: boolean;
  showInDashboard: boolean;
  showInInicio: boolean;
  showInVendedorProfile: boolean;
  showInClientView: boolean;
  showInProviderView: boolean;
  showInVentasView: boolean;
  hideOnMobile: boolean;
  hideOnDesktop: boolean;
  targetRole: string;
  specificUserIds: string[];

  gridSpan: KpiGridSpan;
  cardBgColor: string;
  /**
   * Replaced on saving by the chart's active colour.
   */
  cardIconColor: string;
  iconKey: string;
  valueFontSize: string;
  showIcon: boolean;
}

/** What every section of the builder works on. */
export interface ChartSectionProps {
  form: KpiChartForm;
  /**
   * Takes only the fields that change; the builder lays them over the rest.
   */
  change(fields: Partial<KpiChartForm>): void;
}

/** Line settings within their limits. */
export interface ChartLineLook {
  /**
   * From 1 to 10.
   */
  width: number;
  /**
   * From 0.8 to 6.
   */
  pointBorder: number;
  /** Per cent. */
  fillSize: number;
  points: boolean;
  fill: boolean;
}

/**
 * Amounts, not percentages: 45000 reaches the band from 30000 and takes its colour.
 */
const DEFAULT_THRESHOLDS: readonly KpiBarColorThreshold[] = [
  { threshold: 0, color: '#ef4444' },
  { threshold: 30000, color: '#f59e0b' },
  { threshold: 60000, color: '#3b82f6' },
  { threshold: 100000, color: '#10b981' },
];

/** A text counts as the number in it, with or without "%". */
export function normalizeChartGridSpan(value: unknown): KpiGridSpan {
  if (typeof value !== 'string') return normalizeGridSpan(value);
  const text = value.trim().toLowerCase();
  // "50%" becomes 50, which stands for 2 columns. An empty text becomes 0 and "abc" becomes NaN,
  // and both end at 1 column.
  return text === 'full' ? 4 : normalizeGridSpan(Number(text.replace(/%$/, '')));
}

/** Without a definition the form of a new chart. */
export function normalizeChartDefinition(definition?: SysKpiDefinition | null): KpiChartForm {
  const chart: Partial<SysKpiDefinition> = definition ?? {};
  const type = chart.chartDisplayType || 'BAR';
  // A chart without a free colour starts from its icon colour, and this colour also serves as the
  // default for the bars.
  const color = chart.customChartColor || chart.cardIconColor || DEFAULT_CHART_COLOR;
  // The saved record is built from this form, so a definition field that is not listed here is
  // lost on saving. `||` replaces empty texts and 0, so a limit of 0 becomes 15; `??` keeps them,
  // so `active: false` stays false and an empty list of bands stays empty. Of the places, only the
  // charts view is on by default. The default bands are copied into a new list, so the constant's
  // own list is not handed out.
  return {
    id: chart.id,
    order: chart.order ?? 0,
    mobileOrder: chart.mobileOrder,
    label: chart.label || '',
    fieldKey: chart.fieldKey || '',
    type: 'STRING',
    active: chart.active ?? true,
    period: chart.period || 'MONTH',
    customStartDate: chart.customStartDate || '',
    customEndDate: chart.customEndDate || '',

    chartDisplayType: LEGACY_LINE_CHART_TYPES.includes(type) ? 'LINE' : type,
    chartUseCombinedDisplay: chart.chartUseCombinedDisplay ?? false,
    chartSecondaryDisplayType: chart.chartSecondaryDisplayType || 'LINE',
    chartColorPreset: chart.chartColorPreset || 'blue',
    customChartColor: color,
    chartShowLegend: chart.chartShowLegend ?? true,
    chartShowGrid: chart.chartShowGrid ?? true,
    chartAnimated: chart.chartAnimated ?? true,
    chartItemsLimit: chart.chartItemsLimit || 15,
    chartControlsMode: chart.chartControlsMode || 'AUTO',
    chartDetailMode: chart.chartDetailMode || 'AUTO',
    chartSize: chart.chartSize || 'normal',
    lineStrokeWidth: Number(chart.lineStrokeWidth ?? 3.4),
    showLinePoints: chart.showLinePoints !== false,
    pointStrokeWidth: Number(chart.pointStrokeWidth ?? 2),
    showLineFill: chart.showLineFill !== false,
    lineFillSize: Number(chart.lineFillSize ?? 100),
    barColorMode: chart.barColorMode || 'auto',
    customBarColor: chart.customBarColor || color,
    customBarColors: chart.customBarColors ?? [...DEFAULT_THRESHOLDS],

    showInChartsView: isKpiFlagSet(chart.showInChartsView ?? true),
    showInDashboard: isKpiFlagSet(chart.showInDashboard),
    showInInicio: isKpiFlagSet(chart.showInInicio),
    showInVendedorProfile: isKpiFlagSet(chart.showInVendedorProfile),
    showInClientView: isKpiFlagSet(chart.showInClientView),
    showInProviderView: isKpiFlagSet(chart.showInProviderView),
    showInVentasView: isKpiFlagSet(chart.showInVentasView),
    hideOnMobile: Boolean(chart.hideOnMobile),
    hideOnDesktop: Boolean(chart.hideOnDesktop),
    targetRole: chart.targetRole || 'ALL',
    specificUserIds: chart.specificUserIds ?? [],

    gridSpan: normalizeChartGridSpan(chart.gridSpan),
    cardBgColor: chart.cardBgColor || '#ffffff',
    cardIconColor: chart.cardIconColor || DEFAULT_CHART_COLOR,
    iconKey: chart.iconKey || 'trending',
    valueFontSize: chart.valueFontSize || 'normal',
    showIcon: chart.showIcon !== false,
  };
}

/**
 * `||` catches 0 and NaN before the limits apply: a width of 0 becomes 3.4 and not 1, while 0.5
 * becomes 1 and 20 becomes 10.
 */
export const lineLookOf = (form: KpiChartForm): ChartLineLook => ({
  width: clamp(form.lineStrokeWidth || 3.4, 1, 10),
  pointBorder: clamp(form.pointStrokeWidth || 2, 0.8, 6),
  fillSize: clamp(form.lineFillSize || 100, 10, 100),
  points: form.showLinePoints,
  fill: form.showLineFill,
});
