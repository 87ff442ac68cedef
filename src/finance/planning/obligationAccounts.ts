/*
 * Supplies the accounts an obligation can be booked to: expenses and costs for operating
 * commitments, liabilities for debts. It asks for the liability accounts to be added first, then
 * turns the company's chart into sorted options. If the chart cannot be read or yields no option,
 * a chart built in memory takes its place, so the form still has accounts to offer.
 */
import { ensureLiabilityAccounts } from '@/accounting/services/accountingOperations';
import { listAccounts } from '@/accounting/services/accountingReads';
import type { AccountClass, CuentaContable } from '@/accounting/services/accountingRecords';
import { buildAccountingSetup } from '@/accounting/services/accountingSetup';
import { companyIdFromNit } from '@/accounting/services/companyActivation';
import { takesLines } from '@/accounting/services/postingAccounts';
import { compareAccountCodes } from '@/accounting/services/storedLedger';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { NEUTRAL_ACCOUNT_COLOR } from '@/finance/expenses/accounts/accountColors';
import { type ExpenseAccount, parentNamesOf } from '@/finance/expenses/accounts/expenseAccounts';
import type { ObligationAccounts } from '@/finance/planning/obligationForm';

/** The active posting accounts of the given classes. */
function toAccountOptions(
  accounts: readonly CuentaContable[],
  classes: readonly AccountClass[],
): ExpenseAccount[] {
  // Indexes the whole chart, not just the accounts that pass the filter, because a parent that
  // takes no lines still gives its name to the path.
  const byId = new Map(accounts.map((account) => [account.id, account]));
  return accounts
    .filter((account) => takesLines(account) && classes.includes(account.accountClass))
    .sort((one, other) => compareAccountCodes(one.code, other.code))
    .map((account) => {
      // An account without parents gets its class as the path, for example ['PASIVO'].
      const parents = parentNamesOf(account, byId);
      return {
        codigo: account.code,
        nombre: account.name,
        color: account.color || NEUTRAL_ACCOUNT_COLOR,
        clase: account.accountClass === 'COSTO' ? 'COSTO' : 'GASTO',
        rutaPadres: parents.length > 0 ? parents : [account.accountClass],
        profundidad: 0,
      };
    });
}

const optionsOf = (chart: readonly CuentaContable[]): ObligationAccounts => ({
  gastos: toAccountOptions(chart, ['GASTO', 'COSTO']),
  pasivos: toAccountOptions(chart, ['PASIVO']),
});

/** Accounts for operating commitments and for debts; never rejects. */
export async function loadObligationAccounts(companyNit: string): Promise<ObligationAccounts> {
  try {
    // Inside the try, so that an error over the NIT also leads to the base accounts instead of a
    // rejection.
    const companyId = companyIdFromNit(companyNit);
    // Who may not add the accounts of debts still gets those that are there.
    await ensureLiabilityAccounts(companyId).catch(() => {});
    // Read after the step above, so that accounts just added are among the options.
    const own = optionsOf(await listAccounts(companyId));
    // One filled list is enough to use the company's own chart; the other may then be empty.
    if (own.gastos.length + own.pasivos.length > 0) return own;
  } catch {
    // Every chart holds the base accounts.
  }
  return optionsOf(buildAccountingSetup('vista-previa', todayBogotaISODate()).cuentas);
}
