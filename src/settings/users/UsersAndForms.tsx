/*
 * Shows the live list of users beside the form that creates one and, while somebody is being
 * edited, the edit form. The component owns the edited user and a single action shared by the rows
 * and both forms, so one running job is known to all of them. Clicks in a row come back here, are
 * checked with rowRefusal, and then open the edit form or ask for confirmation. The list isn't
 * changed by hand after an action; it follows the subscription in useLiveUsers.
 */
import { useState } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { useAction } from '@/controls/useAction';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Rol } from '@/core/records/rol';
import type { Usuario } from '@/core/users/userRecords';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { alertAfter } from '@/settings/alertAfter';
import { SettingsCard } from '@/settings/SettingsCard';
import { getAuthLinkHealth } from '@/settings/users/authLinkHealth';
import { UserCreateForm } from '@/settings/users/UserCreateForm';
import { UserEditForm } from '@/settings/users/UserEditForm';
import { UserRow } from '@/settings/users/UserRow';
import { USERS_FAILED, useLiveUsers } from '@/settings/users/useLiveUsers';
import type { UserAdminAccess } from '@/settings/users/userAdminAccess';
import { isActive, rowRefusal, type UserRowAction } from '@/settings/users/userRowActions';
import styles from '../Settings.module.css';

interface UsersAndFormsProps {
  roles: Rol[];
  currentUser: Usuario;
  access: UserAdminAccess;
}

/**
 * Inactive users have no alerts, so the last number counts active ones only. Five users, one
 * inactive and one active without an Auth link, give "Activos: 4 | Inactivos: 1 | Alertas Auth:
 * 1".
 */
function countsText(users: readonly Usuario[], canManageAccounts: boolean): string {
  const active = users.filter(isActive).length;
  const alerts = users.filter(
    (user) => getAuthLinkHealth(user, canManageAccounts).state !== 'ok',
  ).length;
  const counts = `Activos: ${active} | Inactivos: ${users.length - active}`;
  return alerts ? `${counts} | Alertas Auth: ${alerts}` : counts;
}

export function UsersAndForms({ roles, currentUser, access }: UsersAndFormsProps) {
  const live = useLiveUsers(access.canManageAccounts);
  // Holds the user as it was when the edit was opened, not the live record. Rows are compared by
  // id, so the mark stays right when the subscription delivers new objects.
  const [edited, setEdited] = useState<Usuario | null>(null);
  const action = useAction();
  const isPhone = useIsMobile(768);
  // Empty both before the first list arrives and when there are no users; whatever must tell these
  // apart looks at live.users itself.
  const users = live.users ?? [];
  const context = { access, users, roles, currentUser };

  const edit = (user: Usuario) => {
    // For this label only the rule about users with full access can refuse; the missing right to
    // manage accounts already disables the button.
    const refusal = rowRefusal('Editar', user, context);
    if (refusal) showErrorAlert(refusal);
    else setEdited(user);
  };
  // Refuses before asking, so the question appears only for an action that may go ahead. If
  // perform rejects, the edit form stays open and the notice of success is skipped.
  const act = (user: Usuario, { label, question, perform, takesAccess, done }: UserRowAction) => {
    const refusal = rowRefusal(label, user, context);
    if (refusal) return showErrorAlert(refusal);
    confirmAction(question(user.username), async () => {
      await action.run(async () => {
        await perform(user.id);
        // Goes through the updater because another user may have been opened since the click; only
        // the form of the user who was acted on is closed.
        if (takesAccess) setEdited((last) => (last?.id === user.id ? null : last));
        showSuccessAlert(done);
      }, alertAfter('Error'));
    });
  };

  // A failure after a list has arrived leaves that list on show; the failure message and the
  // loading rows appear only while there is none.
  return (
    <div className={`grid ${styles.listAndForm}`}>
      <SettingsCard title={live.users ? `Usuarios (${users.length})` : 'Usuarios'} holdsList>
        {live.users && <p className={styles.note}>{countsText(users, access.canManageAccounts)}</p>}
        {!live.users && live.hasFailed && <LoadFailure message={USERS_FAILED} />}
        {!live.users && !live.hasFailed && <LoadingRows />}
        <ul className={styles.scrolls}>
          {users.map((user) => (
            <UserRow
              key={user.id}
              user={user}
              roleName={roles.find(({ id }) => id === user.roleId)?.nombre}
              context={context}
              isEdited={user.id === edited?.id}
              isBusy={action.isBusy}
              isPhone={isPhone}
              onEdit={() => edit(user)}
              onAction={(rowAction) => act(user, rowAction)}
            />
          ))}
        </ul>
      </SettingsCard>
      <UserCreateForm
        context={context}
        action={action}
        hasUserList={live.users !== null}
        isHidden={edited !== null && !isPhone}
      />
      {edited ? (
        <UserEditForm
          key={edited.id}
          opened={edited}
          context={context}
          action={action}
          asSheet={isPhone}
          onClose={() => setEdited(null)}
        />
      ) : null}
    </div>
  );
}
