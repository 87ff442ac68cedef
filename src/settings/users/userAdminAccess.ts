import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { isSuperAdminRole, roleIdHasAnyPermission } from '@/core/permissions/permissionPolicy';
import { grantsFullAccess, type Rol } from '@/core/records/rol';
import type { Usuario } from '@/core/users/userRecords';

/** What the signed-in user may do on the users screen. */
export interface UserAdminAccess {
  hasFullAccess: boolean;
  canView: boolean;
  canCreate: boolean;
  canEdit: boolean;
  canDeactivate: boolean;
  canResetPasswords: boolean;
  canManageAccounts: boolean;
  canDeletePermanently: boolean;
  /** May change passwords and nothing else. */
  passwordOnly: boolean;
  /** Roles with full access only for somebody who has it. */
  assignableRoles: Rol[];
  /** The user's role has full access: only somebody who has it too may touch the user. */
  isProtectedUser(user: Usuario): boolean;
}

/** Nothing is allowed without a user or with an empty role list. */
export function userAdminAccess(
  currentUser: Usuario | null,
  roles: readonly Rol[],
): UserAdminAccess {
  const may = (key: PermissionId) => roleIdHasAnyPermission(currentUser?.roleId, [key], roles);
  const hasFullAccess = isSuperAdminRole(currentUser?.roleId, roles);
  const canEdit = may('usuarios:editar');
  const canDeactivate = may('usuarios:eliminar');
  const canResetPasswords = may('usuarios:resetear_password');
  const canManageAccounts = canEdit || canResetPasswords;
  return {
    hasFullAccess,
    canView: may('usuarios:ver'),
    canCreate: may('usuarios:crear'),
    canEdit,
    canDeactivate,
    canResetPasswords,
    canManageAccounts,
    canDeletePermanently: canDeactivate && canManageAccounts,
    passwordOnly: canResetPasswords && !canEdit,
    assignableRoles: roles.filter((role) => hasFullAccess || !grantsFullAccess(role)),
    isProtectedUser: ({ roleId }) => isSuperAdminRole(roleId, roles),
  };
}
