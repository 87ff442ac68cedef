/*
 * Gives a card its numbers: the remembered ones at once, the computed ones when they are ready. A
 * read waits for the card's turn, computes, then stores the result under the card's key, where the
 * next recall finds it.
 */
import { useRead } from '@/controls/useRead';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { whenIdle } from '@/core/time/whenIdle';
import type { CardRecords, CardScope } from '@/kpi/dashboard/card/cardData';
import { computeCardResult, type KpiCardResult } from '@/kpi/dashboard/card/cardResult';
import { recallCardResult, storeCardResult } from '@/kpi/dashboard/card/cardResultCache';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

const STAGGER_MS = 5;
const LONGEST_STAGGER_MS = 60;
const LONGEST_IDLE_WAIT_MS = 120;

export interface CardResultInputs {
  kpi: SysKpiDefinition;
  index: number;
  cacheKey: string;
  scope: CardScope;
  records: CardRecords | null;
  priorityRender?: boolean;
}

/** The cards at the top begin first, and none before the screen is drawn. */
function waitForTurn(index: number): Promise<void> {
  return new Promise((resolve) => {
    // The fourth card (index 3) waits 15 ms; from index 12 on the wait stays at 60 ms.
    const stagger = Math.min(STAGGER_MS * index, LONGEST_STAGGER_MS);
    setTimeout(() => whenIdle(resolve, LONGEST_IDLE_WAIT_MS), stagger);
  });
}

async function computeAndStore(input: CardResultInputs, signal: AbortSignal) {
  const { kpi, scope, records } = input;
  // Without records there is nothing to compute, so the remembered result stands in and nothing is
  // stored.
  if (!records) return recallCardResult(input.cacheKey, Date.now());
  if (!input.priorityRender) await waitForTurn(input.index);
  const result = await computeCardResult(kpi, scope, records, signal);
  // A run aborted at the last moment must not store its outdated result over a newer one.
  signal.throwIfAborted();
  storeCardResult(input.cacheKey, result);
  return result;
}

/** The last known numbers, none when there aren't any; `isBusy` until they are those of the present records. */
export function useCardResult(input: CardResultInputs) {
  const { kpi, cacheKey, scope, records } = input;
  const now = useWorkingMoment().getTime();
  const { data, isLoading, failure } = useRead<KpiCardResult | undefined>(
    cacheKey,
    (signal) => computeAndStore(input, signal),
    {
      refreshOn: [kpi, scope, records],
      onFailure: (error) => console.warn('[KPI] Error calculando métrica', kpi.fieldKey, error),
    },
  );
  // While there is no data, or after a failure that left none, the remembered result is shown.
  return {
    result: data ?? recallCardResult(cacheKey, now),
    isBusy: isLoading || !records,
    failure,
  };
}
