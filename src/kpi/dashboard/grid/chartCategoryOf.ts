import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';
import { chartDomainOf } from '@/kpi/engine/chart/chartSettings';

/** The tab in which the dashboard shows a chart; no tab shows "general". */
export function chartCategoryOf({ fieldKey }: SysKpiDefinition): ChartDomain {
  return fieldKey.includes('pdv') ? 'pdv' : chartDomainOf(fieldKey).chartDomain;
}
