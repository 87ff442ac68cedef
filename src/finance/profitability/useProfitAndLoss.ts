import { useEffect } from 'react';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { subscribeGeneralExpensesByDateRange } from '@/core/live/financeLiveLists';
import { useLiveSource } from '@/core/live/useLiveSource';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { readScopedJson, writeScopedJson } from '@/core/storage/scopedStorage';
import {
  computeProfitAndLoss,
  type ProfitAndLossFigures,
} from '@/finance/profitability/profitAndLoss';
import { ordersOfPeriod } from '@/finance/profitability/profitSums';

/** Kept for the user, to have figures before the expenses arrive. */
export interface FinancialSummaryCacheEntry {
  /** Milliseconds since 1970. */
  savedAt: number;
  stats: ProfitAndLossFigures;
}

const FRESH_FOR = 6 * 60 * 60 * 1000;

const readFigures = (stats: Record<string, unknown>): ProfitAndLossFigures => ({
  ingresos: toFiniteNumber(stats.ingresos),
  totalCostos: toFiniteNumber(stats.totalCostos),
  utilidadBruta: toFiniteNumber(stats.utilidadBruta),
  utilidadNeta: toFiniteNumber(stats.utilidadNeta),
  totalGastosOperacionales: toFiniteNumber(stats.totalGastosOperacionales),
});

function recallFigures(key: string, now: Date): ProfitAndLossFigures | undefined {
  const entry = readScopedJson(key);
  if (!isRecord(entry) || !isRecord(entry.stats) || typeof entry.savedAt !== 'number')
    return undefined;
  return now.getTime() - entry.savedAt < FRESH_FOR ? readFigures(entry.stats) : undefined;
}

/** Without figures until the expenses have come: profit would be too high by them. */
export function useProfitAndLoss(input: {
  start: string;
  end: string;
  pedidos: Pedido[];
  catalogo: Producto[];
}): { figures: ProfitAndLossFigures | undefined; hasFailed: boolean; retry(): void } {
  const { start, end, pedidos, catalogo } = input;
  const key = `financial_summary_cache_v1:${start}:${end}`;
  const expenses = useLiveSource<GastoGeneral[]>(key, (onData, onError) =>
    subscribeGeneralExpensesByDateRange(start, end, onData, onError),
  );
  const now = useWorkingMoment();
  const gastosData = expenses.isCurrent ? expenses.data : undefined;
  const computed =
    gastosData &&
    computeProfitAndLoss({
      pedidosData: ordersOfPeriod(pedidos, { start, end }),
      gastosData,
      catalogo,
    });
  // An empty list of orders may be one that is still on its way.
  const whole = pedidos.length > 0 ? computed : undefined;

  useEffect(() => {
    if (whole)
      writeScopedJson(key, {
        savedAt: Date.now(),
        stats: whole,
      } satisfies FinancialSummaryCacheEntry);
  }, [key, whole]);

  return {
    figures: whole ?? recallFigures(key, now) ?? computed,
    hasFailed: expenses.hasFailed,
    retry: expenses.retry,
  };
}
