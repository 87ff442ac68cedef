import { useState } from 'react';
import { usePages } from '@/controls/usePages';
import { useWorkingDate } from '@/controls/useWorkingDate';
import type { Cliente } from '@/core/records/cliente';
import type { ExpenseAccount } from '@/finance/expenses/accounts/expenseAccounts';
import { type ExpenseAccess, selectableAccountsOf } from '@/finance/expenses/list/expenseAccess';
import { isSupplierPaymentExpense } from '@/finance/expenses/list/expenseClassification';
import { type FilterOption, listExpenses } from '@/finance/expenses/list/expenseListing';
import { type ExpensePeriod, expensePeriodRange } from '@/finance/expenses/list/expensePeriod';
import { usePeriodExpenses } from '@/finance/expenses/list/usePeriodExpenses';

const ROWS_A_PAGE = 20;

interface ExpenseListInput {
  access: ExpenseAccess;
  accounts: ExpenseAccount[];
  accountsLoaded: boolean;
  suppliers: readonly Cliente[];
}

/** The period, its live expenses without the supplier payments, the two filters and the page. */
export function useExpenseList({ access, accounts, accountsLoaded, suppliers }: ExpenseListInput) {
  const today = useWorkingDate();
  const [period, setPeriod] = useState<ExpensePeriod>(() => ({
    preset: 'THIS_MONTH',
    ...expensePeriodRange('THIS_MONTH', today),
  }));
  const [periodSeenOn, setPeriodSeenOn] = useState(today);
  if (periodSeenOn !== today) {
    setPeriodSeenOn(today);
    const { preset } = period;
    if (preset !== 'CUSTOM') setPeriod({ preset, ...expensePeriodRange(preset, today) });
  }
  const [accountKeys, setAccountKeys] = useState<readonly string[]>([]);
  const [beneficiaries, setBeneficiaries] = useState<readonly FilterOption[]>([]);

  const ownCodes = accountsLoaded
    ? selectableAccountsOf(accounts, access).map(({ codigo }) => codigo)
    : 'unknown';
  const loaded = usePeriodExpenses(period.start, period.end, access.restricted ? ownCodes : 'all');
  const expenses = loaded.expenses.filter((expense) => !isSupplierPaymentExpense(expense));
  const listing = listExpenses(expenses, { accountKeys, beneficiaries }, accounts, suppliers);

  // An account whose expenses have gone leaves the filter. One that an edit put there waits for its expense to arrive.
  const [checked, setChecked] = useState({ loaded, beneficiaries });
  if (!loaded.isLoading && (checked.loaded !== loaded || checked.beneficiaries !== beneficiaries)) {
    setChecked({ loaded, beneficiaries });
    const kept = accountKeys.filter((key) => listing.accountOptions.some((one) => one.key === key));
    if (kept.length < accountKeys.length) setAccountKeys(kept);
  }

  const view = [period.start, period.end, accountKeys, beneficiaries];
  return {
    period,
    setPeriod,
    accountKeys,
    setAccountKeys,
    beneficiaries,
    setBeneficiaries,
    isLoading: loaded.isLoading,
    error: loaded.error,
    /** Of the whole period, whatever the filters. */
    expenses,
    listing,
    pages: usePages(listing.rows, ROWS_A_PAGE, view),
    followMovedExpense(oldKey: string, newCode: string) {
      if (!accountKeys.includes(oldKey)) return;
      setAccountKeys([...new Set(accountKeys.map((key) => (key === oldKey ? newCode : key)))]);
    },
  };
}

export type ExpenseList = ReturnType<typeof useExpenseList>;
