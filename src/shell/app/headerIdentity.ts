/*
 * Gathers what a header shows of the user: a name, for which the session's own is the fallback,
 * and the label, colour and icon of the role. Without a session the name is empty.
 */
import type { HeaderIdentity } from '@/controls/app/dashboardIdentity';
import type { RoleCategory } from '@/core/users/roleCategories';
import type { Sesion } from '@/core/users/sessionRecord';
import {
  findUserByIdentifier,
  getUserDisplayName,
  type UserIdentity,
} from '@/core/users/userNames';
import { getRoleDisplay } from '@/shell/login/loginRoles';

export function buildHeaderIdentity(input: {
  session: Sesion | null;
  category: RoleCategory | null;
  effectiveRoleId: string;
  users: readonly UserIdentity[];
}): HeaderIdentity {
  const { session, category, effectiveRoleId, users } = input;
  // The role id comes first, in lower case, so "Vendedor" looks up "vendedor". When it is empty
  // the category serves, with "administrativo" for an admin, and after that the session's role.
  const roleKey =
    effectiveRoleId.toLowerCase() ||
    (category === 'admin' ? 'administrativo' : (category ?? session?.role ?? ''));
  const role = getRoleDisplay(roleKey);
  return {
    displayName: session
      ? getUserDisplayName(
          findUserByIdentifier(users, session.user),
          session.displayName || session.user,
        )
      : '',
    roleLabel: role.label,
    roleColor: role.color,
    roleIcon: role.icon,
  };
}
