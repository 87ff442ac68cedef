/*
 * Works out a metric domain from the strongest hint to the weakest: the domain the definition
 * names, a catalogue entry with the same key and title, the first domain listing the key, the
 * key's prefix, and at last SALES.
 */
import {
  KPI_METRIC_DOMAINS,
  KpiMetricCatalog,
  type KpiMetricDomainId,
  metricDomainsOfKey,
} from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

/**
 * Reached only by keys that no domain lists. 'ven_mejor_cliente_x' gives CLIENT; 'prov_x' matches
 * nothing and ends on SALES.
 */
const BY_PREFIX: readonly [RegExp, KpiMetricDomainId][] = [
  [/^prod_/, 'PRODUCT'],
  [/^(op|inv|sys)_/, 'OPERATIONAL'],
  [/^(cli_|ven_mejor_cliente)/, 'CLIENT'],
  [/^log_/, 'LOGISTICS'],
  [/^des_/, 'DELIVERY'],
  [/^mer_/, 'TRADE'],
];

const comparable = (text = '') => text.trim().toLowerCase();

/** The domain tab on which a definition opens. */
export function guessMetricDomain(definition: Partial<SysKpiDefinition> = {}): KpiMetricDomainId {
  const named = KPI_METRIC_DOMAINS.find(({ id }) => id === definition.metricDomain?.toUpperCase());
  if (named) return named.id;

  const key = definition.fieldKey?.trim() ?? '';
  const listing = metricDomainsOfKey(key);
  // One key can be listed in several domains, and the title tells them apart.
  const byTitle = listing.find((domain) =>
    KpiMetricCatalog.get(domain)?.some(
      ({ k, l }) => k === key && comparable(l) === comparable(definition.label),
    ),
  );
  return byTitle ?? listing[0] ?? BY_PREFIX.find(([prefix]) => prefix.test(key))?.[1] ?? 'SALES';
}
