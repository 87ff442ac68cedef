import type { AccessRequest } from '../../contract';
import { findPerson, type ReadDocument, textOf } from '../person';
import { ownsProfile } from './signInLink';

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

/** What the login reads before it has linked the account: the own profile and credentials, and the role. */
export function isReadByLogin(request: AccessRequest): boolean {
  const { path, before, caller, read } = request;
  const [collection = '', id = '', ...deeper] = path.split('/');
  if (!caller || deeper.length > 0) return false;
  // Nothing leads from an account without an entry to its role, so it can't be held to that one.
  if (collection === 'roles') return true;
  if (collection === 'usuarios' && before && ownsProfile(id, before, caller, read)) return true;
  return ['usuarios', 'usuarios_secretos'].includes(collection) && isOwnAccountDocument(request);
}
