/*
 * Gives all roles, live, to someone whose own role holds a role or user permission, and just the
 * own role to others, for whom no listener runs. `set` changes the list in memory until new data
 * replaces it.
 */
import { type Dispatch, type SetStateAction, useState } from 'react';
import { ROLES_COLLECTION } from '@/core/documents/collections';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import type { Rol } from '@/core/records/rol';
import { normalizeRole } from '@/shell/session/assignedRole';

/** Who holds one of them sees all roles. */
const ROLE_LIST_PERMISSIONS: readonly PermissionId[] = [
  'admin:full_access',
  'roles:ver',
  'roles:crear',
  'roles:editar',
  'roles:eliminar',
  'usuarios:ver',
  'usuarios:crear',
  'usuarios:editar',
  'usuarios:eliminar',
  'usuarios:resetear_password',
];

/** All roles for those who may see them, else the own role alone. */
export function useSharedRoles(
  hasSession: boolean,
  ownRole: Rol | null,
): { roles: Rol[]; isAwaited: boolean; set: Dispatch<SetStateAction<Rol[]>> } {
  const maySeeAll =
    ownRole?.permissions.some((permission) => ROLE_LIST_PERMISSIONS.includes(permission)) ?? false;
  const { data, loading } = useCollectionListener(ROLES_COLLECTION, normalizeRole, {
    orderByField: 'nombre',
    enabled: hasSession && maySeeAll,
  });
  const [held, setHeld] = useState({ data, list: data });
  // Compared by identity during the render, so a stale list is not painted. `data` must stay the
  // same array between answers, or this would loop.
  if (held.data !== data) setHeld({ data, list: data });

  const listed = maySeeAll ? held.list : [];
  // The own role also fills in while the full list is empty, so `roles` can hold one entry with
  // isAwaited still true.
  const roles = listed.length ? listed : ownRole ? [ownRole] : [];
  return {
    roles,
    isAwaited: loading && !listed.length,
    set: (next) =>
      setHeld((current) => ({
        ...current,
        list: typeof next === 'function' ? next(roles) : next,
      })),
  };
}
