/*
 * Collects the data of a new user and creates the user with an account. Only typed fields are kept
 * as state; each render fills the rest from an empty user and works out the role anew, so the
 * proposal follows the roles that may be assigned at the moment.
 */
import { useState } from 'react';
import type { Action } from '@/controls/useAction';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { grantsFullAccess } from '@/core/records/rol';
import { alertAfter } from '@/settings/alertAfter';
import { SettingsForm } from '@/settings/SettingsForm';
import { UserFields } from '@/settings/users/UserFields';
import { createUserWithAccount } from '@/settings/users/userAccounts';
import {
  creationProblem,
  isAssignable,
  toUserForm,
  type UserForm,
  type UserFormContext,
} from '@/settings/users/userForm';
import styles from './Users.module.css';

interface UserCreateFormProps {
  context: UserFormContext;
  action: Action;
  /** Without the list a name can't be checked. */
  hasUserList: boolean;
  /** While a user is edited; what was typed stays. */
  isHidden: boolean;
}

export function UserCreateForm({ context, action, hasUserList, isHidden }: UserCreateFormProps) {
  const { access } = context;
  const [typed, setTyped] = useState<Partial<UserForm>>({});
  // Must stay below the hook, which has to run on every render. The component stays mounted, so
  // what was typed is still there when it shows again.
  if (isHidden) return null;

  const { roleId: chosen } = typed;
  // An emptied choice counts as a choice and stays empty, which disables the button. An untouched
  // field, or a role that can no longer be assigned, gets the proposal.
  const isChoiceValid = chosen === '' || (chosen !== undefined && isAssignable(chosen, access));
  const { assignableRoles } = access;
  // While there is another role, nobody gets full access by a field that was passed over.
  const proposed = assignableRoles.find((role) => !grantsFullAccess(role)) ?? assignableRoles[0];
  const roleId = isChoiceValid ? chosen : (proposed?.id ?? '');
  // `roleId` comes last, so that it replaces a typed role that is no longer valid.
  const form = { ...toUserForm({}), ...typed, roleId };
  const isReady = hasUserList && access.canCreate && form.username && form.password && roleId;

  const create = () => {
    const problem = creationProblem(form, context);
    if (problem) return showErrorAlert(problem);
    action.run(async () => {
      showSuccessAlert(await createUserWithAccount(form));
      // Reached only once the user is created; after a failure the input stays.
      setTyped({});
    }, alertAfter('Error'));
  };

  return (
    <SettingsForm className={`grid ${styles.forms}`} busy={action.isBusy} onSubmit={create}>
      <UserFields
        form={form}
        context={context}
        onChange={(more) => setTyped({ ...typed, ...more })}
      >
        <button className="btn primary" type="submit" disabled={!isReady}>
          {action.isBusy ? 'Creando...' : 'Crear Usuario'}
        </button>
      </UserFields>
    </SettingsForm>
  );
}
