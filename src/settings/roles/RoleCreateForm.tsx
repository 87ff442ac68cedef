/*
 * Creates a role from a name, showing the id it will get as the user types. The id is derived from
 * the name on each render, so the one shown is the one sent. `refusalOf` checks against the roles
 * already loaded, and `createRole` gives the final answer on whether the id was free. The running
 * state belongs to the `action` passed in.
 */
import { useState } from 'react';
import type { Action } from '@/controls/useAction';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { isRoleNamed, type Rol, roleIdFromName } from '@/core/records/rol';
import { alertAfter } from '@/settings/alertAfter';
import { createRole } from '@/settings/roles/roleService';
import { SettingsForm } from '@/settings/SettingsForm';
import { TextField } from '@/settings/TextField';
import styles from '../Settings.module.css';

const idTaken = (id: string) =>
  `Ya existe un rol con el identificador "${id}". Usa un nombre diferente.`;

/**
 * Returns the first reason found, or "" when there is none. Names are compared before ids, so a
 * repeated name gets the plainer message; the id check is for different names that lead to the
 * same id.
 */
function refusalOf(name: string, id: string, roles: readonly Rol[]): string {
  if (!name) return 'El nombre del rol no puede estar vacío.';
  if (roles.some((role) => isRoleNamed(role, name))) return 'Ya existe un rol con ese nombre.';
  // Tests the id and not the name, because the id is what has to identify the role.
  if (!/[a-z0-9]/.test(id)) return 'El nombre del rol debe tener al menos una letra o un número.';
  return roles.some((role) => role.id === id) ? idTaken(id) : '';
}

export function RoleCreateForm({ roles, action }: { roles: Rol[]; action: Action }) {
  const [typed, setTyped] = useState('');
  // Spaces alone enable the button, which looks at `typed`, but leave this empty, and `refusalOf`
  // then asks for a name.
  const name = typed.trim();
  const id = roleIdFromName(name);

  const create = () =>
    action.run(async () => {
      // `createRole` is called only if the checks find nothing. A false result is reported as a
      // taken id, which can happen when `roles` doesn't list that role yet.
      const refusal =
        refusalOf(name, id, roles) || ((await createRole(id, name)) ? '' : idTaken(id));
      if (refusal) showErrorAlert(refusal);
      else showSuccessAlert(`Rol creado exitosamente con ID: "${id}"`);
      // Clears the field after a refusal as well as after a success; only an error thrown before
      // this point keeps the text.
      setTyped('');
    }, alertAfter('Error al crear'));

  return (
    <SettingsForm busy={action.isBusy} onSubmit={create}>
      <TextField
        label="Nombre del Rol"
        placeholder="Ej: Supervisor, Bodega..."
        value={typed}
        onChange={setTyped}
      />
      {name ? (
        <div className="layout-stack-sm">
          <p>
            ID generado: <code>{id || '(vacío)'}</code>
          </p>
          <p className="muted">
            Este será el identificador único del rol (usado en roleId de usuarios)
          </p>
        </div>
      ) : null}
      <div className={styles.actions}>
        <button className="btn primary" type="submit" disabled={!typed}>
          {action.isBusy ? 'Creando...' : 'Crear Rol'}
        </button>
      </div>
    </SettingsForm>
  );
}
