import type { CuentaContable } from '@/accounting/services/accountingRecords';
import {
  getAllowedExpenseAccounts,
  isExpenseAccountRestricted,
} from '@/core/permissions/permissionPolicy';
import type { Person } from '../../access/person';
import { CallableError, type Transaction } from '../../contract';
import { openBooks } from '../ledger/books';
import { baseAccountsOf } from '../ledger/chart';
import { textsOf } from '../orders/fieldReaders';

const BASE_ACCOUNTS = baseAccountsOf('vista-previa');

/** In the company's chart or, while it has none, in the base chart. */
export function findAccount(tx: Transaction, code: string): CuentaContable | undefined {
  const books = openBooks(tx);
  return books ? books.account(code) : BASE_ACCOUNTS.find((account) => account.code === code);
}

/** Refuses a role that is limited to other accounts. `names` are the code and the names of one account. */
export function requireAllowedAccount(
  tx: Transaction,
  person: Person,
  names: readonly string[],
): void {
  const role = person.roleId ? tx.get(`roles/${person.roleId}`) : null;
  const permissions = textsOf(role?.permissions);
  if (person.fullAccess || !isExpenseAccountRestricted(permissions)) return;
  const expenseAccounts = textsOf(role?.expenseAccounts);
  const allowed = getAllowedExpenseAccounts({ id: person.roleId, permissions, expenseAccounts });
  if (!names.some((name) => allowed.includes(name))) {
    throw new CallableError(
      'permission-denied',
      'Tu rol no tiene autorizada esta cuenta contable.',
    );
  }
}
