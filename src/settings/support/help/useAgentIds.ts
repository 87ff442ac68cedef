import { useEffect, useRef } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import type { RolePermissions } from '@/core/permissions/permissionPolicy';
import type { AdminUser } from '@/core/users/adminUsers';
import { listUsers } from '@/core/users/userDirectory';
import { readAllRoles } from '@/settings/support/help/reporterService';
import { listSupportAgents } from '@/settings/support/supportAgents';

export type FindAgentIds = () => Promise<string[]>;

/** Who may not see roles is handed the own one alone, so all are read here once; `knownRoles` serve when that fails. */
export function useAgentIds(
  users: readonly AdminUser[],
  knownRoles: readonly RolePermissions[],
): FindAgentIds {
  const allRoles = useRef<Promise<RolePermissions[] | null>>(null);
  useEffect(() => {
    allRoles.current = readAllRoles().catch((error) => {
      console.warn('[Soporte] roles not read:', error);
      return null;
    });
  }, []);
  const awaitsUsers = useIsAwaited('users');
  return async () => {
    // A case that is sent early would be announced to nobody.
    const people = awaitsUsers ? await listUsers((user) => user) : users;
    return listSupportAgents(people, (await allRoles.current) ?? knownRoles).map(({ id }) => id);
  };
}
