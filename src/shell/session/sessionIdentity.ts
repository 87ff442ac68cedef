import { doc, getDoc } from 'firebase/firestore';
import { auth, db, waitForAuthReady } from '@/core/cloud/cloudClient';

/** The account that signed in with a password; null while there is none. */
export function signedInAccount() {
  const account = auth.currentUser;
  return account && !account.isAnonymous ? account : null;
}

/** Whether the cloud identity belongs to this active user; rejects while there is no cloud identity. */
export async function verifySessionIdentity(userId: string): Promise<boolean> {
  const id = userId.trim();
  if (!id) return false;
  await waitForAuthReady();
  const account = signedInAccount();
  if (!account) throw new Error('La identidad Firebase todavía no está disponible.');

  const entry = (await getDoc(doc(db, 'auth_users', account.uid))).data();
  return entry !== undefined && entry.active !== false && String(entry.userId ?? '').trim() === id;
}
