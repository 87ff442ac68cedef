import { signInWithEmailAndPassword } from 'firebase/auth';
import { doc, getDoc, serverTimestamp } from 'firebase/firestore';
import { auth, db, setAuthPersistence, signOutAuth } from '@/core/cloud/cloudClient';
import { toAuthEmail } from '@/core/cloud/loginAddress';
import { firstFilledText } from '@/core/text/trimmedText';
import { getRoleCategory } from '@/core/users/roleCategories';
import type { Sesion } from '@/core/users/sessionRecord';
import { findUserByFields, getUser } from '@/core/users/userDirectory';
import { saveAuthIndex, writeUserRecord } from '@/core/users/userLifecycle';
import type { Usuario } from '@/core/users/userRecords';
import { roleMatchesSelection } from '@/shell/login/loginRoles';
import { readRoleDocument } from '@/shell/session/loginRole';

/** The person may not sign in; the message says why. The cloud identity has been signed out again. */
class LoginRefusedError extends Error {}

const INACTIVE = 'Este usuario esta inactivo.';
const NOT_LINKED =
  'Usuario autenticado sin perfil enlazado. Un admin debe re-enlazar este usuario en Usuarios.';
const OTHER_ROLE =
  'El rol seleccionado no coincide con el usuario. Para asistente elige Administrativo.';

/** For failures whose cause is no business of the person's. */
export const UNEXPLAINED = 'No fue posible iniciar sesion.';
const WRONG_CREDENTIALS = 'Usuario o contraseña incorrectos.';
const ERROR_TEXTS: Record<string, string> = {
  'auth/user-not-found': WRONG_CREDENTIALS,
  'auth/wrong-password': WRONG_CREDENTIALS,
  'auth/invalid-credential': WRONG_CREDENTIALS,
  'auth/invalid-login-credentials': WRONG_CREDENTIALS,
  'auth/too-many-requests': 'Demasiados intentos. Intenta de nuevo mas tarde.',
  'permission-denied':
    'Sin permiso de perfil. Un admin debe enlazar este usuario (authUid/authEmail) en Usuarios.',
};

const errorCode = (error: unknown): string =>
  error instanceof Error && 'code' in error ? String(error.code) : '';

export function loginErrorText(error: unknown): string {
  if (error instanceof LoginRefusedError) return error.message;
  return ERROR_TEXTS[errorCode(error)] ?? UNEXPLAINED;
}

async function refuse(message: string): Promise<never> {
  await signOutAuth().catch(() => {});
  throw new LoginRefusedError(message);
}

/**
 * Two user names can give the same login address, so a profile that only its name links to the account counts when its
 * credentials name nobody else. A profile or credentials that the account may not read belong to somebody else.
 */
async function findUnlinkedProfile(username: string, uid: string): Promise<Usuario | null> {
  try {
    const found = await findUserByFields([{ field: 'username', value: username }]);
    if (!found) return null;
    const linkedUid = (await getUser(found.id, { includeSecrets: true }))?.data.authUid;
    return !linkedUid || linkedUid === uid ? { ...found.data, id: found.id } : null;
  } catch (error) {
    if (errorCode(error) === 'permission-denied') return null;
    throw error;
  }
}

async function findProfile(account: {
  uid: string;
  authEmail: string;
  username: string;
  indexedUserId: string;
}): Promise<Usuario | null> {
  const { uid, authEmail, username, indexedUserId } = account;
  const linked =
    (indexedUserId ? await getUser(indexedUserId) : null) ??
    (await findUserByFields([
      { field: 'authUid', value: uid },
      { field: 'authEmail', value: authEmail },
    ]));
  return linked ? { ...linked.data, id: linked.id } : findUnlinkedProfile(username, uid);
}

/** The role's name for people; the id when the document is missing or can't be read. */
async function readRoleName(roleId: string): Promise<string> {
  try {
    return (await readRoleDocument(roleId))?.nombre || roleId;
  } catch {
    return roleId;
  }
}

export interface Credentials {
  /** As typed, without blanks around it. */
  username: string;
  password: string;
  /** The chosen role card. */
  cardId: string;
  remember: boolean;
}

export interface SignedIn {
  session: Sesion;
  /**
   * Links account and profile where they aren't yet. To be awaited before the session takes effect: an account without
   * its entry may read nothing. Never rejects.
   */
  linkAccount(): Promise<void>;
}

/**
 * Signs in with the cloud and finds the person's profile and role.
 * Rejects with a `LoginRefusedError`, or with the cloud's own error; `loginErrorText` has the words for both.
 */
export async function signIn(
  credentials: Credentials,
  onProgress: (percent: number) => void,
): Promise<SignedIn> {
  const { username, password, cardId, remember } = credentials;
  const authEmail = toAuthEmail(username);
  const { uid } = (await signInWithEmailAndPassword(auth, authEmail, password)).user;
  // Only now: it takes a remembered sign-in away from the other tabs, which a wrong password mustn't.
  await setAuthPersistence(remember);
  onProgress(16);

  const index = (await getDoc(doc(db, 'auth_users', uid))).data();
  if (index?.active === false) return refuse(INACTIVE);
  const indexedUserId = firstFilledText(index?.userId);
  const profile = await findProfile({ uid, authEmail, username, indexedUserId });
  if (!profile) return refuse(NOT_LINKED);
  if (profile.activo === false) return refuse(INACTIVE);
  onProgress(28);

  const roleId = firstFilledText(profile.roleId);
  const roleName = roleId && (await readRoleName(roleId));
  if (!roleMatchesSelection(roleId, cardId) && !roleMatchesSelection(roleName, cardId)) {
    return refuse(OTHER_ROLE);
  }
  onProgress(40);

  const link = {
    userId: profile.id,
    roleId,
    username: firstFilledText(profile.username, username),
    authEmail,
  };
  const isLinked =
    index !== undefined &&
    index.userId === link.userId &&
    index.roleId === link.roleId &&
    index.username === link.username &&
    firstFilledText(index.authEmail).toLowerCase() === authEmail;

  return {
    session: {
      user: profile.id,
      role: getRoleCategory(roleName),
      roleId,
      displayName: firstFilledText(
        profile.displayName,
        profile.name,
        profile.nombre,
        profile.username,
        profile.id,
      ),
    },
    async linkAccount() {
      if (isLinked) return;
      const entered = saveAuthIndex({ authUid: uid, ...link }).catch((error) =>
        console.warn('[Auth] No fue posible sincronizar el indice de acceso:', error),
      );
      writeUserRecord(
        profile.id,
        { authUid: uid, authEmail, activo: true, updatedAt: serverTimestamp() },
        { merge: true },
      ).catch(() => {});
      if (!index) await entered;
    },
  };
}
