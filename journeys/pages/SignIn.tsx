import { signInWithEmailAndPassword } from 'firebase/auth';
import { use } from 'react';
import { auth, setAuthPersistence, waitForAuthReady } from '@/core/cloud/cloudClient';
import { getRoleCategory } from '@/core/users/roleCategories';
import { writeStoredSession } from '@/core/users/sessionRecord';

/** Puts somebody's session into this browser as a sign-in with "Mantener sesión iniciada" would. */
async function signIn(): Promise<void> {
  const given = new URLSearchParams(location.search);
  const text = (name: string) => given.get(name) ?? '';
  await waitForAuthReady();
  await setAuthPersistence(true);
  await signInWithEmailAndPassword(auth, text('address'), text('password'));
  const roleId = text('roleId');
  writeStoredSession(
    { user: text('id'), role: getRoleCategory(roleId), roleId, displayName: text('name') },
    true,
  );
}

const signedIn = signIn();

export default function SignIn() {
  use(signedIn);
  return <p>Signed in</p>;
}
