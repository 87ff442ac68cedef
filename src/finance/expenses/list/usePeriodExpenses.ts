import { useEffect, useState } from 'react';
import { subscribeGeneralExpensesByDateRange } from '@/core/live/financeLiveLists';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { subscribeExpensesOfAccounts } from '@/finance/expenses/record/expensesOfAccounts';

export interface PeriodExpenses {
  /** Newest day first. */
  expenses: readonly GastoGeneral[];
  isLoading: boolean;
  /** "" without one. */
  error: string;
}

const LOADING: PeriodExpenses = { expenses: [], isLoading: true, error: '' };
const NO_PERIOD: PeriodExpenses = {
  expenses: [],
  isLoading: false,
  error: 'Selecciona una fecha inicial y una fecha final.',
};
const FAILED: PeriodExpenses = {
  expenses: [],
  isLoading: false,
  error: 'No fue posible cargar los gastos. Verifica la conexión o los índices de Firestore.',
};

const newestFirst = (one: GastoGeneral, other: GastoGeneral) =>
  one.fecha === other.fecha ? 0 : one.fecha < other.fecha ? 1 : -1;

/** Live. `codes` limits the accounts; "all" doesn't, and "unknown" waits for them. */
export function usePeriodExpenses(
  start: string,
  end: string,
  codes: readonly string[] | 'all' | 'unknown',
): PeriodExpenses {
  const accounts = typeof codes === 'string' ? codes : codes.join(',');
  const question = [start, end, accounts].join('|');
  const [answer, setAnswer] = useState({ question: '', period: LOADING });

  useEffect(() => {
    if (!start || !end || accounts === 'unknown') return;
    const show = (expenses: GastoGeneral[]) =>
      setAnswer({
        question,
        period: { expenses: [...expenses].sort(newestFirst), isLoading: false, error: '' },
      });
    const fail = (error: unknown) => {
      // On a slow line it comes all the same, a little later.
      console.warn('No fue posible cargar el resumen completo de gastos.', error);
      setAnswer({ question, period: FAILED });
    };
    return accounts === 'all'
      ? subscribeGeneralExpensesByDateRange(start, end, show, fail)
      : subscribeExpensesOfAccounts(
          accounts.split(',').filter(Boolean),
          { start, end },
          show,
          fail,
        );
  }, [start, end, accounts, question]);

  if (!start || !end) return NO_PERIOD;
  return answer.question === question ? answer.period : LOADING;
}
