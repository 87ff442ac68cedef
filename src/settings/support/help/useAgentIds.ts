import { useEffect, useRef } from 'react';
import type { RolePermissions } from '@/core/permissions/permissionPolicy';
import type { AdminUser } from '@/core/users/adminUsers';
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
  return async () =>
    listSupportAgents(users, (await allRoles.current) ?? knownRoles).map(({ id }) => id);
}
