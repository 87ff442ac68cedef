import { useWorkingDate } from '@/controls/useWorkingDate';
import { isRecord } from '@/core/documents/fieldKinds';
import { subscribeGeneralExpensesByDateRange } from '@/core/live/financeLiveLists';
import { useLiveSource } from '@/core/live/useLiveSource';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { liveBudgetDocument } from '@/finance/planning/budgetService';
import { type BreakEvenFigures, computeBreakEvenFigures } from '@/finance/profitability/breakEven';
import { liveManifestsOf, livePaymentsDueBy } from '@/finance/profitability/breakEvenSources';
import { getSummaryPeriodRange, type PeriodChoice } from '@/finance/profitability/summaryPeriod';

/** No figure is made of a part of the lists: null until all are there. */
export function useBreakEven(input: PeriodChoice & { pedidos: Pedido[]; catalogo: Producto[] }): {
  figures: BreakEvenFigures | null;
  hasFailed: boolean;
  retry(): void;
} {
  const { preset, pedidos, catalogo } = input;
  const today = useWorkingDate();
  const { start, end } = getSummaryPeriodRange(input, today);
  const key = `${start}:${end}`;
  const manifests = useLiveSource(key, liveManifestsOf({ start, end }));
  const scheduled = useLiveSource(end, livePaymentsDueBy(end));
  const expenses = useLiveSource<GastoGeneral[]>(key, (onData, onError) =>
    subscribeGeneralExpensesByDateRange(start, end, onData, onError),
  );
  const budgets = useLiveSource('all', liveBudgetDocument);
  // The budget counts only in a period that holds today, and is that of the period's first month.
  const budget = budgets.hasFailed ? undefined : budgets.data?.[start.slice(0, 7)];

  const manifiestos = manifests.data;
  const gastos = expenses.data;
  const pagosProgramados = scheduled.data;
  const failed = [manifests, scheduled, expenses].filter(({ hasFailed }) => hasFailed);
  const figures =
    manifiestos && gastos && pagosProgramados
      ? computeBreakEvenFigures({
          start,
          end,
          preset,
          today,
          pedidos,
          catalogo,
          manifiestos,
          gastos,
          pagosProgramados,
          presupuestoMes: isRecord(budget) ? budget : {},
        })
      : null;
  return {
    figures,
    hasFailed: failed.length > 0,
    retry() {
      for (const source of failed) source.retry();
    },
  };
}
