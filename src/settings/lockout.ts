import { isSuperAdminRole, type RolePermissions } from '@/core/permissions/permissionPolicy';
import type { Usuario } from '@/core/users/userRecords';

interface Company {
  users: readonly Pick<Usuario, 'roleId' | 'activo'>[];
  roles: readonly RolePermissions[];
}

const hasAdministrator = ({ users, roles }: Company) =>
  users.some(({ roleId, activo }) => activo !== false && isSuperAdminRole(roleId, roles));

/** Why the change can't be made: it takes full access from its last active user, and no screen could give it back. */
export function lockoutProblem(now: Company, change: Partial<Company>): string {
  return hasAdministrator(now) && !hasAdministrator({ ...now, ...change })
    ? 'Ningún usuario activo quedaría con acceso total. Asígnalo antes a otro usuario.'
    : '';
}
