import type { PermissionId } from '@/core/permissions/permissionCatalog';
import type { TimestampLike } from '@/core/time/timestamps';

/** Document roles/{id}. */
export interface Rol {
  /** Users refer to it in `roleId`; never changes. */
  id: string;
  nombre: string;
  /** Older roles: the name when `nombre` is missing. */
  name?: string;
  /** May hold legacy keys and, in older roles, "gastos:cuenta:<URI-encoded code>". Check rights through the permission policy, not by looking here. */
  permissions: PermissionId[];
  /** Codes of the accounts whose expenses the role sees with "gastos:ver_por_cuenta". */
  expenseAccounts?: string[];
  updatedAt?: TimestampLike;
}

/** Id for a new role: its name in lower case without accents and signs, blanks as "_", at most 50 characters; may be empty. */
export function roleIdFromName(name: string): string {
  return name
    .trim()
    .toLowerCase()
    .normalize('NFD')
    .replace(/[^a-z0-9\s]/g, '')
    .replace(/\s+/g, '_')
    .slice(0, 50);
}

export const isRoleNamed = (role: Rol, name: string): boolean =>
  role.nombre.trim().toLowerCase() === name.toLowerCase();

export const grantsFullAccess = ({ permissions }: Pick<Rol, 'permissions'>): boolean =>
  permissions.includes('admin:full_access');
