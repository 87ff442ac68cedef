import { createRecordReader, type FieldKinds, listOf, recordOf } from '@/core/documents/fieldKinds';
import type {
  KpiBarColorThreshold,
  KpiColorRange,
  KpiSubMetric,
  SysKpiDefinition,
} from '@/kpi/dashboard/definitions/sysKpiDefinition';

// The App reads its live list through this file: it imports the field kinds, nothing else.

/** Absent unless it is a list, since an older name or another field then stands in for it. */
const onlyList = (read: (stored: unknown) => unknown) => (stored: unknown) =>
  Array.isArray(stored) ? read(stored) : undefined;

const texts = onlyList(listOf('text'));

const subMetrics = onlyList(
  listOf(
    recordOf<KpiSubMetric>({
      id: 'text',
      label: 'text',
      fieldKey: 'text',
      type: 'text',
      k: 'text',
      l: 'text',
      t: 'text',
    }),
  ),
);

const FIELDS: FieldKinds<SysKpiDefinition> = {
  fieldKey: 'text',
  label: 'text',
  type: 'text',
  description: 'text',
  metricDomain: 'text',
  targetValue: 'number',
  order: 'number',
  mobileOrder: 'number',
  createdAt: 'moment',
  updatedAt: 'moment',
  subMetrics,
  subMetricas: subMetrics,

  period: 'text',
  customStartDate: 'day',
  customEndDate: 'day',
  includeSaturdays: 'flag',
  excludedDates: texts,
  workingDays: 'number',

  challengeFieldKey: 'text',
  challengeFieldLabel: 'text',
  challengeType: 'text',
  challengeTitle: 'text',
  challengeTargetValue: 'number',
  challengeStartDate: 'day',
  challengeDeadline: 'day',
  challengeIncludeSaturdays: 'flag',
  challengeExcludedDates: texts,
  challengeSelectedDates: texts,
  challengeColor: 'text',

  targetRole: 'text',
  specificUserIds: texts,

  iconKey: 'text',
  chartType: 'text',
  chartSize: 'text',
  chartDisplayType: 'text',
  cardBgColor: 'text',
  cardTextColor: 'text',
  cardIconColor: 'text',
  targetTextColor: 'text',
  customChartColor: 'text',
  customBarColor: 'text',
  dynamicColorRanges: onlyList(
    listOf(recordOf<KpiColorRange>({ min: 'number', threshold: 'number', color: 'text' })),
  ),
  customBarColors: onlyList(
    listOf(recordOf<KpiBarColorThreshold>({ threshold: 'number', color: 'text' })),
  ),
};

/** A document of sys_kpi_definitions, or its copy in the browser. */
export const readStoredDefinition = createRecordReader<SysKpiDefinition>(
  { ...FIELDS, mobileConfig: recordOf(FIELDS) },
  { fieldKey: '', label: '' },
);
