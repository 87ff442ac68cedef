import { buildSettings } from '@/core/cloud/buildSettings';
import { toAuthEmail } from '@/core/cloud/loginAddress';
import {
  deleteAuthAccountLegacy,
  provisionAuthAccountLegacy,
  updateAuthPasswordLegacy,
} from '@/core/cloud/provisioningAccounts';
import { callableErrorCode, callFunction } from '@/core/documents/callables';
import { getErrorText } from '@/core/messages/errorText';

// Sign-in accounts of other users. Failures carry a Spanish message for the user.

export interface ManagedAccountResult {
  uid?: string;
  authEmail?: string;
  /** False when an existing account was linked. */
  wasCreated?: boolean;
  /** Stored on the profile as `authMode`. */
  mode: 'admin-function' | 'legacy-client';
}

export interface ManagedAccountTarget {
  authUid?: string;
  authEmail?: string;
  usernameOrEmail?: string;
}

type AccountData = Omit<ManagedAccountResult, 'mode'>;

const GENERAL_FAILURE = 'No se pudo completar la operación con Firebase Auth.';

/** Codes of a call that found no callable to answer it. */
const MISSING_CALLABLE = ['not-found', 'unavailable', 'deadline-exceeded', 'cancelled'];

/** Texts by which a server says no more than its code. */
const EMPTY_WORDS = [
  'internal',
  'internal error',
  'unknown',
  'invalid-argument',
  'permission-denied',
  'not-found',
];

const MESSAGE_BY_CODE: Record<string, string> = {
  'invalid-argument': 'Los datos enviados a Firebase Auth no son válidos.',
  'permission-denied': 'No tienes permisos para administrar contraseñas.',
  unauthenticated: 'Debes iniciar sesión de nuevo para administrar usuarios.',
  'already-exists': 'La cuenta Auth ya existe y está enlazada con otro usuario.',
};

/** Holds for all three operations until the page loads anew. */
let callablesAreMissing = false;

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '');

function saysMissing(error: unknown): boolean {
  const message = textOf((error as Error).message).toLowerCase();
  return (
    MISSING_CALLABLE.includes(callableErrorCode(error)) ||
    message.includes('not found') ||
    message.includes('unavailable')
  );
}

function wordFailure(error: unknown): string {
  const { message, details } = error as { message?: unknown; details?: unknown };
  const [said, detail] = [textOf(message), textOf(details)];
  const everything = `${detail} ${said}`.toLowerCase();
  if (everything.includes('password') && everything.includes('6')) {
    return 'La contraseña debe tener al menos 6 caracteres.';
  }
  if (detail) return detail;
  if (said && !EMPTY_WORDS.includes(said.toLowerCase())) return said;
  return MESSAGE_BY_CODE[callableErrorCode(error)] ?? GENERAL_FAILURE;
}

/** The server's answer; null when there is no such callable, so that the client has to do it by itself. */
async function callAccountFunction(name: string, payload: object): Promise<AccountData | null> {
  if (!buildSettings.authAdminEnabled || callablesAreMissing) return null;
  try {
    return (await callFunction<AccountData | null>(name, payload)) ?? {};
  } catch (error) {
    if (!saysMissing(error)) throw new Error(wordFailure(error));
    callablesAreMissing = true;
    return null;
  }
}

/** The account in the two ways that the operations name it; an empty text is left out of the payload. */
function nameAccount({ authUid, authEmail, usernameOrEmail }: ManagedAccountTarget) {
  const alias = textOf(usernameOrEmail) || textOf(authEmail);
  const address = textOf(authEmail).toLowerCase() || (alias && toAuthEmail(alias));
  return {
    payload: {
      authUid: textOf(authUid) || undefined,
      authEmail: address || undefined,
      usernameOrEmail: alias || undefined,
    },
    nameForSignIn: address || alias,
  };
}

export async function provisionAuthUser(
  usernameOrEmail: string,
  password: string,
): Promise<ManagedAccountResult> {
  const request = { usernameOrEmail, password: password.trim() };
  const answer = await callAccountFunction('managedAuthProvisionUser', request);
  if (answer) return { ...answer, mode: 'admin-function' };
  const account = await provisionAuthAccountLegacy(usernameOrEmail, request.password);
  return { ...account, mode: 'legacy-client' };
}

export async function updateAuthUserPassword(
  request: ManagedAccountTarget & { currentPassword?: string; newPassword: string },
): Promise<ManagedAccountResult> {
  const { payload, nameForSignIn } = nameAccount(request);
  const newPassword = request.newPassword.trim();
  const currentPassword = textOf(request.currentPassword);

  let refusal: unknown = null;
  try {
    const answer = await callAccountFunction('managedAuthUpdatePassword', {
      ...payload,
      newPassword,
    });
    if (answer) return { ...answer, mode: 'admin-function' };
  } catch (error) {
    refusal = error;
  }

  // Whoever knows the current password may still change it without the server's help.
  if (!currentPassword) {
    throw refusal ?? new Error('Falta la contrasena actual para actualizar Auth en modo legacy.');
  }
  try {
    const account = await updateAuthPasswordLegacy(nameForSignIn, currentPassword, newPassword);
    return { ...account, mode: 'legacy-client' };
  } catch (error) {
    if (!refusal) throw error;
    throw new Error(`${getErrorText(refusal)} Fallback legacy: ${getErrorText(error)}`);
  }
}

export async function deleteAuthUser(
  request: ManagedAccountTarget & { password?: string },
): Promise<ManagedAccountResult> {
  const { payload, nameForSignIn } = nameAccount(request);
  const answer = await callAccountFunction('managedAuthDeleteUser', payload);
  if (answer) return { ...answer, mode: 'admin-function' };
  const password = textOf(request.password);
  if (!password) throw new Error('Falta la contrasena base para eliminar Auth en modo legacy.');
  const account = await deleteAuthAccountLegacy(nameForSignIn, password);
  return { ...account, mode: 'legacy-client' };
}
