import { listAccounts } from '@/accounting/services/accountingReads';
import { buildAccountingSetup } from '@/accounting/services/accountingSetup';
import { companyIdFromNit } from '@/accounting/services/companyActivation';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import {
  type ExpenseAccount,
  toExpenseAccounts,
} from '@/finance/expenses/accounts/expenseAccounts';

/** Never rejects; gives the accounts of the base chart while the company has none. */
export async function loadExpenseAccounts(companyNit: string): Promise<ExpenseAccount[]> {
  try {
    const own = toExpenseAccounts(await listAccounts(companyIdFromNit(companyNit)));
    if (own.length > 0) return own;
  } catch {
    // Without a real NIT or a readable chart, expenses are still recorded: every chart holds the base accounts.
  }
  return toExpenseAccounts(buildAccountingSetup('vista-previa', todayBogotaISODate()).cuentas);
}
