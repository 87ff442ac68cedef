/*
 * Saves a form in a fixed order: the sign-in account, then the profile, then the index entry that
 * ties the two together. The later writes use the uid and address that the account step returned,
 * and a step that fails rejects the promise before the next one starts. Creating a user always
 * goes through the account, while an edit touches it only when a password was typed.
 */
import { toAuthEmail } from '@/core/cloud/loginAddress';
import {
  type ManagedAccountResult,
  provisionAuthUser,
  updateAuthUserPassword,
} from '@/core/users/managedAccounts';
import { saveAuthIndex, saveUser } from '@/core/users/userLifecycle';
import type { Usuario } from '@/core/users/userRecords';
import { toProfileFields, toUserForm, type UserForm } from '@/settings/users/userForm';

// The account comes first: when the profile fails behind it, saving again takes the same account.

/** Gives the notice of success. */
export async function createUserWithAccount(form: UserForm): Promise<string> {
  const fields = toProfileFields(form);
  const { username, roleId } = fields;
  const account = await provisionAuthUser(username, form.password);
  const { uid: authUid, authEmail, mode: authMode } = account;
  const userId = await saveUser({
    ...fields,
    id: `u-${Date.now()}`,
    authUid,
    authEmail,
    authMode,
    activo: true,
  });
  await saveAuthIndex({
    authUid: authUid ?? '',
    authEmail: authEmail ?? '',
    userId,
    roleId,
    username,
  });
  // Only an explicit false means that an existing account was linked; a missing flag gives the
  // plain notice.
  return account.wasCreated === false
    ? 'Usuario enlazado a Auth y creado exitosamente.'
    : 'Usuario creado exitosamente.';
}

/**
 * Chooses by the stored link: without an authUid an account is provisioned, so a user who had none
 * gets one with the first password set in an edit.
 */
function setPassword(
  user: Usuario,
  username: string,
  newPassword: string,
): Promise<ManagedAccountResult> {
  const { authUid } = user;
  if (!authUid) return provisionAuthUser(username, newPassword);
  const authEmail = user.authEmail || toAuthEmail(username);
  return updateAuthUserPassword({ authUid, authEmail, usernameOrEmail: username, newPassword });
}

/** Lays what was typed over the user as stored now, so that a colleague's change of another field stays. */
export async function saveUserEdit(
  user: Usuario | undefined,
  typed: Partial<UserForm>,
  passwordOnly: boolean,
): Promise<void> {
  if (!user) throw new Error('Usuario no encontrado.');
  const form = { ...toUserForm(user), ...typed };
  const fields = toProfileFields(form);
  const { username, roleId } = fields;
  // The form built from the stored user has an empty password, so this stays null unless one was
  // typed.
  const account = form.password.trim() ? await setPassword(user, username, form.password) : null;
  const authUid = account?.uid ?? user.authUid;
  const authEmail = account?.authEmail || user.authEmail || toAuthEmail(username);
  // Without a uid the link fields are left out of the write altogether, and no index entry is
  // saved below.
  const link = authUid ? { authUid, authEmail, authMode: account?.mode ?? user.authMode } : {};
  const active = user.activo !== false;
  // With passwordOnly the profile fields stay out, and just the link, the id and the active flag
  // are written.
  await saveUser({ ...(passwordOnly ? {} : fields), ...link, id: user.id, activo: active });
  if (authUid)
    await saveAuthIndex({ authUid, authEmail, userId: user.id, roleId, username, active });
}
