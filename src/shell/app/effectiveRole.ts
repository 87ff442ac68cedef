import { getRoleCategory, type RoleCategory } from '@/core/users/roleCategories';
import { findUserByIdentifier, type UserIdentity } from '@/core/users/userNames';
import type { Sesion } from '@/shell/session/sessionRecord';

export interface EffectiveRole {
  /** "" without a session. */
  idRol: string;
  categoria: RoleCategory | null;
}

/** Role of the session user: the one in the user list when it is there, so that a change takes effect at once. */
export function effectiveRole(
  session: Sesion | null,
  users: readonly (UserIdentity & { roleId?: string })[],
): EffectiveRole {
  if (!session) return { idRol: '', categoria: null };
  const listed = findUserByIdentifier(users, session.user)?.roleId;
  const idRol = (listed || session.roleId || session.role).trim();
  return { idRol, categoria: getRoleCategory(idRol) };
}
