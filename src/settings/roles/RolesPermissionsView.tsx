/*
 * Draws the screen where roles are listed, edited, created and deleted, with every button gated by
 * the current user's own role. The roles come in as a live prop, and the only thing kept about the
 * editor is the id of the role in it, from which the role itself is looked up on each render. That
 * lookup also picks the second card: the edit form while the id is found, the create form
 * otherwise. Deleting and creating share one action, while the edit form receives the lockout
 * check to run on its own changes.
 */
import { use, useState } from 'react';
import { AccessDenied } from '@/controls/AccessDenied';
import { AwaitedListsContext, awaitedText } from '@/controls/app/awaitedLists';
import { useAction } from '@/controls/useAction';
import { deleteDocument } from '@/core/documents/documentServices';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import {
  isSuperAdminRole,
  type RolePermissions,
  roleIdHasAnyPermission,
} from '@/core/permissions/permissionPolicy';
import type { Rol } from '@/core/records/rol';
import { isBuiltInRoleName } from '@/core/users/roleCategories';
import type { Usuario } from '@/core/users/userRecords';
import { alertAfter } from '@/settings/alertAfter';
import { lockoutProblem } from '@/settings/lockout';
import { RowButtons } from '@/settings/RowButtons';
import { RoleCreateForm } from '@/settings/roles/RoleCreateForm';
import { RoleEditForm } from '@/settings/roles/RoleEditForm';
import { SettingsCard } from '@/settings/SettingsCard';
import styles from '../Settings.module.css';

export interface RolesPermissionsViewProps {
  /** The live list: it brings back what the screen writes. */
  roles: Rol[];
  users: readonly Usuario[];
  currentUser: Usuario | null;
  onBack: () => void;
}

export function RolesPermissionsView({
  roles,
  users,
  currentUser,
  onBack,
}: RolesPermissionsViewProps) {
  // An id rather than a copy of the role, so the editor gets the current version each time the
  // list changes.
  const [editedId, setEditedId] = useState<string | null>(null);
  // Shared with RoleCreateForm: while either a creation or a deletion is running, the edit and
  // remove buttons of the rows are off.
  const action = useAction();
  const awaited = use(AwaitedListsContext);
  // Looks the user's role up in the same live list, so a change to that role takes effect here on
  // the next render. Without a user the role id is undefined.
  const may = (key: PermissionId) => roleIdHasAnyPermission(currentUser?.roleId, [key], roles);
  // A role that somebody deletes leaves the editor, or saving would bring it back.
  const edited = roles.find(({ id }) => id === editedId);

  // Stands after the hooks, because React needs them called in the same order on every render,
  // whether or not access is granted.
  if (!may('roles:ver')) {
    return (
      <AccessDenied
        compact
        message="No tienes permisos para ver roles y permisos."
        onBack={onBack}
      />
    );
  }

  /** Why the list of roles can't become this one; "" when it can. */
  const problemWithRoles = (next: RolePermissions[]) =>
    awaitedText(awaited, 'users') ?? lockoutProblem({ users, roles }, { roles: next });

  // Checks first and asks afterwards: a refusal ends in an alert, and the confirmation never
  // appears. The editor is closed only after the deletion has succeeded, and only if it still
  // shows this role, since the user may have opened another meanwhile.
  const remove = (id: string) => {
    // Tests the list as it would be after the deletion. A text from awaitedText about the users
    // comes before the lockout check, which needs those users to judge.
    const problem = problemWithRoles(roles.filter((role) => role.id !== id));
    if (problem) return showErrorAlert(problem);
    confirmAction(
      '¿Seguro que quieres eliminar este rol? Esta acción no se puede deshacer.',
      async () => {
        await action.run(async () => {
          await deleteDocument(id, 'roles');
          setEditedId((last) => (last === id ? null : last));
          showSuccessAlert('Rol eliminado correctamente.');
        }, alertAfter('Error al eliminar'));
      },
    );
  };

  return (
    <div className={`grid ${styles.listAndForm}`}>
      <SettingsCard title={`Roles Existentes (${roles.length})`} holdsList>
        <ul>
          {roles.map(({ id, nombre, permissions }) => (
            <li key={id} className={styles.row} aria-current={id === editedId}>
              <div className={styles.words}>
                <strong>{nombre}</strong>
                <small>
                  ID: <code>{id}</code>
                </small>
                <small>Permisos: {permissions.length}</small>
              </div>
              <RowButtons
                canEdit={!action.isBusy && may('roles:editar')}
                canRemove={!action.isBusy && may('roles:eliminar') && !isBuiltInRoleName(id)}
                onEdit={() => setEditedId(id)}
                onRemove={() => remove(id)}
              />
            </li>
          ))}
        </ul>
      </SettingsCard>
      {edited ? (
        <RoleEditForm
          key={edited.id}
          role={edited}
          allRoles={roles}
          problemWithRoles={problemWithRoles}
          canEdit={may('roles:editar')}
          canAssignFullAccess={isSuperAdminRole(currentUser?.roleId, roles)}
          onClose={() => setEditedId((last) => (last === edited.id ? null : last))}
        />
      ) : (
        <SettingsCard title="Crear Nuevo Rol">
          {may('roles:crear') ? (
            <RoleCreateForm roles={roles} action={action} />
          ) : (
            <p className="muted">No tienes permisos para crear roles.</p>
          )}
        </SettingsCard>
      )}
    </div>
  );
}
