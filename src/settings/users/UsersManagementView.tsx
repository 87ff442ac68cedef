/*
 * Works out on each render what the signed-in user may do, then either passes these rights to the
 * list and forms or shows a refusal with a way back. UsersAndForms is mounted only for somebody
 * who may view users, so its subscription doesn't start for others.
 */
import { AccessDenied } from '@/controls/AccessDenied';
import type { Rol } from '@/core/records/rol';
import type { Usuario } from '@/core/users/userRecords';
import { UsersAndForms } from '@/settings/users/UsersAndForms';
import { userAdminAccess } from '@/settings/users/userAdminAccess';

export interface UsersManagementViewProps {
  roles: Rol[];
  currentUser: Usuario | null;
  onBack: () => void;
}

/** Screen USUARIOS, and a card of the settings; keeps a live list of the users of its own. */
export function UsersManagementView({ roles, currentUser, onBack }: UsersManagementViewProps) {
  const access = userAdminAccess(currentUser, roles);
  return (
    <div className="global-view-container">
      {currentUser && access.canView ? (
        <UsersAndForms roles={roles} currentUser={currentUser} access={access} />
      ) : (
        <AccessDenied
          compact
          message="No tienes permisos para ver gestión de usuarios."
          onBack={onBack}
        />
      )}
    </div>
  );
}
