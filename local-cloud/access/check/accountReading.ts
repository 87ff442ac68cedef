import type { AccessRequest } from '../../contract';
import { findPerson, type ReadDocument, textOf } from '../person';

/** Collections that say which account belongs to whom; everybody sees the own documents only. */
export const ACCOUNT_COLLECTIONS: readonly string[] = ['auth_users', 'usuarios_secretos'];

/** Who manages accounts sees them all. */
export const readsAllAccounts = (caller: AccessRequest['caller'], read: ReadDocument): boolean =>
  findPerson(caller, read)?.holdsAny([
    'usuarios:crear',
    'usuarios:editar',
    'usuarios:eliminar',
    'usuarios:resetear_password',
  ]) ?? false;

/** Documents that name the account, and those that don't exist yet: the login looks for both. */
export function isOwnAccountDocument({ path, before, caller }: AccessRequest): boolean {
  if (!caller) return false;
  if (!before || path === `auth_users/${caller.uid}`) return true;
  const address = textOf(before.authEmail).trim().toLowerCase();
  return before.authUid === caller.uid || (address !== '' && address === caller.email);
}
