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

export function useBreakEven(
  input: PeriodChoice & { pedidos: Pedido[]; catalogo: Producto[] },
): BreakEvenFigures {
  const { preset, customStart, customEnd, pedidos, catalogo } = input;
  const { start, end } = getSummaryPeriodRange(preset, customStart, customEnd);
  const key = `${start}:${end}`;
  const manifests = useLiveSource(key, liveManifestsOf({ start, end }));
  const scheduled = useLiveSource(end, livePaymentsDueBy(end));
  const expenses = useLiveSource<GastoGeneral[]>(key, (onData) =>
    subscribeGeneralExpensesByDateRange(start, end, onData, () => onData([])),
  );
  const budgets = useLiveSource('all', liveBudgetDocument);
  // The budget counts only in a period that holds today, and is that of the period's first month.
  const budget = budgets.hasFailed ? undefined : budgets.data?.[start.slice(0, 7)];

  return computeBreakEvenFigures({
    start,
    end,
    preset,
    now: new Date(),
    pedidos,
    catalogo,
    manifiestos: manifests.data ?? [],
    gastos: expenses.data ?? [],
    pagosProgramados: scheduled.data ?? [],
    presupuestoMes: isRecord(budget) ? budget : {},
  });
}
