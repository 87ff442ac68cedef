/*
 * Defines the form that the card builder edits and how a stored definition becomes one.
 * loadKpiCardForm fills each gap with a default and brings older spellings into today's shape, so
 * the sections can read fields without checking for missing values. The small predicates let
 * sections agree on which cards have a goal or a date range.
 */
import { readTypedNumber } from '@/core/formatting/typedNumbers';
import { clamp } from '@/core/functions/clamp';
import { guessMetricDomain } from '@/kpi/dashboard/card-builder/guessMetricDomain';
import { normalizeColorRanges } from '@/kpi/dashboard/card-builder/normalizeColorRanges';
import { type KpiColorMode, normalizeColorMode } from '@/kpi/dashboard/definitions/colorRanges';
import { normalizeGridSpan } from '@/kpi/dashboard/definitions/gridSpan';
import { isKpiFlagSet } from '@/kpi/dashboard/definitions/kpiFlags';
import { KPI_VISUAL_TYPES, normalizeVisualType } from '@/kpi/dashboard/definitions/kpiLooks';
import type { KpiMetricDomainId } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import { readSubMetrics } from '@/kpi/dashboard/definitions/subMetrics';
import type {
  KpiColorRange,
  KpiSubMetric,
  KpiValueType,
  SysKpiDefinition,
} from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { KpiDashboardView } from '@/kpi/dashboard/grid/dashboardViews';
import { DEFAULT_CARD_COLOR } from '@/kpi/engine/commercialCycle';

/** Working copy of a card definition in the builder, with every default filled in; never stored as such. */
export interface KpiCardForm {
  /** Missing for a new card. */
  id?: string;
  order: number;
  label: string;
  /**
   * Emptied when another domain tab is chosen, until a metric of that domain is picked.
   */
  fieldKey: string;
  context: string;
  /**
   * Comes with the chosen metric and decides the sign beside the goal.
   */
  type: KpiValueType;
  active: boolean;
  /**
   * Makes the card a cycle card whatever its fieldKey is.
   */
  isCommercialCycle: boolean;
  colorLogic: string;
  metricDomain: KpiMetricDomainId;
  description: string;
  subMetrics: KpiSubMetric[];
  /** With dots between thousands, like the challenge's. */
  targetText: string;
  /**
   * An empty string means no goal and is refused when a challenge is saved, while '0' is a goal
   * and is accepted.
   */
  challengeTargetText: string;

  period: string;
  /**
   * YYYY-MM-DD or empty, like the end date. Both matter only when hasCustomRange holds for the
   * card.
   */
  customStartDate: string;
  customEndDate: string;
  showSalesDays: boolean;
  /**
   * The type admits nothing but 0, and loading writes 0 whatever the definition holds.
   */
  workingDays: 0;
  includeSaturdays: boolean;
  excludedDates: string[];

  isChallenge: boolean;
  challengeSuccessIcon: string;
  /**
   * The challenge has a metric, label and type of its own; on loading, each falls back to the
   * card's when missing.
   */
  challengeFieldKey: string;
  challengeFieldLabel: string;
  challengeType: KpiValueType;
  challengeStartDate: string;
  challengeDeadline: string;
  challengeIncludeSaturdays: boolean;
  /**
   * After loading this can be the very same array as excludedDates, because the challenge falls
   * back to the card's days. Replace the array on a change, as ExcludedDates does; pushing into it
   * would alter both lists and the definition they came from.
   */
  challengeExcludedDates: string[];
  /**
   * Worked out from the challenge's dates on saving: 2025-09-01 to 2025-09-06 without Saturdays
   * gives 5.
   */
  challengeTotalDays: number;
  challengeTitle: string;
  challengeDisplayMode: string;
  challengeColorMode: 'card';
  /**
   * Kept between 4 and 16 on loading: a stored 30 becomes 16, a 2 becomes 4, and a missing or zero
   * height becomes 8.
   */
  challengeBarHeight: number;
  challengeTextAlign: string;
  challengeShowStatus: boolean;
  challengeShowValues: boolean;
  challengeShowPercentage: boolean;
  challengeShowGap: boolean;
  challengeShowDailyTarget: boolean;

