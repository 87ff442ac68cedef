/*
 * Subscribes to the general expenses of the given manifests and adds them up into fuel and toll
 * totals per manifest. Each update sums the delivered list afresh, so nothing is counted twice
 * between updates. The subscription depends on the identity of the id array, so callers should
 * pass a stable one.
 */
import { useEffect, useState } from 'react';
import { subscribeGeneralExpensesByManifests } from '@/core/live/financeLiveLists';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { CostosDeViaje } from '@/core/records/manifestRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import { classifyTravelExpense } from '@/dispatch/manifests/manifestExpenses';

type ExpensesByManifest = Record<string, CostosDeViaje>;

const NONE: ExpensesByManifest = {};

function sumTravelExpenses(expenses: readonly GastoGeneral[]): ExpensesByManifest {
  const sums: ExpensesByManifest = {};
  for (const expense of expenses) {
    const manifestId = toTrimmedText(expense.manifiestoId);
    const amount = Number(expense.monto);
    const kind = classifyTravelExpense(expense);
    if (!manifestId || !kind || !Number.isFinite(amount) || amount <= 0) continue;
    // Fuel entries of 20000 and 5000 for one manifest give gasolina 25000, peajes 0.
    sums[manifestId] ??= { gasolina: 0, peajes: 0 };
    sums[manifestId][kind] += amount;
  }
  return sums;
}

/** What is booked for the manifests on the screen, kept up to date. */
export function useManifestTravelExpenses(manifestIds: readonly string[]): ExpensesByManifest {
  const [expenses, setExpenses] = useState(NONE);
  useEffect(() => {
    if (!manifestIds.length) return;
    return subscribeGeneralExpensesByManifests(
      manifestIds,
      (booked) => setExpenses(sumTravelExpenses(booked)),
      (error) => {
        // The last sums stay on the screen.
        console.warn(
          '[Entregas] No fue posible cargar los gastos de los manifiestos visibles.',
          error,
        );
      },
    );
  }, [manifestIds]);
  // State may still hold the sums of an earlier list.
  return manifestIds.length ? expenses : NONE;
}
