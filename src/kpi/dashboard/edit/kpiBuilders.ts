/*
 * Loads the two builders on demand and decides which of them a definition belongs to.
 */
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

/** A number card or a chart. */
export type KpiCreationKind = 'KPI' | 'CHART';

export type KpiBuilders = Awaited<ReturnType<typeof fetchBuilders>>;

/** Only those who edit fetch the builders. */
export async function fetchBuilders() {
  // Both imports run at the same time; if either fails, the whole fetch rejects.
  const [{ KpiCardBuilder }, { KpiChartBuilder }] = await Promise.all([
    import('@/kpi/dashboard/card-builder/KpiCardBuilder'),
    import('@/kpi/dashboard/chart-builder/KpiChartBuilder'),
  ]);
  return { KpiCardBuilder, KpiChartBuilder };
}

/**
 * Either sign is enough: a fieldKey such as "chart_x" means a chart even without isChart.
 */
export const builderKindOf = ({ isChart, fieldKey }: SysKpiDefinition): KpiCreationKind =>
  isChart || fieldKey.startsWith('chart_') ? 'CHART' : 'KPI';
