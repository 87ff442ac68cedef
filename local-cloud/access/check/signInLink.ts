import { toAuthEmail } from '@/core/cloud/loginAddress';
import type { AccessRequest, Caller, Fields } from '../../contract';
import { type ReadDocument, textOf } from '../person';
import { alteredFields } from './conditions';

const PROFILE_FIELDS = ['activo', 'updatedAt', 'authUid', 'authEmail', 'password'];
const ENTRY_FIELDS = ['userId', 'roleId', 'username', 'authEmail', 'active', 'updatedAt'];

/** Whether the profile is the account's: by its credentials, and while these name nobody by its user name. */
export function ownsProfile(
  userId: string,
  profile: Fields,
  caller: Caller,
  read: ReadDocument,
): boolean {
  const credentials = read(`usuarios_secretos/${userId}`);
  const uid = textOf(credentials?.authUid);
  if (uid) return uid === caller.uid;
  const address = textOf(credentials?.authEmail).trim().toLowerCase();
  if (address) return address === caller.email;
  const username = textOf(profile.username);
  return username !== '' && toAuthEmail(username) === caller.email;
}

/** Whether the account leads to another profile that still exists: a name alike never takes it elsewhere. */
function isTaken(linkedId: string, userId: string, read: ReadDocument): boolean {
  return linkedId !== '' && linkedId !== userId && read(`usuarios/${linkedId}`) !== null;
}

/** Signing in writes the link between account and profile, without any key: who signs in may have none yet. */
export function isSignInLink({ path, before, after, caller, read }: AccessRequest): boolean {
  const [collection, id = '', ...deeper] = path.split('/');
  if (!caller?.email || !after || deeper.length > 0) return false;
  const entry = read(`auth_users/${caller.uid}`);
  if (entry?.active === false) return false;

  const userId = collection === 'auth_users' ? textOf(after.userId) : id;
  const profile = userId ? read(`usuarios/${userId}`) : null;
  if (!profile || profile.activo === false) return false;
  if (isTaken(textOf(entry?.userId), userId, read)) return false;
  if (!ownsProfile(userId, profile, caller, read)) return false;

  const altered = alteredFields(before, after);
  const altersOnly = (fields: readonly string[]) => altered.every((name) => fields.includes(name));
  switch (collection) {
    case 'usuarios_secretos':
      return (
        altersOnly(['authUid', 'authEmail']) &&
        after.authUid === caller.uid &&
        after.authEmail === caller.email
      );
    case 'usuarios':
      return (
        altersOnly(PROFILE_FIELDS) &&
        after.activo === true &&
        ['authUid', 'authEmail', 'password'].every((name) => !(name in after))
      );
    case 'auth_users':
      return (
        id === caller.uid &&
        altersOnly(ENTRY_FIELDS) &&
        after.roleId === textOf(profile.roleId) &&
        after.username === (textOf(profile.username) || after.username) &&
        after.authEmail === caller.email &&
        after.active === true
      );
    default:
      return false;
  }
}
