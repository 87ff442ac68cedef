import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import type { OperationsWorkingSets } from '@/kpi/engine/metrics/operations/workingSets';
import type { Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** A rule that goes through no list may answer at once. */
export type MetricRule = (
  sets: OperationsWorkingSets,
  context: KpiContext,
) => Sliced<MetricResult> | number;

/** Rules by metric key, in lower case. */
export type MetricTable = Readonly<Record<string, MetricRule>>;

/** Undefined for a key that the table lacks. */
export function* answerFromTable(
  table: MetricTable,
  metricKey: string,
  context: KpiContext,
  sets: OperationsWorkingSets,
): Sliced<MetricResult | undefined> {
  const answer = Object.hasOwn(table, metricKey) ? table[metricKey]?.(sets, context) : undefined;
  return typeof answer === 'object' ? yield* answer : answer;
}

export function* sizeOf(records: Sliced<readonly unknown[]>): Sliced<number> {
  return (yield* records).length;
}
