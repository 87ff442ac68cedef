/*
 * Answers one operations metric by its key. The key is looked up in a single table joined from the
 * rules of each area; if that has no answer, the delivery metrics and then the audit series are
 * asked. All the table's rules and the delivery metrics get the same working sets.
 */
import { computePdvAuditSeries } from '@/kpi/engine/metrics/audits/pdvAuditSeries';
import { CLIENT_CONTACT_METRICS } from '@/kpi/engine/metrics/clients/clientContactMetrics';
import { computeDeliveryMetric } from '@/kpi/engine/metrics/deliveries/deliveryMetrics';
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import { INVENTORY_METRICS } from '@/kpi/engine/metrics/operations/inventoryMetrics';
import { MERCHANDISING_METRICS } from '@/kpi/engine/metrics/operations/merchandisingMetrics';
import { answerFromTable, type MetricTable } from '@/kpi/engine/metrics/operations/metricTable';
import { ORDER_METRICS } from '@/kpi/engine/metrics/operations/orderMetrics';
import { VISIT_METRICS } from '@/kpi/engine/metrics/operations/visitMetrics';
import { operationsWorkingSets } from '@/kpi/engine/metrics/operations/workingSets';
import type { Sliced } from '@/kpi/engine/metrics/slicedMetric';

/**
 * If two tables held the same key, the later one would win without a warning.
 */
const OPERATIONS_METRICS: MetricTable = {
  ...ORDER_METRICS,
  ...VISIT_METRICS,
  ...INVENTORY_METRICS,
  ...MERCHANDISING_METRICS,
  ...CLIENT_CONTACT_METRICS,
};

/** Operations, stock, logistics, deliveries, merchandising, audits and client contact; 0 for an unknown key. */
export function* computeOperationsMetric(
  metricKey: string,
  context: KpiContext,
): Sliced<MetricResult> {
  const key = metricKey.toLowerCase();
  const sets = operationsWorkingSets(context);
  // A result of 0 is an answer and ends the search, which is why this uses ?? and not ||.
  return (
    (yield* answerFromTable(OPERATIONS_METRICS, key, context, sets)) ??
    (yield* computeDeliveryMetric(key, context, sets)) ??
    (yield* computePdvAuditSeries(key, context)) ??
    0
  );
}
