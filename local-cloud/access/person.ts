import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { isSuperAdminRole, roleHasAnyPermission } from '@/core/permissions/permissionPolicy';
import { CallableError, type Caller, type Fields, type Value } from '../contract';

/** Reads a document of the moment, such as a transaction's `get`. */
export type ReadDocument = (path: string) => Fields | null;

/** The active user behind a sign-in account. */
export interface Person {
  uid: string;
  /** The account's login address. */
  email: string;
  /** Id of the profile in `usuarios`. */
  userId: string;
  /** Display name. */
  name: string;
  roleId: string;
  profile: Fields;
  fullAccess: boolean;
  holdsAny(keys: readonly PermissionId[]): boolean;
  /** Refuses who holds none of the keys; `what` completes "No tienes permiso para …". */
  requireAny(keys: readonly PermissionId[], what: string): void;
}

export const textOf = (value: Value | undefined): string =>
  typeof value === 'string' ? value : '';

/** The account's `auth_users` entry leads to the profile, the profile's role to the keys; null for anybody inactive. */
export function findPerson(caller: Caller | null, read: ReadDocument): Person | null {
  if (!caller || caller.anonymous) return null;
  const entry = read(`auth_users/${caller.uid}`);
  const userId = textOf(entry?.userId);
  if (!entry || entry.active === false || !userId) return null;
  const profile = read(`usuarios/${userId}`);
  if (!profile || profile.activo === false) return null;

  const roleId = textOf(profile.roleId);
  const permissions = roleId ? read(`roles/${roleId}`)?.permissions : undefined;
  const roles = [
    { id: roleId, permissions: Array.isArray(permissions) ? permissions.map(textOf) : [] },
  ];
  const holdsAny = (keys: readonly PermissionId[]) => roleHasAnyPermission(roleId, keys, roles);
  return {
    uid: caller.uid,
    email: caller.email,
    userId,
    name:
      textOf(profile.displayName) || textOf(profile.nombre) || textOf(profile.username) || userId,
    roleId,
    profile,
    fullAccess: isSuperAdminRole(roleId, roles),
    holdsAny,
    requireAny(keys, what) {
      if (!holdsAny(keys))
        throw new CallableError('permission-denied', `No tienes permiso para ${what}.`);
    },
  };
}

/** For callables: who asks, or a refusal. `tx` is the transaction in which the work is done. */
export function requirePerson(caller: Caller | null, tx: { get: ReadDocument }): Person {
  if (!caller || caller.anonymous) {
    throw new CallableError('unauthenticated', 'Debes iniciar sesión de nuevo.');
  }
  const person = findPerson(caller, (path) => tx.get(path));
  if (!person)
    throw new CallableError(
      'permission-denied',
      'Tu usuario está inactivo o no tiene un perfil enlazado.',
    );
  return person;
}
