import type { ControlExpense } from '@/accounting/screen/control/controlState';
import type { CuentaContable } from '@/accounting/services/accountingRecords';
import { normalizeAccountKey } from '@/accounting/services/accountKey';
import { takesExpenses } from '@/accounting/services/postingAccounts';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { toTrimmedText } from '@/core/text/trimmedText';

/** An entry of configuracion/cuentas_gastos: the account that the company gave an older category. */
export interface ExpenseCategory {
  nombre?: string;
  codigoContable?: string;
}

/** The codes that a limited role may read. Older roles hold the accounts' names. */
export function allowedAccountCodes(
  allowed: readonly string[],
  accounts: readonly CuentaContable[],
): string[] {
  const named = accounts.filter(
    (account) => takesExpenses(account) && allowed.includes(account.name),
  );
  const codes = allowed.filter((entry) => /^\d+$/.test(entry));
  return [...new Set([...codes, ...named.map(({ code }) => code)])];
}

/** Latest first, each with its own account or that of its category. */
export function associateAccounts(
  expenses: readonly GastoGeneral[],
  categories: readonly ExpenseCategory[],
  accounts: readonly CuentaContable[],
): ControlExpense[] {
  const postingCodes = new Set(accounts.filter(takesExpenses).map(({ id }) => id));
  const codeOfName = new Map(
    categories
      .map(
        ({ nombre, codigoContable }) =>
          [normalizeAccountKey(nombre), toTrimmedText(codigoContable)] as const,
      )
      .filter(([, code]) => postingCodes.has(code)),
  );
  return expenses
    .map((expense) => ({
      ...expense,
      fecha: expense.fecha ?? '',
      codigoContableAsociado:
        toTrimmedText(expense.codigoCuentaContable) ||
        (codeOfName.get(normalizeAccountKey(expense.cuentaContable)) ?? ''),
    }))
    .sort((one, other) => Number(other.fecha > one.fecha) - Number(other.fecha < one.fecha));
}
