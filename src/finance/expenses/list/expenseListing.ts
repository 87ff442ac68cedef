import { readOnce } from '@/core/functions/readOnce';
import type { Cliente } from '@/core/records/cliente';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { NEUTRAL_ACCOUNT_COLOR } from '@/finance/expenses/accounts/accountColors';
import {
  type ExpenseAccount,
  findExpenseAccount,
} from '@/finance/expenses/accounts/expenseAccounts';
import { expenseAccountKey } from '@/finance/expenses/list/expenseClassification';
import { summarizeExpenses } from '@/finance/expenses/list/expenseSummary';
import { beneficiaryKey, beneficiaryLabel } from '@/finance/expenses/list/expenseTexts';
import { supplierName } from '@/finance/expenses/list/knownSuppliers';

export interface FilterOption {
  key: string;
  label: string;
  /** Of expenses; absent for a contact without any. */
  count?: number;
  color?: string;
}

export interface AccountShare extends Required<FilterOption> {
  /** Pesos. */
  total: number;
  /** Percent of the overall total. */
  share: number;
}

export interface ExpenseFilters {
  accountKeys: readonly string[];
  beneficiaries: readonly FilterOption[];
}

export interface ExpenseListing {
  /** Those that pass both filters. */
  rows: GastoGeneral[];
  /** Pesos. */
  total: number;
  /** The accounts that make up the total, largest first. */
  shares: AccountShare[];
  /** Each filter offers what the other one leaves. */
  accountOptions: FilterOption[];
  beneficiaryOptions: FilterOption[];
}

const NAME_ORDER = new Intl.Collator('es');

function beneficiaryOptionsOf(
  expenses: readonly GastoGeneral[],
  suppliers: readonly Cliente[],
  keyOf: (name: string | undefined) => string,
): FilterOption[] {
  const options = new Map<string, FilterOption>();
  const optionOf = (name: string | undefined) => {
    const key = keyOf(name);
    const option = options.get(key) ?? { key, label: beneficiaryLabel(name) };
    options.set(key, option);
    return option;
  };
  for (const supplier of suppliers) optionOf(supplierName(supplier));
  for (const { beneficiario } of expenses) {
    const option = optionOf(beneficiario);
    option.count = (option.count ?? 0) + 1;
  }
  return [...options.values()].sort((one, other) => NAME_ORDER.compare(one.label, other.label));
}

export function listExpenses(
  expenses: readonly GastoGeneral[],
  { accountKeys, beneficiaries }: ExpenseFilters,
  accounts: readonly ExpenseAccount[],
  suppliers: readonly Cliente[],
): ExpenseListing {
  const keyOf = readOnce(beneficiaryKey);
  const chosen = new Set(beneficiaries.map(({ key }) => key));
  const hasAccount = (key: string) => accountKeys.length === 0 || accountKeys.includes(key);
  const hasBeneficiary = ({ beneficiario }: GastoGeneral) =>
    chosen.size === 0 || chosen.has(keyOf(beneficiario));

  const ofAccounts = expenses.filter((expense) => hasAccount(expenseAccountKey(expense)));
  const totals = summarizeExpenses(expenses.filter(hasBeneficiary)).cuentas.map(
    ({ clave, nombre, total, cantidad }) => {
      const account = findExpenseAccount(accounts, clave);
      const label = account?.nombre ?? (nombre || 'Sin cuenta');
      const color = account?.color ?? NEUTRAL_ACCOUNT_COLOR;
      return { key: clave, label, color, count: cantidad, total };
    },
  );
  const counted = totals.filter(({ key }) => hasAccount(key));
  const total = counted.reduce((sum, account) => sum + account.total, 0);
  return {
    rows: ofAccounts.filter(hasBeneficiary),
    total,
    shares: counted
      .filter((account) => account.total > 0)
      .map((account) => ({ ...account, share: total > 0 ? (account.total * 100) / total : 0 })),
    accountOptions: totals,
    beneficiaryOptions: beneficiaryOptionsOf(
      ofAccounts,
      accountKeys.length ? [] : suppliers,
      keyOf,
    ),
  };
}
