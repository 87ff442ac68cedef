import { normalizeAccountKey } from '@/accounting/services/accountKey';
import { isRecord } from '@/core/documents/fieldKinds';
import { parseExpenseAmount } from '@/finance/expenses/list/expenseClassification';

/**
 * Document configuracion/presupuestos_mensuales: by month (YYYY-MM) the pesos budgeted for each account code.
 * Holds nothing else.
 */
export type PresupuestosMensuales = Record<string, Record<string, number>>;

const MONTH = /^(\d{4})-(\d{2})$/;

export const isAccountCode = (key: string): boolean => /^\d{2,12}$/.test(key);

/** Pesos, at least 0: the number, else the digits of the text. */
export const parseBudgetAmount = (value: unknown): number => Math.max(0, parseExpenseAmount(value));

/** Keeps only months and accounts that can be read. */
export function normalizeMonthlyBudgets(value: unknown): PresupuestosMensuales {
  const budgets: PresupuestosMensuales = {};
  for (const [month, accounts] of Object.entries(isRecord(value) ? value : {})) {
    if (!MONTH.test(month) || !isRecord(accounts)) continue;
    budgets[month] = Object.fromEntries(
      Object.entries(accounts)
        .filter(([account]) => account.trim())
        .map(([account, amount]) => [account.trim(), parseBudgetAmount(amount)]),
    );
  }
  return budgets;
}

/** `account` is a code or a name, `month` YYYY-MM; `configurado` is true for a budget above 0. */
export function getAccountMonthlyBudget(
  budgets: PresupuestosMensuales,
  month: string,
  account: string,
): { configurado: boolean; monto: number } {
  const wanted = normalizeAccountKey(account);
  const entry = Object.entries(budgets[month] ?? {}).find(
    ([key]) => normalizeAccountKey(key) === wanted,
  );
  const monto = parseBudgetAmount(entry?.[1]);
  return { configurado: monto > 0, monto };
}

/** First and last day of a month written YYYY-MM; null for any other text. */
export function getMonthDateRange(month: string): { start: string; end: string } | null {
  const [, year = 0, number = 0] = MONTH.exec(month)?.map(Number) ?? [];
  if (number < 1 || number > 12) return null;
  const lastDay = new Date(Date.UTC(year, number, 0)).getUTCDate();
  return { start: `${month}-01`, end: `${month}-${lastDay}` };
}
