import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import { type AdminUser, mergeUserRemuneration } from '@/core/users/adminUsers';
import type { Sesion } from '@/core/users/sessionRecord';
import { findUserByIdentifier, getUserDisplayName } from '@/core/users/userNames';

/** The signed-in user under a readable name; known by the session alone until the user list has arrived. */
export function sessionUser(
  session: Sesion,
  idRol: string,
  users: readonly AdminUser[],
  rules: readonly RemuneracionRule[],
): AdminUser {
  const listed = findUserByIdentifier(users, session.user);
  const name = getUserDisplayName(listed, session.displayName || session.user);
  const named = { username: name, displayName: name, roleId: listed?.roleId || idRol };
  if (listed) return { ...listed, ...named };
  const profile = { id: session.user, ...named };
  return { ...(mergeUserRemuneration([profile], rules)[0] as AdminUser), ...named };
}
