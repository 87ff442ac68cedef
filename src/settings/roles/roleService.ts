/*
 * Writes roles to Firestore and loads the expense accounts that a role can be limited to. Creation
 * goes through a transaction so that an id already in use isn't overwritten, while saving upserts
 * the whole set of grants under a known id.
 */
import { doc, getDoc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { upsertDocument } from '@/core/documents/documentServices';
import { transact } from '@/core/documents/transactions';
import { expandPermissionAliases } from '@/core/permissions/permissionCatalog';
import { readStoredSettings } from '@/core/records/storedConfiguration';
import { distinctTexts } from '@/core/text/trimmedText';
import type { ExpenseAccount } from '@/finance/expenses/accounts/expenseAccounts';
import { loadExpenseAccounts } from '@/finance/expenses/accounts/loadExpenseAccounts';
import type { RoleGrants } from '@/settings/roles/roleGrants';

/** False when the id is another role's, which the list on the screen may not show yet. */
export function createRole(id: string, nombre: string): Promise<boolean> {
  return transact(async (transaction) => {
    // Read inside the transaction, so that the check for an existing role and the write below hold
    // together even if two people create the same id at once.
    const stored = await transaction.get(doc(db, 'roles', id));
    // An empty role of this very name is an earlier try whose answer was lost.
    if (stored.exists())
      return stored.get('nombre') === nombre && !stored.get('permissions')?.length;
    transaction.set(stored.ref, {
      id,
      nombre,
      permissions: [],
      expenseAccounts: [],
      updatedAt: serverTimestamp(),
    });
    return true;
  });
}

/**
 * Aliases are expanded and repeated accounts dropped here, so callers can pass the editor's grants
 * as they are.
 */
export async function saveRole(id: string, nombre: string, grants: RoleGrants): Promise<void> {
  const permissions = expandPermissionAliases(grants.permissions);
  await upsertDocument(
    { id, nombre, permissions, expenseAccounts: distinctTexts(grants.accounts) },
    'roles',
  );
}

export async function loadCompanyExpenseAccounts(): Promise<ExpenseAccount[]> {
  // The accounts depend on the company's tax number, which is kept in the app settings, so that
  // document has to be read first.
  const stored = await getDoc(doc(db, 'configuracion', 'ajustesApp'));
  return loadExpenseAccounts(readStoredSettings(stored.get('settings')).companyNit ?? '');
}
