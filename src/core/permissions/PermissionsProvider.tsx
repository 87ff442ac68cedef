/*
 * Turns a role id and the role list into the one value that screens read through the context. The
 * provider trims the id, `describePermissions` finds the role and binds the policy functions to
 * it, and the context hands the result down. The checks by key wait for `ready`; `hasFullAccess`,
 * `canViewAllExpenseAccounts` and the account set come straight from the role.
 */
import type { ReactNode } from 'react';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import {
  EXPENSE_VIEW_PERMISSIONS,
  getAllowedExpenseAccounts,
  isExpenseAccountRestricted,
  type RolePermissions,
  roleHasPermission,
} from '@/core/permissions/permissionPolicy';
import { type PermissionContextValue, PermissionsContext } from '@/core/permissions/usePermissions';

export interface PermissionsProviderProps {
  roleId: string;
  roles?: readonly RolePermissions[];
  /** True when not given. */
  ready?: boolean;
  children: ReactNode;
}

/**
 * Shared, so that missing `roles` are the same array on each render; a `[]` in the parameter list
 * would be a new one each time.
 */
const NO_ROLES: readonly RolePermissions[] = [];

function describePermissions(
  roleId: string,
  roles: readonly RolePermissions[],
  ready: boolean,
): PermissionContextValue {
  const role = roles.find(({ id }) => String(id ?? '').trim() === roleId);
  const permissions = Array.isArray(role?.permissions) ? (role.permissions as PermissionId[]) : [];
  // An empty id is refused here because a stored role whose id is '' would otherwise match it.
  const has = (id: PermissionId) => ready && roleId !== '' && roleHasPermission(roleId, id, roles);
  const hasAny = (ids: readonly PermissionId[]) => ids.some(has);
  return {
    roleId,
    permissions,
    ready,
    has,
    hasAny,
    hasAll: (ids) => ids.every(has),
    hasFullAccess: permissions.includes('admin:full_access'),
    canAccessExpenses: hasAny(EXPENSE_VIEW_PERMISSIONS),
    canViewAllExpenseAccounts: !isExpenseAccountRestricted(permissions),
    allowedExpenseAccounts: new Set(getAllowedExpenseAccounts(role)),
  };
}

export function PermissionsProvider({
  roleId,
  roles = NO_ROLES,
  ready = true,
  children,
}: PermissionsProviderProps): ReactNode {
  const value = describePermissions(String(roleId ?? '').trim(), roles, ready);
  return <PermissionsContext value={value}>{children}</PermissionsContext>;
}
