import type { DocumentData } from 'firebase/firestore';
import type { Rol } from '@/core/records/rol';
import { isSessionRemembered } from '@/core/users/sessionRecord';

const CACHE_PREFIX = 'app_assigned_role_v1:';
/** Signing out removes every key that begins with "app_cached_". */
const DEVICE_PREFIX = 'app_cached_assigned_role_v1:';

const texts = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((entry) => typeof entry === 'string') : [];

export function normalizeRole(document: { id: string } & DocumentData): Rol {
  const { expenseAccounts, ...fields } = document;
  return {
    ...fields,
    id: document.id,
    nombre: String(document.nombre || document.name || document.id),
    permissions: texts(document.permissions) as Rol['permissions'],
    ...(Array.isArray(expenseAccounts) && { expenseAccounts: texts(expenseAccounts) }),
  };
}

// The session user's role, kept for the browser tab so that a reload needn't wait for it. With a remembered session
// the device keeps it too: on a line that hangs, a new tab would wait half a minute.

export function readCachedAssignedRole(roleId: string): Rol | null {
  if (!roleId) return null;
  try {
    const onDevice = isSessionRemembered() ? localStorage.getItem(DEVICE_PREFIX + roleId) : null;
    const cached = JSON.parse(sessionStorage.getItem(CACHE_PREFIX + roleId) ?? onDevice ?? 'null');
    return cached?.id === roleId ? normalizeRole(cached) : null;
  } catch {
    return null;
  }
}

export function writeCachedAssignedRole(role: Rol): void {
  try {
    sessionStorage.setItem(CACHE_PREFIX + role.id, JSON.stringify(role));
    if (isSessionRemembered()) localStorage.setItem(DEVICE_PREFIX + role.id, JSON.stringify(role));
  } catch {
    // The role is then read again after a reload.
  }
}

export function forgetCachedAssignedRole(roleId: string): void {
  try {
    sessionStorage.removeItem(CACHE_PREFIX + roleId);
    localStorage.removeItem(DEVICE_PREFIX + roleId);
  } catch {
    // Without storage nothing was kept.
  }
}
