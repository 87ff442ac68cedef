import type { ComponentType } from 'react';
import type { KpiCardBuilderProps } from '@/kpi/dashboard/card-builder/KpiCardBuilder';
import type { KpiChartBuilderProps } from '@/kpi/dashboard/chart-builder/KpiChartBuilder';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

/** A number card or a chart. */
export type KpiCreationKind = 'KPI' | 'CHART';

export interface KpiBuilders {
  KPI?: ComponentType<KpiCardBuilderProps>;
  CHART?: ComponentType<KpiChartBuilderProps>;
}

/**
 * Each builder's `import()`, so that only those who edit fetch it. The editor offers to create and change the kinds
 * that stand here.
 */
const BUILDER_CODE: { [Kind in KpiCreationKind]?: () => Promise<KpiBuilders[Kind]> } = {};

export const hasBuilder = (kind: KpiCreationKind): boolean => kind in BUILDER_CODE;

export async function fetchBuilders(): Promise<KpiBuilders> {
  const [KPI, CHART] = await Promise.all([BUILDER_CODE.KPI?.(), BUILDER_CODE.CHART?.()]);
  return { KPI, CHART };
}

export const builderKindOf = ({ isChart, fieldKey }: SysKpiDefinition): KpiCreationKind =>
  isChart || fieldKey.startsWith('chart_') ? 'CHART' : 'KPI';
