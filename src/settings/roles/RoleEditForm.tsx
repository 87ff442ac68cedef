/*
 * Edits the name and the permissions of one role. The user's changes are kept apart from `role`
 * and combined with it on each render, so a role that changes elsewhere still shows through. The
 * result, `grants`, is what the cards draw, what `problemWith` checks and what `saveRole`
 * receives. A tick in a card comes back as a full set of grants and is stored together with the
 * set it started from.
 */
import { useEffect, useRef, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { PERMISSION_CATALOG } from '@/core/permissions/permissionCatalog';
import type { RolePermissions } from '@/core/permissions/permissionPolicy';
import { grantsFullAccess, isRoleNamed, type Rol } from '@/core/records/rol';
import { distinctTexts } from '@/core/text/trimmedText';
import { isBuiltInRoleName } from '@/core/users/roleCategories';
import { findExpenseAccount } from '@/finance/expenses/accounts/expenseAccounts';
import { alertAfter } from '@/settings/alertAfter';
import { PermissionGroupCard } from '@/settings/roles/PermissionGroupCard';
import { groupPermissions } from '@/settings/roles/permissionGroups';
import {
  expenseAccessProblem,
  type GrantsEdit,
  NO_FULL_ACCESS,
  readGrants,
  withGrantsEdit,
} from '@/settings/roles/roleGrants';
import { loadCompanyExpenseAccounts, saveRole } from '@/settings/roles/roleService';
import { SettingsCard } from '@/settings/SettingsCard';
import { SettingsForm } from '@/settings/SettingsForm';
import { TextField } from '@/settings/TextField';
import styles from './Roles.module.css';

/**
 * The catalog is constant, so the groups are built once for all editors.
 */
const GROUPS = groupPermissions(PERMISSION_CATALOG);

interface RoleEditFormProps {
  /** Live: the editor keeps only its user's changes. Give it a `key` per role. */
  role: Rol;
  /** For the check of names. */
  allRoles: Rol[];
  /** Why the list of roles can't become this one; "" when it can. */
  problemWithRoles(next: RolePermissions[]): string;
  canEdit: boolean;
  /**
   * Needed both to open a role that already has full access and to give it to one that doesn't.
   */
  canAssignFullAccess: boolean;
  onClose(): void;
}

export function RoleEditForm(props: RoleEditFormProps) {
  const { role, allRoles, canEdit, canAssignFullAccess, onClose } = props;
  // Null means untouched, and the field follows the role's stored name. An emptied field is "",
  // which `??` keeps, so the old name doesn't jump back in while typing.
  const [typedName, setName] = useState<string | null>(null);
  // `from` is what was stored at the latest tick and `to` what the user then had chosen. Both are
  // needed to tell the user's changes from those made elsewhere.
  const [edit, setEdit] = useState<GrantsEdit | null>(null);
  const name = typedName ?? role.nombre;
  const stored = readGrants(role);
  const chosen = edit ? withGrantsEdit(stored, edit) : stored;
  const { data: offered = [] } = useRead('accounts', loadCompanyExpenseAccounts);
  const { isBusy, run } = useAction();
  const editor = useRef<HTMLDivElement>(null);
  // Being able to edit roles isn't enough for one with full access. It judges the stored role, not
  // the ticks, so the form doesn't lock itself halfway through an edit.
  const readOnly = !canEdit || (grantsFullAccess(role) && !canAssignFullAccess);
  const isBase = isBuiltInRoleName(role.id);
  // Accounts are brought to their `codigo`, the value the cards compare. A key with no match stays
  // as it is, so saving before the accounts have loaded, or after one was withdrawn, doesn't drop
  // it.
  const codes = chosen.accounts.map((key) => findExpenseAccount(offered, key)?.codigo ?? key);
  // Two keys may lead to the same account, so repeats are removed after the conversion.
  const grants = { ...chosen, accounts: distinctTexts(codes) };

  // On a phone the editor opens below the list.
  useEffect(() => {
    // Runs once per mount; later renders leave the scroll position alone.
    editor.current?.scrollIntoView({ block: 'start' });
  }, []);

  // Gives the first reason against saving, or "" when there is none. It expects a trimmed name.
  const problemWith = (nombre: string) => {
    if (!canEdit) return 'No tienes permisos para editar roles.';
    if (!nombre) return 'El nombre del rol no puede estar vacío.';
    // The role itself is skipped, or saving it under an unchanged name would be refused.
    if (allRoles.some((other) => other.id !== role.id && isRoleNamed(other, nombre)))
      return 'Ya existe otro rol con ese nombre.';
    // Looks at the chosen grants, where `readOnly` looks at the stored role, so this also stops
    // full access that was added in the form.
    if (grantsFullAccess(grants) && !canAssignFullAccess) return NO_FULL_ACCESS;
    const { permissions } = grants;
    // The list as it would be after saving: this role with its chosen permissions and the others
    // untouched. The parent needs all of them, because a change to one role can matter for the
    // whole company.
    const next = allRoles.map((other) => (other.id === role.id ? { ...role, permissions } : other));
    return expenseAccessProblem(grants) || props.problemWithRoles(next);
  };
  const save = () => {
    const nombre = name.trim();
    const problem = problemWith(nombre);
    if (problem) return showErrorAlert(problem);
    run(async () => {
      // The editor closes only after the save succeeds; a rejection skips the next two lines and
      // keeps the changes on screen.
      await saveRole(role.id, nombre, grants);
      showSuccessAlert('Rol guardado correctamente.');
      onClose();
    }, alertAfter('Error al guardar'));
  };

  return (
    <div ref={editor} className={styles.editor}>
      <SettingsCard title="Editando Rol">
        <SettingsForm busy={isBusy} onSubmit={save}>
          <TextField
            label="Nombre del Rol"
            hint={isBase ? 'No se puede editar el nombre de los roles base.' : undefined}
            disabled={readOnly || isBase}
            value={name}
            onChange={setName}
          />
          <div className={styles.groups}>
            {GROUPS.map((group) => (
              <PermissionGroupCard
                key={group.name}
                group={group}
                grants={grants}
                offeredAccounts={offered}
                readOnly={readOnly}
                canAssignFullAccess={canAssignFullAccess}
                onChange={(to) => setEdit({ from: stored, to })}
              />
            ))}
          </div>
          <div className="action-bar">
            <button className="btn" type="button" onClick={onClose}>
              Cancelar
            </button>
            {readOnly ? null : (
              <button className="btn primary" type="submit">
                {isBusy ? 'Guardando...' : 'Guardar Cambios'}
              </button>
            )}
          </div>
        </SettingsForm>
      </SettingsCard>
    </div>
  );
}
