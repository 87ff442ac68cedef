/*
 * Edits one user, either inside the page or in a modal sheet. The form is built on the user's
 * entry in the live list, and on the user as first opened once that entry is gone. Saving checks
 * the form, asks for confirmation and then stores the edits; the same fields and buttons serve
 * both layouts.
 */
import { useId } from 'react';
import { Modal } from '@/controls/Modal';
import type { Action } from '@/controls/useAction';
import { useLatestRef } from '@/controls/useLatestRef';
import { useLiveForm } from '@/controls/useLiveForm';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Usuario } from '@/core/users/userRecords';
import { alertAfter } from '@/settings/alertAfter';
import { SettingsForm } from '@/settings/SettingsForm';
import { UserFields } from '@/settings/users/UserFields';
import { saveUserEdit } from '@/settings/users/userAccounts';
import { editProblem, toUserForm, type UserFormContext } from '@/settings/users/userForm';
import shared from '../Settings.module.css';
import styles from './Users.module.css';

interface UserEditFormProps {
  /** The user when the form opened; the live list's entry goes before it. */
  opened: Usuario;
  context: UserFormContext;
  action: Action;
  /** Covers the whole screen, for phones. */
  asSheet: boolean;
  onClose(): void;
}

export function UserEditForm({ opened, context, action, asSheet, onClose }: UserEditFormProps) {
  const formId = useId();
  const { isBusy } = action;
  // Undefined once the user has left the list. The form then still shows `opened`, but saving is
  // handed the undefined entry and not the old copy.
  const listed = context.users.find(({ id }) => id === opened.id);
  const user = listed ?? opened;
  const { form, edits, edit, isOvertaken } = useLiveForm(toUserForm(user));
  // The user may be deactivated or deleted while the question waits for its answer.
  const latest = useLatestRef(listed);

  const save = () => {
    const problem = editProblem(form, user, context);
    if (problem) return showErrorAlert(problem);
    // Asked before the question, so that nobody confirms a save that won't be made.
    if (isOvertaken()) return;
    confirmAction(`¿Guardar cambios para ${user.username}?`, async () => {
      await action.run(async () => {
        // Reads the ref only now, after the answer; `listed` itself would be the entry from the
        // render in which the button was pressed.
        await saveUserEdit(latest.current, edits, context.access.passwordOnly);
        showSuccessAlert('Usuario actualizado.');
        // A failed save throws before this, so the form stays open with its input.
        onClose();
      }, alertAfter('Error'));
    });
  };

  // In the sheet the button stays enabled with an empty name or role, and `editProblem` has to
  // answer. The password doesn't count, since leaving it empty keeps the old one.
  const isIncomplete = !asSheet && !(form.username && form.roleId);
  // In the sheet these sit in the modal's footer, outside the form element, so the submit button
  // names its form by id.
  const buttons = (
    <>
      <button className="btn" type="button" disabled={isBusy} onClick={onClose}>
        Cancelar
      </button>
      <button className="btn primary" type="submit" form={formId} disabled={isBusy || isIncomplete}>
        {isBusy ? 'Guardando...' : 'Guardar Cambios'}
      </button>
    </>
  );
  const fields = (
    <SettingsForm id={formId} className={`grid ${styles.forms}`} busy={isBusy} onSubmit={save}>
      <UserFields form={form} context={context} user={user} inSheet={asSheet} onChange={edit}>
        {asSheet ? null : <div className={shared.actions}>{buttons}</div>}
      </UserFields>
    </SettingsForm>
  );
  // On the page the buttons are already among the fields. The sheet can't be closed while an
  // action is running.
  if (!asSheet) return fields;
  return (
    <Modal
      open
      title={`Editando: ${user.username}`}
      footer={buttons}
      onClose={() => isBusy || onClose()}
    >
      {fields}
    </Modal>
  );
}
