/*
 * Turns the user's role id and the loaded roles into permission checks for the dashboard. The role
 * is looked up by trimmed id, and the checks for one key, several keys or a whole rule all end in
 * roleAllowsAny.
 */
import type { ScreenPermissionRule } from '@/admin/registry/screenPermissionRules';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { roleHasAnyPermission } from '@/core/permissions/permissionPolicy';
import type { Rol } from '@/core/records/rol';
import { toTrimmedText } from '@/core/text/trimmedText';

export interface DashboardPermissions {
  roleId: string;
  /** False while the user's role isn't among the loaded roles. */
  roleFound: boolean;
  role?: Rol;
  rolePermissions: readonly PermissionId[];
  hasFullAccess: boolean;
  /** True for an empty list. */
  roleAllowsAny(ids: readonly PermissionId[]): boolean;
  userHasAny(ids: PermissionId | readonly PermissionId[]): boolean;
  userHasAll(ids: readonly PermissionId[]): boolean;
  passesRule(rule: ScreenPermissionRule): boolean;
}

/** Permission checks by the roles that the App hands to the dashboard. */
export function useDashboardPermissions(
  currentUser: { roleId?: string } | null | undefined,
  roles: readonly Rol[],
): DashboardPermissions {
  'use memo';
  const roleId = toTrimmedText(currentUser?.roleId);
  const role = roleId ? roles.find(({ id }) => toTrimmedText(id) === roleId) : undefined;
  // A role without a proper list counts as one without permissions.
  const rolePermissions = Array.isArray(role?.permissions) ? role.permissions : [];

  // The role is wrapped anew under the trimmed id, so the lookup in roleHasAnyPermission matches
  // even if the stored id has spaces around it.
  const roleAllowsAny = (ids: readonly PermissionId[]) =>
    !ids.length ||
    (role !== undefined &&
      roleHasAnyPermission(roleId, ids, [{ id: roleId, permissions: rolePermissions }]));
  // A blank role id is refused here even for an empty list, which roleAllowsAny alone would let
  // through.
  const userHasAny = (ids: PermissionId | readonly PermissionId[]) =>
    roleId !== '' && roleAllowsAny(typeof ids === 'string' ? [ids] : ids);
  // `every` is true for an empty list, so the role has to be checked first.
  const userHasAll = (ids: readonly PermissionId[]) =>
    role !== undefined && ids.every((id) => roleAllowsAny([id]));

  return {
    roleId,
    roleFound: role !== undefined,
    role,
    rolePermissions,
    hasFullAccess: rolePermissions.includes('admin:full_access'),
    roleAllowsAny,
    userHasAny,
    userHasAll,
    passesRule: (rule) => ('all' in rule ? userHasAll(rule.all) : userHasAny(rule.any)),
  };
}
