/*
 * Narrows the chart of accounts: active posting accounts take lines, and of these the expense and
 * cost classes take expenses.
 */
import type { CuentaContable } from '@/accounting/services/accountingRecords';

export const takesLines = ({ active, allowsPosting }: CuentaContable): boolean =>
  Boolean(active && allowsPosting);

export const takesExpenses = (account: CuentaContable): boolean =>
  takesLines(account) && (account.accountClass === 'GASTO' || account.accountClass === 'COSTO');
