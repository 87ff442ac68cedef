import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import {
  type MemoEntry,
  memoKeyOf,
  recallMetric,
  rememberMetric,
} from '@/kpi/engine/metrics/metricMemo';
import { routeMetric } from '@/kpi/engine/metrics/metricRouter';
import { recordDrilldowns } from '@/kpi/engine/metrics/series/chartDrilldown';
import { runInSlices, runToEnd, type Sliced, shareWork } from '@/kpi/engine/metrics/slicedMetric';

export interface KpiEngine {
  /**
   * The key in any letter case. Never throws: 0 for an empty or unknown key and after any failure.
   * Holds the page until it is done; screens take `calculateInSlices`.
   */
  calculate(metricKey: string, context: KpiContext): MetricResult;
  /** The same result, while the page stays free. Rejects only once `signal` aborts, with its reason. */
  calculateInSlices(
    metricKey: string,
    context: KpiContext,
    signal?: AbortSignal,
  ): Promise<MetricResult>;
}

/** By memo key: cards that ask for the same figure wait for one computation. */
const underWay = new Map<string, { work: () => Sliced<MetricResult>; waiting: number }>();

/** A failure is remembered as 0 like any result, so it is told once and not at every render. */
function* computeAndRemember(
  key: string,
  context: KpiContext,
  memoKey: string,
): Sliced<MetricResult> {
  let entry: MemoEntry = { result: 0 };
  try {
    entry = yield* recordDrilldowns(routeMetric(key, context));
  } catch (error) {
    console.warn('[KPI] Error calculando métrica', key, error);
  }
  rememberMetric(memoKey, entry);
  return entry.result;
}

function lookUp(metricKey: string, context: KpiContext) {
  const key = String(metricKey ?? '').toLowerCase();
  const memoKey = memoKeyOf(key, context);
  return {
    memoKey,
    known: key ? recallMetric(memoKey) : 0,
    start: () => computeAndRemember(key, context, memoKey),
  };
}

export const kpiEngine: KpiEngine = {
  calculate(metricKey, context) {
    const { memoKey, known, start } = lookUp(metricKey, context);
    return known ?? runToEnd(underWay.get(memoKey)?.work() ?? start());
  },

  async calculateInSlices(metricKey, context, signal) {
    signal?.throwIfAborted();
    const { memoKey, known, start } = lookUp(metricKey, context);
    if (known !== undefined) return known;
    const computation = underWay.get(memoKey) ?? { work: shareWork(start), waiting: 0 };
    underWay.set(memoKey, computation);
    computation.waiting += 1;
    try {
      return await runInSlices(computation.work(), signal);
    } finally {
      computation.waiting -= 1;
      if (!computation.waiting) underWay.delete(memoKey);
    }
  },
};
