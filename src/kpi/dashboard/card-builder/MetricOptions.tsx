import { KpiMetricCatalog } from '@/kpi/dashboard/definitions/kpiMetricCatalog';

/** The whole catalogue as options of a select, by domain. */
export function MetricOptions({ figuresOnly = false }: { figuresOnly?: boolean }) {
  return [...KpiMetricCatalog].map(([domain, entries]) => (
    <optgroup key={domain} label={domain}>
      {entries
        .filter(({ t }) => !figuresOnly || t !== 'STRING')
        .map(({ k, l }) => (
          <option key={k} value={k}>
            {l}
          </option>
        ))}
    </optgroup>
  ));
}
