import { useState } from 'react';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { type ExpenseAccount, offeredCode } from '@/finance/expenses/accounts/expenseAccounts';
import {
  draftFromExpense,
  type GeneralExpenseDraft,
  newExpenseDraft,
} from '@/finance/expenses/form/expenseDraft';

export interface ExpenseDraftState {
  draft: GeneralExpenseDraft;
  /** The expense under change as it was taken into the form, whatever the list shows meanwhile. */
  editedExpense: GastoGeneral | null;
  change(fields: Partial<GeneralExpenseDraft>): void;
  take(expense: GastoGeneral): void;
  /** Empties the form if it still holds the expense with that id; "" is a new one. */
  forget(id: string): void;
}

interface Held {
  draft: GeneralExpenseDraft;
  editedExpense: GastoGeneral | null;
}

const fresh = (): Held => ({ draft: newExpenseDraft(), editedExpense: null });

/** `accounts` are those that the role may use; the draft is always on one of them. */
export function useExpenseDraft(accounts: readonly ExpenseAccount[]): ExpenseDraftState {
  const [{ draft, editedExpense }, setHeld] = useState(fresh);
  return {
    draft: { ...draft, cuentaContable: offeredCode(draft.cuentaContable, accounts) },
    editedExpense,
    change: (fields) => setHeld((held) => ({ ...held, draft: { ...held.draft, ...fields } })),
    // A copy, so that taking the same expense again is noticed.
    take: (expense) =>
      setHeld({ draft: draftFromExpense(expense, accounts), editedExpense: { ...expense } }),
    forget: (id) => setHeld((held) => (held.draft.id === id ? fresh() : held)),
  };
}
