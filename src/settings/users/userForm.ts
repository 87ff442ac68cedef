/*
 * Turns stored users into form text and back, and decides whether what was typed may be saved.
 * toUserForm fills gaps with defaults, and toProfileFields trims, converts and clamps, so a trip
 * through both gives a profile in its normal shape. creationProblem and editProblem run their
 * checks in order and return the first message that applies. They judge by the rights and the user
 * list in the context; nothing here writes.
 */
import { clamp } from '@/core/functions/clamp';
import type { Rol } from '@/core/records/rol';
import type { Usuario } from '@/core/users/userRecords';
import { lockoutProblem } from '@/settings/lockout';
import type { UserAdminAccess } from '@/settings/users/userAdminAccess';

/** Both forms' fields, numbers as they are typed. */
export interface UserForm {
  username: string;
  password: string;
  celular: string;
  email: string;
  roleId: string;
  maxEditions: string;
  deadline: string;
  unrestricted: boolean;
  maxPercent: string;
  maxUnits: string;
}

/**
 * Stored when the editions field is blank or below 1; a row shows no limit from this number on.
 */
export const UNLIMITED_EDITIONS = 999;
export const DEFAULT_PERCENT = 20;
export const DEFAULT_UNITS = 3;

/**
 * The limits use ||, so a stored 0 is shown as the default just like a missing one. Editions stay
 * blank without an id, as in the form for a new user, and read "999" for a stored user who has no
 * limit.
 */
export const toUserForm = (user: Partial<Usuario>): UserForm => ({
  username: user.username ?? '',
  password: '',
  celular: user.celular ?? '',
  email: user.email ?? '',
  roleId: user.roleId ?? '',
  maxEditions: user.id ? String(user.max_ediciones_factura || UNLIMITED_EDITIONS) : '',
  deadline: user.hora_limite_edicion ?? '',
  unrestricted: user.cambios_devoluciones_sin_restriccion === true,
  maxPercent: String(user.cambios_devoluciones_porcentaje_maximo || DEFAULT_PERCENT),
  maxUnits: String(user.cambios_devoluciones_unidades_maximas || DEFAULT_UNITS),
});

/** What a form stores in the profile; never the password. */
export function toProfileFields(form: UserForm) {
  // Text that isn't a number gives NaN, which fails the test for at least 1 and so ends as
  // unlimited, like blank and 0. "12.7" becomes 12.
  const editions = Math.trunc(Number(form.maxEditions));
  return {
    username: form.username.trim(),
    roleId: form.roleId,
    celular: form.celular.trim(),
    email: form.email.trim().toLowerCase(),
    max_ediciones_factura: editions >= 1 ? editions : UNLIMITED_EDITIONS,
    hora_limite_edicion: form.deadline.trim(),
    cambios_devoluciones_sin_restriccion: form.unrestricted,
    cambios_devoluciones_porcentaje_maximo: clamp(
      Number(form.maxPercent) || DEFAULT_PERCENT,
      1,
      100,
    ),
    cambios_devoluciones_unidades_maximas: clamp(
      Math.trunc(Number(form.maxUnits) || DEFAULT_UNITS),
      1,
      999,
    ),
  };
}

export interface UserFormContext {
  access: UserAdminAccess;
  /** Every user, inactive ones too. */
  users: readonly Usuario[];
  roles: readonly Rol[];
  currentUser: Usuario;
}

const NOT_ASSIGNABLE = 'No tienes permiso para asignar un rol con acceso total.';
const SHORT_PASSWORD = 'La contraseña debe tener al menos 6 caracteres.';
const NAME_TAKEN = 'Ese nombre de usuario ya existe.';

/**
 * Case and outer spaces don't make a different name: " ANA" is the same as "ana".
 */
const isSameName = (a: string, b: string) => a.trim().toLowerCase() === b.trim().toLowerCase();
/**
 * An empty password passes, since only the callers know whether one is required.
 */
const isShort = (password: string) => password !== '' && password.length < 6;
export const isAssignable = (roleId: string, access: UserAdminAccess) =>
  access.assignableRoles.some(({ id }) => id === roleId);

/** Why the user can't be created; "" when nothing speaks against it. */
export function creationProblem(form: UserForm, { access, users }: UserFormContext): string {
  const password = form.password.trim();
  if (!access.canCreate) return 'No tienes permisos para crear usuarios.';
  if (!form.username.trim() || !password || !form.roleId)
    return 'Usuario, contraseña y rol son obligatorios.';
  if (!isAssignable(form.roleId, access)) return NOT_ASSIGNABLE;
  if (isShort(password)) return SHORT_PASSWORD;
  return users.some(({ username }) => isSameName(username, form.username)) ? NAME_TAKEN : '';
}

/** Why the edit can't be saved; "" when nothing speaks against it. */
export function editProblem(form: UserForm, user: Usuario, context: UserFormContext): string {
  const { access, users, currentUser } = context;
  const password = form.password.trim();
  if (!access.canManageAccounts) return 'No tienes permisos para guardar cambios de usuarios.';
  if (!form.username.trim() || !form.roleId) return 'Usuario y rol son obligatorios.';
  if (!isAssignable(form.roleId, access)) return NOT_ASSIGNABLE;
  // Somebody with full access may change the own role and is held back only by the lockout check
  // that follows.
  if (!access.hasFullAccess && user.id === currentUser.id && form.roleId !== user.roleId)
    return 'No puedes cambiar tu propio rol.';
  // Hands over the list as it would be after the save, with the typed role already in place, so
  // the answer concerns the result and not the present state.
  const lockout = lockoutProblem(context, {
    users: users.map((other) => (other.id === user.id ? { ...other, roleId: form.roleId } : other)),
  });
  if (lockout) return lockout;
  if (isShort(password)) return SHORT_PASSWORD;
  if (access.passwordOnly) {
    if (!password) return 'Solo puedes actualizar la contraseña y debes ingresar una nueva.';
    // Compares both sides as they would be stored, so a difference that conversion removes, such
    // as an outer space, isn't taken for a change. The same function builds both objects, which
    // gives their keys the same order and makes the JSON texts comparable. The password isn't
    // among the fields; "9" units against a default of 3 is a change.
    const [typed, stored] = [form, toUserForm(user)].map((fields) =>
      JSON.stringify(toProfileFields(fields)),
    );
    if (typed !== stored) return 'Con este permiso solo puedes cambiar la contraseña.';
  }
  // An unchanged name must leave here, or the search for duplicates would find the user's own
  // record. A change of case alone passes too, even for a linked user.
  if (isSameName(form.username, user.username)) return '';
  if (user.authUid)
    return 'No se puede cambiar el nombre de usuario después de provisionarlo en Auth.';
  return users.some(({ username }) => isSameName(username, form.username)) ? NAME_TAKEN : '';
}
