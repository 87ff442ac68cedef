import { collection, deleteField, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import { getUser } from '@/core/users/userDirectory';
import type { Usuario } from '@/core/users/userRecords';

export interface AuthIndexEntry {
  authUid: string;
  userId: string;
  roleId: string;
  username?: string;
  authEmail: string;
  /** True when not given. */
  active?: boolean;
}

const profileOf = (id: string) => doc(db, 'usuarios', id);
const secretOf = (id: string) => doc(db, 'usuarios_secretos', id);
const indexEntryOf = (authUid: string) => doc(db, 'auth_users', authUid);

const toAddress = (value: unknown) => (typeof value === 'string' ? value.trim().toLowerCase() : '');

/**
 * Splits the payload over usuarios and usuarios_secretos; a password is never stored. Both documents are written
 * together or not at all.
 */
export async function writeUserRecord(
  id: string,
  payload: object,
  { merge }: { merge: boolean },
): Promise<void> {
  const userId = requireDocumentId(id);
  const profile: Record<string, unknown> = {};
  const secret: Record<string, unknown> = {};
  /** A document that is replaced loses its other fields anyway, and the database takes no removals there. */
  const remove = (fields: Record<string, unknown>, key: string) => {
    if (merge) fields[key] = deleteField();
  };
  for (const [key, value] of Object.entries(payload)) {
    if (key === 'password') {
      remove(profile, key);
      remove(secret, key);
    } else if (value === undefined) {
      // Says nothing about the stored value.
    } else if (key === 'authUid' || key === 'authEmail') {
      secret[key] = key === 'authEmail' && typeof value === 'string' ? toAddress(value) : value;
      remove(profile, key);
    } else {
      profile[key] = stripUndefinedDeep(value);
    }
  }

  const action = merge ? 'merge' : 'replace';
  const writes: DocumentWrite[] = [];
  const hasMembers = (fields: object) => Object.keys(fields).length > 0;
  if (hasMembers(profile) || !merge) {
    writes.push({ action, document: profileOf(userId), fields: profile });
  }
  if (hasMembers(secret)) writes.push({ action, document: secretOf(userId), fields: secret });
  await writeAtomically(writes);
}

/** Merges the record and gives its id; a record without an id becomes a new user. */
export async function saveUser({ id, ...user }: Partial<Usuario>): Promise<string> {
  const userId = id ? requireDocumentId(id) : doc(collection(db, 'usuarios')).id;
  await writeUserRecord(
    userId,
    {
      ...user,
      authEmail: toAddress(user.authEmail) || undefined,
      activo: user.activo !== false,
      updatedAt: serverTimestamp(),
      ...(id ? {} : { createdAt: serverTimestamp() }),
      // Removes what an older record may still hold.
      password: null,
    },
    { merge: true },
  );
  return userId;
}

/** Rejects with "Indice Auth incompleto." when one of the four required texts is empty. */
export async function saveAuthIndex(entry: AuthIndexEntry): Promise<void> {
  const { authUid, userId, roleId, username = '', active } = entry;
  const authEmail = toAddress(entry.authEmail);
  if (!authUid || !userId || !roleId || !authEmail) throw new Error('Indice Auth incompleto.');
  const isActive = active !== false;
  const fields = { userId, roleId, username, authEmail, active: isActive };
  await writeAtomically([
    {
      action: 'merge',
      document: indexEntryOf(authUid),
      fields: { ...fields, updatedAt: serverTimestamp() },
    },
  ]);
}

/** Profile and index entry change together, or a deactivated user could still sign in. */
async function setActive(id: string, active: boolean): Promise<void> {
  const user = await getUser(id, { includeSecrets: true });
  if (!user) return;
  const { authUid, roleId = '', username = '' } = user.data;
  const authEmail = toAddress(user.data.authEmail);
  const writes: DocumentWrite[] = [
    {
      action: 'merge',
      document: profileOf(id),
      fields: {
        activo: active,
        deletedAt: active ? deleteField() : serverTimestamp(),
        updatedAt: serverTimestamp(),
      },
    },
  ];
  if (authUid) {
    writes.push({
      action: 'merge',
      document: indexEntryOf(authUid),
      fields: {
        userId: id,
        roleId,
        username,
        // Reactivating keeps the address that the entry has.
        ...(authEmail || !active ? { authEmail } : {}),
        active,
        updatedAt: serverTimestamp(),
      },
    });
  }
  await writeAtomically(writes);
}

export function deactivateUser(id: string): Promise<void> {
  return setActive(id, false);
}

export function reactivateUser(id: string): Promise<void> {
  return setActive(id, true);
}

/** Deletes the sign-in account first; when that fails, everything else stays. */
export async function deleteUserPermanently(id: string): Promise<void> {
  const user = await getUser(id, { includeSecrets: true });
  if (!user) return;
  const { authUid, authEmail, username } = user.data;
  if (authUid || authEmail) {
    // Fetched here, since the login links accounts through this module.
    const { deleteAuthUser } = await import('@/core/users/managedAccounts');
    await deleteAuthUser({ authUid, authEmail, usernameOrEmail: (authEmail || username)?.trim() });
  }
  const documents = [profileOf(id), secretOf(id), ...(authUid ? [indexEntryOf(authUid)] : [])];
  await writeAtomically(documents.map((document) => ({ action: 'delete', document })));
}