  targetRole: string;
  specificUserIds: string[];
  /**
   * For this and the profile, client, provider and sales views, a missing flag is taken from the
   * view the builder was opened on, so a new card shows up where it was created.
   */
  showInDashboard: boolean;
  showInInicio: boolean;
  showInVendedorProfile: boolean;
  showInClientView: boolean;
  showInProviderView: boolean;
  showInVentasView: boolean;
  showInReportes: boolean;
  hideOnMobile: boolean;

  iconKey: string;
  chartType: string;
  textAlign: string;
  valueFontSize: string;
  chartSize: string;
  showIcon: boolean;
  commentTextColor: string;
  commentFontSize: string;
  targetTextColor: string;
  gridSpan: number;
  internalGridCols: number;
  cardBgColor: string;
  cardTextColor: string;
  cardIconColor: string;
  dynamicColorMode: KpiColorMode;
  /**
   * Loaded through normalizeColorRanges together with the mode, since the ranges are read in terms
   * of it.
   */
  dynamicColorRanges: KpiColorRange[];
}

/** What every section of the builder works on. */
export interface CardSectionProps {
  form: KpiCardForm;
  /**
   * Takes just the fields that change; sections count on the others staying as they are.
   */
  change(fields: Partial<KpiCardForm>): void;
}

/**
 * Such a card has no goal field in the builder and keeps its start and end dates under any period.
 */
export const isCycleCard = (card: Pick<KpiCardForm, 'fieldKey' | 'isCommercialCycle'>): boolean =>
  card.fieldKey === 'sys_ciclo_comercial' || card.isCommercialCycle;

/** Its goal is the sum of the sellers' quotas. */
export const isTotalSalesCard = (card: Pick<KpiCardForm, 'fieldKey'>): boolean =>
  card.fieldKey === 'ventas_totales';

/**
 * Asks for three fields instead of a whole form, so a caller can also test a period that has not
 * been chosen yet.
 */
export const hasCustomRange = (
  card: Pick<KpiCardForm, 'fieldKey' | 'isCommercialCycle' | 'period'>,
): boolean => card.period === 'CUSTOM' || isCycleCard(card);

/** A stored goal for its field: 95.5 and "95.5" give "96"; an older "35.000.000" is read as typed. */
export function targetTextOf(stored: number | undefined): string {
  // The fallback to NaN also catches null, which Number would turn into 0 and so into a goal of
  // zero. A missing goal ends as an empty string.
  const value = Number(stored ?? Number.NaN);
  if (Number.isNaN(value)) return readTypedNumber(String(stored ?? ''), 'pesos') ?? '';
  return String(Math.round(value));
}

