import { toAuthEmail } from '@/core/cloud/loginAddress';
import type { Usuario } from '@/core/users/userRecords';

/** State of a user's link to the sign-in account; label and detail are empty for "ok". */
export interface AuthLinkHealth {
  state: 'ok' | 'pending' | 'inconsistent' | 'sync_error';
  label: string;
  detail: string;
}

/** Always "ok" for an inactive user and for a viewer who can't manage accounts. */
export function getAuthLinkHealth(user: Usuario, canManageAccounts: boolean): AuthLinkHealth {
  const { username, authUid, authEmail } = user;
  const sound: AuthLinkHealth = { state: 'ok', label: '', detail: '' };
  const inconsistent = (detail: string): AuthLinkHealth => ({
    state: 'inconsistent',
    label: 'Auth inconsistente',
    detail,
  });
  if (!canManageAccounts || user.activo === false) return sound;
  if (!username.trim())
    return {
      state: 'sync_error',
      label: 'Error sincronización',
      detail: 'Usuario sin username válido.',
    };
  if (!authUid && !authEmail)
    return {
      state: 'pending',
      label: 'Auth pendiente',
      detail: 'Aún no tiene cuenta enlazada en Firebase Auth.',
    };
  if (!authUid || !authEmail)
    return inconsistent('El usuario tiene solo una parte del enlace Auth.');
  return authEmail.trim().toLowerCase() === toAuthEmail(username)
    ? sound
    : inconsistent('El correo interno Auth no coincide con el alias del usuario.');
}
