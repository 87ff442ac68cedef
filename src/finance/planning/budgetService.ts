/*
 * Reads, watches and saves the monthly budgets, which share one Firestore document, and keeps a
 * local copy of them. Loading and saving both refresh that copy, and recallBudgets reads it
 * without asking the cloud. The live source passes on the raw document and leaves the copy alone.
 */
import { doc, FieldPath, getDoc, onSnapshot } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { transact } from '@/core/documents/transactions';
import type { LiveSource } from '@/core/live/useLiveSource';
import { readScopedJson, writeScopedJson } from '@/core/storage/scopedStorage';
import {
  isAccountCode,
  normalizeMonthlyBudgets,
  type PresupuestosMensuales,
} from '@/finance/planning/monthlyBudget';

const LOCAL_COPY = 'presupuestos_gastos_cache_v1';

const budgetDocument = () => doc(db, 'configuracion', 'presupuestos_mensuales');

export const recallBudgets = (): PresupuestosMensuales =>
  normalizeMonthlyBudgets(readScopedJson(LOCAL_COPY));

function remember(budgets: PresupuestosMensuales): PresupuestosMensuales {
  writeScopedJson(LOCAL_COPY, budgets);
  return budgets;
}

export const loadBudgets = async () =>
  remember(normalizeMonthlyBudgets((await getDoc(budgetDocument())).data()));

/** The document as it is stored. */
export const liveBudgetDocument: LiveSource<Record<string, unknown>> = (onData, onError) =>
  onSnapshot(budgetDocument(), (snapshot) => onData(snapshot.data() ?? {}), onError);

/** Touches only the accounts in `changes`; 0 takes an account's budget away. Gives all budgets as they are now. */
export async function saveBudgetChanges(
  month: string,
  changes: Readonly<Record<string, number>>,
): Promise<PresupuestosMensuales> {
  // Reading and writing in one transaction merges the changes into what is stored at that moment,
  // so a colleague's budget for another account survives. With 5305: 2 and 5395: 3 stored, the
  // changes 5395: 0 and 519530: 5 give 5305: 2 and 519530: 5.
  const saved = await transact(async (transaction) => {
    const stored = await transaction.get(budgetDocument());
    const budgets = normalizeMonthlyBudgets(stored.data());
    const accounts = Object.fromEntries(
      Object.entries({ ...budgets[month], ...changes }).filter(
        ([code, amount]) => isAccountCode(code) && amount > 0,
      ),
    );
    // Replaces the whole map of this month, which is how an account set to 0 disappears; other
    // months are not touched. An update needs an existing document, hence `set` for the first
    // save.
    if (stored.exists()) transaction.update(budgetDocument(), new FieldPath(month), accounts);
    else transaction.set(budgetDocument(), { [month]: accounts });
    return { ...budgets, [month]: accounts };
  });
  return remember(saved);
}
