import { getRoleCategory, type RoleCategory } from '@/core/users/roleCategories';
import { getPreselectedLoginRole } from '@/shell/login/distribution';

/** Whether this build of the client admits users of the role. */
export function isRoleAllowedInBuild(category: RoleCategory, _roleId: string): boolean {
  const card = getPreselectedLoginRole();
  return card === null || getRoleCategory(card) === category;
}
