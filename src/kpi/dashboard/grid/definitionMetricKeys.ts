/*
 * Collects the metric keys a definition refers to and names the keys that depend on extra lists.
 * The sets hold lower-case keys, so compare them with the normalized keys given here.
 */
import { normalizeIdentifier } from '@/core/users/userNames';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

/** Metric keys that a definition uses, trimmed, in lower case. */
export function definitionMetricKeys(definition: SysKpiDefinition): string[] {
  // Sub-metrics may be stored under either name, and both lists are read. An entry without
  // `fieldKey` is known by its `k`.
  const { subMetrics = [], subMetricas = [] } = definition;
  // The challenge key counts only when `isChallenge` is exactly true. Absent keys are filtered out
  // at the end; duplicates stay.
  return [
    definition.fieldKey,
    definition.isChallenge === true ? definition.challengeFieldKey : '',
    definition.mobileConfig?.fieldKey,
    ...[...subMetrics, ...subMetricas].map(({ fieldKey, k }) => fieldKey || k),
  ]
    .map(normalizeIdentifier)
    .filter(Boolean);
}

/** Metrics that need the distribution zones. */
export const ZONE_METRIC_KEYS: ReadonlySet<string> = new Set([
  'ven_top_zona',
  'chart_vendedores_ranking',
  'chart_historico_vendedores',
  'chart_historico_ventas',
  'chart_segmentos',
  'chart_clientes_segmentos',
  'chart_historico_productos',
  'chart_productos_top',
  'chart_entregas_tendencia',
  'chart_historico_entregas',
]);

/** Metrics that need the delivery manifests. */
export const MANIFEST_METRIC_KEYS: ReadonlySet<string> = new Set([
  'des_pedidos_entregados',
  'des_total_pedidos_manifiesto',
  'des_entrega_perfecta',
  'des_conteo_perfectas',
  'des_reenvio_count',
  'des_reenvio_pct',
  'des_parciales_count',
  'des_parciales_pct',
  'des_parciales_valor',
  'des_bultos_promedio',
  'des_puntualidad',
  'des_conteo_puntuales',
]);

export const isAuditMetric = (key: string): boolean => key.startsWith('chart_pdv_');
