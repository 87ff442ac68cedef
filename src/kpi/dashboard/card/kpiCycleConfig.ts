import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { type CicloComercial, resolveCommercialCycle } from '@/kpi/engine/commercialCycle';

/** The commercial cycle as the cards take it. */
export interface KpiCycleConfig
  extends Pick<
    CicloComercial,
    'startDate' | 'endDate' | 'includeSaturdays' | 'excludedDates' | 'challenge'
  > {
  /** A definition of the cycle exists. */
  configured: boolean;
}

export function cycleConfigOn(
  day: string,
  definitions: readonly SysKpiDefinition[],
): KpiCycleConfig {
  const { kpi, label: _label, ...cycle } = resolveCommercialCycle(definitions, day);
  return { ...cycle, configured: kpi !== null };
}
