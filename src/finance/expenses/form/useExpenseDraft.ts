import { useState } from 'react';
import { useLiveForm } from '@/controls/useLiveForm';
import { useTurnOfDay } from '@/controls/useWorkingDate';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { type ExpenseAccount, offeredCode } from '@/finance/expenses/accounts/expenseAccounts';
import {
  draftFromExpense,
  type GeneralExpenseDraft,
  newExpenseDraft,
} from '@/finance/expenses/form/expenseDraft';

/** What was taken into the form, once. */
interface Opening {
  blank: GeneralExpenseDraft;
  expense: GastoGeneral | null;
}

export interface ExpenseDraftState {
  draft: GeneralExpenseDraft;
  /** The expense under change as the list shows it now. */
  editedExpense: GastoGeneral | null;
  /** Another one whenever an expense is taken into the form, also the same again. */
  opening: Opening;
  change(fields: Partial<GeneralExpenseDraft>): void;
  take(expense: GastoGeneral): void;
  /** Empties the form if it still holds the expense with that id; "" is a new one. */
  forget(id: string): void;
  /** See `useLiveForm`. */
  isOvertaken(): boolean;
}

const openWith = (expense: GastoGeneral | null): Opening => ({ blank: newExpenseDraft(), expense });

/** `accounts` are those that the role may use; the draft is always on one of them. `expenses` is the live list. */
export function useExpenseDraft(
  accounts: readonly ExpenseAccount[],
  expenses: readonly GastoGeneral[],
): ExpenseDraftState {
  const [opening, setOpening] = useState(() => openWith(null));
  const listed = expenses.find(({ id }) => id === opening.expense?.id);
  const editedExpense = listed ?? opening.expense;
  const stored = editedExpense ? draftFromExpense(editedExpense, accounts) : opening.blank;
  const { form, edits, edit, isOvertaken } = useLiveForm(stored, opening);
  useTurnOfDay(() => {
    if (!opening.expense && Object.keys(edits).length === 0) setOpening(openWith(null));
  });
  return {
    draft: { ...form, cuentaContable: offeredCode(form.cuentaContable, accounts) },
    editedExpense,
    opening,
    change: edit,
    take: (expense) => setOpening(openWith(expense)),
    forget: (id) => setOpening((held) => ((held.expense?.id ?? '') === id ? openWith(null) : held)),
    isOvertaken,
  };
}
