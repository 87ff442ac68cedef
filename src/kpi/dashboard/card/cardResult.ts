import type { CardRecords, CardScope } from '@/kpi/dashboard/card/cardData';
import {
  buildCardFrame,
  cardContext,
  challengeContext,
  challengeMetricKey,
  companyContext,
} from '@/kpi/dashboard/card/cardFrame';
import { type CardGoals, resolveCardGoals } from '@/kpi/dashboard/card/cardGoals';
import { readSubMetrics } from '@/kpi/dashboard/definitions/subMetrics';
import type { KpiSubMetric, SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';

export interface KpiSubMetricResult extends KpiSubMetric {
  value: MetricResult;
}

/** The numbers of one card. The last ones are kept on the device, so that it shows them at once. */
export interface KpiCardResult {
  value: MetricResult;
  /** Absent when the card has no challenge of its own. */
  challengeValue?: MetricResult;
  subMetrics: KpiSubMetricResult[];
  /** Absent when only the value is known. */
  goals?: CardGoals;
  /** Milliseconds since 1970. */
  updatedAt: number;
}

/** In slices; rejects once `signal` aborts. */
export async function computeSubMetrics(
  definition: SysKpiDefinition,
  context: KpiContext,
  signal?: AbortSignal,
): Promise<KpiSubMetricResult[]> {
  const results: KpiSubMetricResult[] = [];
  for (const metric of readSubMetrics(definition)) {
    const value = await kpiEngine.calculateInSlices(metric.fieldKey, context, signal);
    results.push({ ...metric, value });
  }
  return results;
}

/** In slices; rejects once `signal` aborts. */
export async function computeCardResult(
  definition: SysKpiDefinition,
  scope: CardScope,
  records: CardRecords,
  signal?: AbortSignal,
): Promise<KpiCardResult> {
  const frame = buildCardFrame(definition, scope);
  const { challenge } = frame;
  const context = cardContext(definition, frame, scope, records);
  const isClientSegment = definition.fieldKey === 'cli_segmento' && scope.context === 'CLIENT';
  const value = isClientSegment
    ? (records.clientSegment ?? '')
    : await kpiEngine.calculateInSlices(frame.metricKey, context, signal);
  const challengeValue = challenge
    ? await kpiEngine.calculateInSlices(
        challengeMetricKey(challenge),
        challengeContext(frame.isCycleCard ? companyContext(context) : context, challenge),
        signal,
      )
    : undefined;
  return {
    value,
    challengeValue,
    subMetrics: await computeSubMetrics(definition, context, signal),
    goals: await resolveCardGoals({ definition, frame, scope, context, value, signal }),
    updatedAt: Date.now(),
  };
}