/** The working copy of a definition, or of a new card of that view. */
export function loadKpiCardForm(
  kpi: Partial<SysKpiDefinition>,
  view?: KpiDashboardView,
): KpiCardForm {
  // Older names are translated first, THERMOMETER to TARGET_POINTER for instance. A result that is
  // not among KPI_VISUAL_TYPES then becomes NUMBER, so the select has an option to show.
  const visualType = normalizeVisualType(kpi.chartType ?? '');
  const colorMode = normalizeColorMode(kpi.dynamicColorMode);
  // The operators differ on purpose of the value: "||" also replaces empty strings and 0, "??"
  // keeps a stored false or 0 and fills in only what is missing, and "!== false" leaves a switch
  // on unless it was turned off explicitly. Swapping them changes what existing cards show; with
  // "||", for example, an inactive card would load as active.
  return {
    id: kpi.id || undefined,
    order: kpi.order ?? 0,
    label: kpi.label || '',
    fieldKey: kpi.fieldKey || '',
    context: kpi.context || 'VENDEDOR',
    type: kpi.type || 'CURRENCY',
    active: kpi.active ?? true,
    isCommercialCycle: kpi.isCommercialCycle === true,
    colorLogic: kpi.colorLogic || 'HIGH_GOOD',
    metricDomain: guessMetricDomain(kpi),
    description: kpi.description || '',
    subMetrics: readSubMetrics(kpi),
    targetText: targetTextOf(kpi.targetValue),
    // Older challenge cards kept their goal in the card's.
    challengeTargetText: targetTextOf(
      kpi.challengeTargetValue ?? (kpi.isChallenge ? kpi.targetValue : undefined),
    ),

    period: kpi.period || 'MONTH',
    customStartDate: kpi.customStartDate || '',
    customEndDate: kpi.customEndDate || '',
    showSalesDays: Boolean(kpi.showSalesDays),
    workingDays: 0,
    includeSaturdays: Boolean(kpi.includeSaturdays),
    excludedDates: kpi.excludedDates ?? [],

    isChallenge: Boolean(kpi.isChallenge),
    challengeSuccessIcon: kpi.challengeSuccessIcon || 'medal',
    challengeFieldKey: kpi.challengeFieldKey || kpi.fieldKey || '',
    challengeFieldLabel: kpi.challengeFieldLabel || kpi.label || '',
    challengeType: kpi.challengeType || kpi.type || 'NUMBER',
    challengeStartDate: kpi.challengeStartDate || '',
    challengeDeadline: kpi.challengeDeadline || '',
    challengeIncludeSaturdays: kpi.challengeIncludeSaturdays ?? kpi.includeSaturdays ?? false,
    challengeExcludedDates: kpi.challengeExcludedDates ?? kpi.excludedDates ?? [],
    challengeTotalDays: kpi.challengeTotalDays || 0,
    challengeTitle: kpi.challengeTitle || '',
    challengeDisplayMode: kpi.challengeDisplayMode || 'detailed',
    challengeColorMode: 'card',
    challengeBarHeight: clamp(Number(kpi.challengeBarHeight) || 8, 4, 16),
    challengeTextAlign: kpi.challengeTextAlign || 'left',
    challengeShowStatus: kpi.challengeShowStatus !== false,
    challengeShowValues: kpi.challengeShowValues !== false,
    challengeShowPercentage: kpi.challengeShowPercentage !== false,
    challengeShowGap: kpi.challengeShowGap !== false,
    challengeShowDailyTarget: kpi.challengeShowDailyTarget !== false,

    targetRole: kpi.targetRole || 'ALL',
    specificUserIds: kpi.specificUserIds ?? [],
    showInDashboard: isKpiFlagSet(kpi.showInDashboard ?? view === 'GLOBAL'),
    showInInicio: isKpiFlagSet(kpi.showInInicio),
    showInVendedorProfile: isKpiFlagSet(kpi.showInVendedorProfile ?? view === 'vendedor'),
    showInClientView: isKpiFlagSet(kpi.showInClientView ?? view === 'CLIENT'),
    showInProviderView: isKpiFlagSet(kpi.showInProviderView ?? view === 'PROVIDER'),
    showInVentasView: isKpiFlagSet(kpi.showInVentasView ?? view === 'VENTAS'),
    showInReportes: kpi.showInReportes ?? true,
    hideOnMobile: Boolean(kpi.hideOnMobile),

    iconKey: kpi.iconKey || 'money',
    chartType: KPI_VISUAL_TYPES.some(({ id }) => id === visualType) ? visualType : 'NUMBER',
    textAlign: kpi.textAlign || 'left',
    valueFontSize: kpi.valueFontSize || 'normal',
    chartSize: kpi.chartSize || 'normal',
    showIcon: kpi.showIcon !== false,
    commentTextColor: kpi.commentTextColor || '#64748b',
    commentFontSize: kpi.commentFontSize || 'small',
    targetTextColor: kpi.targetTextColor || '#9ca3af',
    gridSpan: normalizeGridSpan(kpi.gridSpan),
    internalGridCols: Number(kpi.internalGridCols) || 1,
    cardBgColor: kpi.cardBgColor || '#ffffff',
    cardTextColor: kpi.cardTextColor || '#1e293b',
    cardIconColor: kpi.cardIconColor || DEFAULT_CARD_COLOR,
    dynamicColorMode: colorMode,
    dynamicColorRanges: normalizeColorRanges(kpi.dynamicColorRanges, colorMode),
  };
}
