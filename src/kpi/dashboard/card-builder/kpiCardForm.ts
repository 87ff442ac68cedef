import type { KpiMetricDomainId } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import type {
  KpiColorRange,
  KpiSubMetric,
  KpiValueType,
} from '@/kpi/dashboard/definitions/sysKpiDefinition';

/** Working copy of a card definition in the builder, with every default filled in; never stored as such. */
export interface KpiCardForm {
  /** Missing for a new card. */
  id?: string;
  order: number;
  label: string;
  fieldKey: string;
  context: string;
  type: KpiValueType;
  active: boolean;
  isCommercialCycle: boolean;
  colorLogic: string;
  metricDomain: KpiMetricDomainId;
  description: string;
  subMetrics: KpiSubMetric[];

  period: string;
  customStartDate: string;
  customEndDate: string;
  showSalesDays: boolean;
  workingDays: 0;
  includeSaturdays: boolean;
  excludedDates: string[];

  isChallenge: boolean;
  challengeSuccessIcon: string;
  challengeFieldKey: string;
  challengeFieldLabel: string;
  challengeType: KpiValueType;
  challengeStartDate: string;
  challengeDeadline: string;
  challengeIncludeSaturdays: boolean;
  challengeExcludedDates: string[];
  challengeTotalDays: number;
  challengeTitle: string;
  challengeDisplayMode: string;
  challengeColorMode: 'card';
  challengeColor: string;
  challengeBarHeight: number;
  challengeTextAlign: string;
  challengeShowStatus: boolean;
  challengeShowValues: boolean;
  challengeShowPercentage: boolean;
  challengeShowGap: boolean;
  challengeShowDailyTarget: boolean;

  targetRole: string;
  specificUserIds: string[];
  showInDashboard: boolean;
  showInInicio: boolean;
  showInVendedorProfile: boolean;
  showInClientView: boolean;
  showInProviderView: boolean;
  showInVentasView: boolean;
  showInReportes: boolean;
  hideOnMobile: boolean;

  textAlign: string;
  valueFontSize: string;
  chartSize: string;
  showIcon: boolean;
  commentTextColor: string;
  commentFontSize: string;
  targetTextColor: string;
  gridSpan: number | string;
  internalGridCols: number;
  cardBgColor: string;
  cardTextColor: string;
  cardIconColor: string;
  dynamicColorMode: string;
  dynamicColorRanges: KpiColorRange[];
}
