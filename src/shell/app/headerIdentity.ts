import type { RoleCategory } from '@/core/users/roleCategories';
import {
  findUserByIdentifier,
  getUserDisplayName,
  type UserIdentity,
} from '@/core/users/userNames';
import { getRoleDisplay, type RoleIcon } from '@/shell/login/loginRoles';
import type { Sesion } from '@/shell/session/sessionRecord';

/** The signed-in user as headers show them. */
export interface HeaderIdentity {
  displayName: string;
  roleLabel: string;
  /** "#rrggbb". */
  roleColor: string;
  roleIcon: RoleIcon;
}

/** For a home that draws its own header. */
export interface DashboardIdentity extends HeaderIdentity {
  /** Address of the application logo. */
  logoSrc: string;
  onLogout(): void;
}

export function buildHeaderIdentity(input: {
  session: Sesion | null;
  category: RoleCategory | null;
  effectiveRoleId: string;
  users: readonly UserIdentity[];
}): HeaderIdentity {
  const { session, category, effectiveRoleId, users } = input;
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
