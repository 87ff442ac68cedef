import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useRead } from '@/controls/useRead';
import type { ExpenseAccount } from '@/finance/expenses/accounts/expenseAccounts';
import { loadExpenseAccounts } from '@/finance/expenses/accounts/loadExpenseAccounts';

const NONE: ExpenseAccount[] = [];

/** The expense accounts of the company with that NIT; none while they load, or while the NIT is on its way. */
export function useExpenseAccounts(nit: string): { accounts: ExpenseAccount[]; isLoaded: boolean } {
  // Until then it is a sample's, and the base chart lacks the company's own accounts: an expense on one would move to
  // another when it is edited.
  const awaitsNit = useIsAwaited('settings');
  const { data, isLoading } = useRead(awaitsNit ? null : nit, () => loadExpenseAccounts(nit));
  return { accounts: data ?? NONE, isLoaded: !awaitsNit && !isLoading };
}
