import { collection, onSnapshot, orderBy, query, where } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { readStoredExpense } from '@/core/records/storedExpense';

/** The most values that one "in" filter takes. */
const CODES_A_QUERY = 30;

/**
 * Live expenses of some accounts, both days included, in no certain order. Nothing is delivered before every query has
 * answered, so that no total is made of a part. Returns the end of the subscription.
 */
export function subscribeExpensesOfAccounts(
  codes: readonly string[],
  { start, end }: { start: string; end: string },
  onData: (expenses: GastoGeneral[]) => void,
  onError: (error: unknown) => void,
): () => void {
  const groups = Math.ceil(codes.length / CODES_A_QUERY);
  const answers = new Map<number, GastoGeneral[]>();
  if (groups === 0) onData([]);
  const stops = Array.from({ length: groups }, (_, group) =>
    onSnapshot(
      query(
        collection(db, 'gastos_generales'),
        where(
          'codigoCuentaContable',
          'in',
          codes.slice(group * CODES_A_QUERY, (group + 1) * CODES_A_QUERY),
        ),
        where('fecha', '>=', start),
        where('fecha', '<=', end),
        orderBy('fecha', 'desc'),
      ),
      (snapshot) => {
        answers.set(group, snapshotRecords(snapshot).map(readStoredExpense));
        if (answers.size < groups) return;
        // An expense that changes its account stands in two answers for a moment.
        const byId = new Map([...answers.values()].flat().map((expense) => [expense.id, expense]));
        onData([...byId.values()]);
      },
      onError,
    ),
  );
  return () => {
    for (const stop of stops) stop();
  };
}
