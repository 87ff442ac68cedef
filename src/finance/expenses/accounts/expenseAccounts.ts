import type { CuentaContable } from '@/accounting/services/accountingRecords';
import { takesExpenses, takesLines } from '@/accounting/services/postingAccounts';
import { compareAccountCodes } from '@/accounting/services/storedLedger';
import { toTrimmedText } from '@/core/text/trimmedText';
import {
  EXPENSE_ACCOUNT_COLORS,
  hashAccountColor,
} from '@/finance/expenses/accounts/accountColors';

/** A posting account as pickers offer it. */
export interface ExpenseAccount {
  codigo: string;
  nombre: string;
  /** GASTO also for the liability accounts that debts use. */
  clase: 'GASTO' | 'COSTO';
  /** Names of the parents, the topmost first. */
  rutaPadres: string[];
  profundidad: number;
  /** # and six hexadecimal digits. */
  color: string;
}

export interface ExpenseAccountGroup {
  /** Class, a colon and the label. */
  id: string;
  etiqueta: string;
  cuentas: ExpenseAccount[];
}

/** The topmost first; a chain that loops or breaks off ends there. */
export function parentNamesOf(
  account: CuentaContable,
  byId: ReadonlyMap<string, CuentaContable>,
): string[] {
  const chain = [account];
  let parent = byId.get(account.parentId ?? '');
  while (parent && !chain.includes(parent)) {
    chain.unshift(parent);
    parent = byId.get(parent.parentId ?? '');
  }
  return chain.slice(0, -1).map(({ name }) => name);
}

export function toExpenseAccounts(accounts: readonly CuentaContable[]): ExpenseAccount[] {
  const byId = new Map(accounts.map((account) => [account.id, account]));
  const colorUses = new Map<string, number>();
  for (const account of accounts.filter(takesLines)) {
    const color = toTrimmedText(account.color).toLowerCase();
    if (color) colorUses.set(color, (colorUses.get(color) ?? 0) + 1);
  }
  const colorOf = ({ code, color }: CuentaContable) => {
    const own = toTrimmedText(color);
    if (colorUses.get(own.toLowerCase()) === 1) return own;
    return EXPENSE_ACCOUNT_COLORS[code] ?? hashAccountColor(code);
  };

  return accounts
    .filter(takesExpenses)
    .sort((one, other) => compareAccountCodes(one.code, other.code))
    .map((account) => {
      const rutaPadres = parentNamesOf(account, byId);
      return {
        codigo: account.code,
        nombre: account.name,
        clase: account.accountClass === 'COSTO' ? 'COSTO' : 'GASTO',
        rutaPadres,
        profundidad: rutaPadres.length,
        color: colorOf(account),
      };
    });
}

export function groupExpenseAccounts(accounts: readonly ExpenseAccount[]): ExpenseAccountGroup[] {
  const groups = new Map<string, ExpenseAccountGroup>();
  for (const account of accounts) {
    const etiqueta =
      account.rutaPadres.join(' › ') || (account.clase === 'COSTO' ? 'Costos' : 'Gastos');
    const id = `${account.clase}:${etiqueta}`;
    const group = groups.get(id) ?? { id, etiqueta, cuentas: [] };
    group.cuentas.push(account);
    groups.set(id, group);
  }
  return [...groups.values()];
}

/** The chosen code while it is on offer, else the first one that is. */
export function offeredCode(code: string, offered: readonly ExpenseAccount[]): string {
  return (offered.find(({ codigo }) => codigo === code) ?? offered[0])?.codigo ?? '';
}

/** By code; older expenses and roles hold a name. */
export const findExpenseAccount = (accounts: readonly ExpenseAccount[], key: string | undefined) =>
  accounts.find(({ codigo, nombre }) => codigo === key || nombre === key);

/** The account's name. */
export const expenseAccountLabel = (account: ExpenseAccount): string => account.nombre;
