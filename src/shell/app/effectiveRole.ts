import { getRoleCategory, type RoleCategory } from '@/core/users/roleCategories';
import type { Sesion } from '@/core/users/sessionRecord';

export interface EffectiveRole {
  /** "" without a session. */
  idRol: string;
  categoria: RoleCategory | null;
}

/** Role of the session user. The session follows the live user list, so a change on the server arrives here at once. */
export function effectiveRole(session: Sesion | null): EffectiveRole {
  if (!session) return { idRol: '', categoria: null };
  const idRol = (session.roleId || session.role).trim();
  return { idRol, categoria: getRoleCategory(idRol) };
}
