import { useRead } from '@/controls/useRead';
import type { ExpenseAccount } from '@/finance/expenses/accounts/expenseAccounts';
import { loadExpenseAccounts } from '@/finance/expenses/accounts/loadExpenseAccounts';

const NONE: ExpenseAccount[] = [];

/** The expense accounts of the company with that NIT; none while they load. */
export function useExpenseAccounts(nit: string): { accounts: ExpenseAccount[]; isLoaded: boolean } {
  const { data, isLoading } = useRead(nit, () => loadExpenseAccounts(nit));
  return { accounts: data ?? NONE, isLoaded: !isLoading };
}
