import type {
  KpiSubMetric,
  KpiValueType,
  SysKpiDefinition,
} from '@/kpi/dashboard/definitions/sysKpiDefinition';

const VALUE_TYPES: readonly KpiValueType[] = ['CURRENCY', 'NUMBER', 'PERCENTAGE', 'STRING'];

/** The card's secondary metrics, whichever of their names they are stored under; those without a key are left out. */
export function readSubMetrics({
  subMetrics,
  subMetricas,
}: Pick<SysKpiDefinition, 'subMetrics' | 'subMetricas'>): KpiSubMetric[] {
  const stored = [subMetrics, subMetricas].find((list) => Array.isArray(list)) ?? [];
  return stored.flatMap((entry) => {
    const fieldKey = entry?.fieldKey || entry?.k;
    if (!fieldKey) return [];
    const label = entry.label || entry.l || fieldKey;
    const type = VALUE_TYPES.find((known) => known === (entry.type || entry.t)) ?? 'NUMBER';
    return { id: entry.id || `${fieldKey}-${label}`, fieldKey, label, type };
  });
}
