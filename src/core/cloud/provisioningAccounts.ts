import { getApps, initializeApp } from 'firebase/app';
import {
  type Auth,
  createUserWithEmailAndPassword,
  deleteUser,
  getAuth,
  initializeAuth,
  inMemoryPersistence,
  signInWithEmailAndPassword,
  signOut,
  type UserCredential,
  updatePassword,
} from 'firebase/auth';
import { firebaseApp } from '@/core/cloud/cloudClient';
import { toLocalAuth } from '@/core/cloud/localCloud';
import { toAuthEmail } from '@/core/cloud/loginAddress';

// Account operations on a second app instance, which leave the signed-in user untouched.
// They are the fallback of `@/core/users/managedAccounts`, which is what screens call.

export interface ProvisionedAccount {
  uid: string;
  authEmail: string;
  /** False when an existing account with the same password was linked. */
  wasCreated: boolean;
}

const APP_NAME = '__quorvel_provisioning__';
const WEAK_PASSWORD = ['auth/invalid-password', 'auth/weak-password'];
const WRONG_CREDENTIALS = [
  'auth/invalid-credential',
  'auth/invalid-login-credentials',
  'auth/wrong-password',
];

/** Keeps its user in memory alone: a reload never finds somebody else's account signed in. */
function provisioningAuth(): Auth {
  const existing = getApps().find((app) => app.name === APP_NAME);
  if (existing) return getAuth(existing);
  const auth = initializeAuth(initializeApp(firebaseApp.options, APP_NAME), {
    persistence: inMemoryPersistence,
  });
  toLocalAuth(auth);
  return auth;
}

async function withProvisioningAuth<T>(work: (auth: Auth) => Promise<T>): Promise<T> {
  const auth = provisioningAuth();
  try {
    return await work(auth);
  } finally {
    await signOut(auth).catch(() => undefined);
  }
}

/** The given sentence in place of a failure with one of the codes; any other failure as it is. */
function reword(error: unknown, codes: readonly string[], sentence: string): unknown {
  const code = (error as { code?: unknown } | null)?.code;
  return codes.includes(String(code)) ? new Error(sentence) : error;
}

async function signInToAccount(
  auth: Auth,
  authEmail: string,
  password: string,
  refusal: string,
): Promise<UserCredential> {
  try {
    return await signInWithEmailAndPassword(auth, authEmail, password);
  } catch (error) {
    throw reword(error, WRONG_CREDENTIALS, refusal);
  }
}

export function provisionAuthAccountLegacy(
  usernameOrEmail: string,
  password: string,
): Promise<ProvisionedAccount> {
  const authEmail = toAuthEmail(usernameOrEmail);
  return withProvisioningAuth(async (auth) => {
    try {
      const { user } = await createUserWithEmailAndPassword(auth, authEmail, password);
      return { uid: user.uid, authEmail, wasCreated: true };
    } catch (error) {
      if ((error as { code?: unknown }).code !== 'auth/email-already-in-use') {
        throw reword(error, WEAK_PASSWORD, 'La contrasena debe tener al menos 6 caracteres.');
      }
    }
    const { user } = await signInToAccount(
      auth,
      authEmail,
      password,
      `La cuenta Auth ${authEmail} ya existe con otra contrasena o pertenece a otro usuario con el mismo alias.`,
    );
    return { uid: user.uid, authEmail, wasCreated: false };
  });
}

export function updateAuthPasswordLegacy(
  usernameOrEmail: string,
  currentPassword: string,
  newPassword: string,
): Promise<{ uid: string; authEmail: string }> {
  const authEmail = toAuthEmail(usernameOrEmail);
  return withProvisioningAuth(async (auth) => {
    const { user } = await signInToAccount(
      auth,
      authEmail,
      currentPassword,
      `No se pudo actualizar la contrasena de ${authEmail} porque la contrasena actual no coincide en Firebase Auth.`,
    );
    try {
      await updatePassword(user, newPassword);
    } catch (error) {
      throw reword(error, WEAK_PASSWORD, 'La nueva contrasena debe tener al menos 6 caracteres.');
    }
    return { uid: user.uid, authEmail };
  });
}

/** An account that doesn't exist counts as deleted. */
export function deleteAuthAccountLegacy(
  usernameOrEmail: string,
  password: string,
): Promise<{ authEmail: string }> {
  const authEmail = toAuthEmail(usernameOrEmail);
  return withProvisioningAuth(async (auth) => {
    try {
      const { user } = await signInToAccount(
        auth,
        authEmail,
        password,
        `No se pudo borrar ${authEmail} en Firebase Auth porque la contrasena almacenada no coincide.`,
      );
      await deleteUser(user);
    } catch (error) {
      if ((error as { code?: unknown }).code !== 'auth/user-not-found') throw error;
    }
    return { authEmail };
  });
}
