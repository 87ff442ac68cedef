import type { ReactNode } from 'react';
import { PermissionsProvider } from '@/core/permissions/PermissionsProvider';
import type { Rol } from '@/core/records/rol';

export interface AssignedRolePermissionsProviderProps {
  idRol: string;
  roles: readonly Rol[];
  rolAsignado: Rol | null;
  /** True when not given. */
  listo?: boolean;
  children: ReactNode;
}

/** The assigned role takes the place of the list's role of the same id, which may be older. */
function withAssignedRole(roles: readonly Rol[], assigned: Rol | null): readonly Rol[] {
  return assigned ? [...roles.filter(({ id }) => id !== assigned.id), assigned] : roles;
}

/** The signed-in user's rights, for everything inside. */
export function AssignedRolePermissionsProvider(props: AssignedRolePermissionsProviderProps) {
  const { idRol, roles, rolAsignado, listo = true, children } = props;
  return (
    <PermissionsProvider roleId={idRol} roles={withAssignedRole(roles, rolAsignado)} ready={listo}>
      {children}
    </PermissionsProvider>
  );
}
