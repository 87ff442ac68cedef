import { orderBy, where } from 'firebase/firestore';
import { confirmedExpenses } from '@/core/live/financeLiveLists';
import type { GastoGeneral } from '@/core/records/expenseRecord';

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
    confirmedExpenses(
      where(
        'codigoCuentaContable',
        'in',
        codes.slice(group * CODES_A_QUERY, (group + 1) * CODES_A_QUERY),
      ),
      where('fecha', '>=', start),
      where('fecha', '<=', end),
      orderBy('fecha', 'desc'),
    )((expenses) => {
      answers.set(group, expenses);
      if (answers.size < groups) return;
      // An expense that changes its account stands in two answers for a moment.
      const byId = new Map([...answers.values()].flat().map((expense) => [expense.id, expense]));
      onData([...byId.values()]);
    }, onError),
  );
  return () => {
    for (const stop of stops) stop();
  };
}
