/*
 * Draws the fields shared by creating and editing a user, and holds no state: values come from
 * `form`, and each change goes up through `onChange` as just the field concerned, for the parent
 * to merge. Whether a field is locked depends on the access of whoever is signed in, on the user
 * being edited and on the form itself.
 */
import type { ReactNode } from 'react';
import { NumberField } from '@/controls/NumberField';
import type { Usuario } from '@/core/users/userRecords';
import { SettingsCard } from '@/settings/SettingsCard';
import { TextField } from '@/settings/TextField';
import { isAssignable, type UserForm, type UserFormContext } from '@/settings/users/userForm';

const PAGE_TEXTS = {
  password: 'Contraseña',
  role: 'Asignar Rol',
  editions: 'Máximo de Ediciones Permitidas',
  editionsHint:
    'Número máximo de veces que puede editar una factura. Dejar vacío o 999 = ilimitado',
  deadlineHint:
    'Hora máxima del día para editar facturas. Dejar vacío = sin restricción de horario',
};
/**
 * Typed after the page's texts, so a text missing here fails to compile.
 */
const SHEET_TEXTS: typeof PAGE_TEXTS = {
  password: 'Nueva Contraseña (Opcional)',
  role: 'Rol',
  editions: 'Máximo de Ediciones',
  editionsHint: '999 = ilimitado',
  deadlineHint: 'Vacío = sin restricción',
};

interface UserFieldsProps {
  form: UserForm;
  /**
   * Supplies the access rights, the assignable roles and the signed-in user.
   */
  context: UserFormContext;
  /** The user being edited. */
  user?: Usuario;
  inSheet?: boolean;
  /**
   * Receives only what changed, for example `{ email: 'x' }`, never the whole form.
   */
  onChange(typed: Partial<UserForm>): void;
  /** The form's buttons. */
  children?: ReactNode;
}

/**
 * Either sentence may be left out. The join then leaves a space at one end, which the trim
 * removes; with neither, the hint is an empty string. A new user has no hint.
 */
function nameHint(user: Usuario | undefined, passwordOnly: boolean): string | undefined {
  if (!user) return undefined;
  return [
    user.authUid ? 'El nombre de usuario queda bloqueado después de provisionarlo en Auth.' : '',
    passwordOnly ? 'Este acceso solo permite cambiar la contraseña.' : '',
  ]
    .join(' ')
    .trim();
}

export function UserFields({ form, context, user, inSheet, onChange, children }: UserFieldsProps) {
  const { access, currentUser } = context;
  const { passwordOnly } = access;
  const texts = inSheet ? SHEET_TEXTS : PAGE_TEXTS;
  // Spread into a field, it supplies value, lock and change handler together. `unrestricted` is
  // excluded because it is a checkbox and passes a boolean, not text. Where only the password may
  // be changed, every other field bound here is locked; `isLocked` adds a reason of the field's
  // own, as for `maxUnits` while `unrestricted` is ticked.
  const bind = (field: Exclude<keyof UserForm, 'unrestricted'>, isLocked = false) => ({
    value: form[field],
    disabled: isLocked || (passwordOnly && field !== 'password'),
    onChange: (text: string) => onChange({ [field]: text }),
  });

  // The name is locked once the user has an `authUid`. The role is locked for whoever may change
  // only passwords, and for users without full access on their own entry, so that they can't
  // change their own role. A current role that isn't assignable gets a disabled option: the select
  // can show it, but it can't be picked again after a change. The blank option passes an empty
  // `roleId`, which the create form treats as a deliberate choice.
  const identity = (
    <>
      <TextField
        label="Nombre de Usuario"
        placeholder="maria.perez"
        autoCapitalize="none"
        hint={nameHint(user, passwordOnly)}
        {...bind('username', Boolean(user?.authUid))}
      />
      <TextField
        label={texts.password}
        type="password"
        autoComplete="new-password"
        placeholder={user ? 'Dejar vacío para mantener' : '••••••••'}
        {...bind('password')}
      />
      <TextField label="Celular" inputMode="tel" placeholder="3001234567" {...bind('celular')} />
      <TextField label="Email" type="email" placeholder="maria@empresa.com" {...bind('email')} />
      <label className="field">
        <span>{texts.role}</span>
        <select
          value={form.roleId}
          disabled={passwordOnly || (!access.hasFullAccess && user?.id === currentUser.id)}
          onChange={(event) => onChange({ roleId: event.target.value })}
        >
          <option value="">-- Seleccionar --</option>
          {access.assignableRoles.map(({ id, nombre }) => (
            <option key={id} value={id}>
              {nombre}
            </option>
          ))}
          {user?.roleId && !isAssignable(user.roleId, access) ? (
            <option value={user.roleId} disabled>{`${user.roleId} (ID Desconocido)`}</option>
          ) : null}
        </select>
      </label>
    </>
  );

  // The sheet shows the identity fields without a card, because its modal already carries the
  // title. Ticking the checkbox locks both limits but passes on only `unrestricted`, so their
  // values aren't cleared here and are shown again as they were when it is unticked. The buttons
  // come last, inside the second card; in the sheet the edit form passes none.
  return (
    <>
      {inSheet ? (
        identity
      ) : (
        <SettingsCard title={user ? `Editando: ${user.username}` : 'Crear Nuevo Usuario'}>
          {identity}
        </SettingsCard>
      )}
      <SettingsCard title="Control de Edición de Facturas">
        <label className="field">
          <span>{texts.editions}</span>
          <NumberField kind="units" placeholder="999 = sin límite" {...bind('maxEditions')} />
          <small>{texts.editionsHint}</small>
        </label>
        <TextField
          label="Hora Límite para Editar"
          type="time"
          hint={texts.deadlineHint}
          {...bind('deadline')}
        />
        <div className="layout-stack-sm">
          <h3 className="card-title">Restricciones por usuario</h3>
          <p className="muted">
            Precio, descuentos, consulta de clientes y soporte se autorizan exclusivamente desde
            Roles y Permisos.
          </p>
        </div>
        <fieldset className="field">
          <legend>Cambios y devoluciones</legend>
          <div>
            <label className="tick">
              <input
                type="checkbox"
                checked={form.unrestricted}
                disabled={passwordOnly}
                onChange={(event) => onChange({ unrestricted: event.target.checked })}
              />
              Sin restricción para cambios y devoluciones
            </label>
          </div>
          <div className="form-grid">
            <label className="field">
              <span>Máximo del pedido (%)</span>
              <NumberField kind="percent" {...bind('maxPercent', form.unrestricted)} />
            </label>
            <label className="field">
              <span>Máximo de unidades</span>
              <NumberField kind="units" {...bind('maxUnits', form.unrestricted)} />
            </label>
          </div>
        </fieldset>
        {children}
      </SettingsCard>
    </>
  );
}
