/*
 * Defines the buttons a user row offers besides Editar, and the reasons for turning a press down.
 * An action carries its texts, its condition and the call that does the work, so the row and the
 * list handle it without knowing which one it is. Two checks work at different times: isAllowed
 * disables a button while the row is drawn, and rowRefusal supplies a message at the click.
 */
import { deactivateUser, deleteUserPermanently, reactivateUser } from '@/core/users/userLifecycle';
import type { Usuario } from '@/core/users/userRecords';
import { lockoutProblem } from '@/settings/lockout';
import type { UserFormContext } from '@/settings/users/userForm';

/**
 * A missing flag counts as active; only an explicit false doesn't.
 */
export const isActive = ({ activo }: Usuario) => activo !== false;

export interface UserRowAction {
  label: string;
  /** Whether the row of an active user offers it, or that of an inactive one. */
  forActive: boolean;
  /** Shuts the user out, and so ends an edit of that user. */
  takesAccess: boolean;
  /**
   * Doesn't cover protected users or the last active one; those are left to rowRefusal.
   */
  isAllowed(user: Usuario, context: UserFormContext): boolean;
  question(username: string): string;
  perform(id: string): Promise<void>;
  done: string;
}

/**
 * Eliminar is offered only for inactive users, so an active one has to be deactivated first.
 */
export const USER_ROW_ACTIONS: readonly UserRowAction[] = [
  {
    label: 'Desactivar',
    forActive: true,
    takesAccess: true,
    // Nobody can deactivate the own account, whatever their rights.
    isAllowed: ({ id }, { access, currentUser }) => access.canDeactivate && id !== currentUser.id,
    question: (name) =>
      `¿Desactivar al usuario "${name}"? Perdera acceso, pero su historial se conservara.`,
    perform: deactivateUser,
    done: 'Usuario desactivado.',
  },
  {
    label: 'Reactivar',
    forActive: false,
    takesAccess: false,
    isAllowed: (_, { access }) => access.canEdit,
    question: (name) => `¿Reactivar al usuario "${name}"? Recuperara el acceso con su rol actual.`,
    perform: reactivateUser,
    done: 'Usuario reactivado.',
  },
  {
    label: 'Eliminar',
    forActive: false,
    takesAccess: true,
    isAllowed: (_, { access }) => access.canDeletePermanently,
    question: (name) =>
      `¿Eliminar permanentemente a "${name}"? Se borrara su perfil y su acceso Auth. Los historicos podrian quedar mostrando solo el ID.`,
    perform: deleteUserPermanently,
    done: 'Usuario eliminado permanentemente.',
  },
];

/** Why the button of that label does nothing for the user; "" when it may. */
export function rowRefusal(label: string, user: Usuario, context: UserFormContext): string {
  const { access, users } = context;
  if (access.isProtectedUser(user) && !access.hasFullAccess) {
    return `Solo un usuario con acceso total puede ${label.toLowerCase()} esta cuenta.`;
  }
  // The rule above holds for every label, Editar included; the checks below are for deactivation
  // alone. The action is recognised by its text, so a new wording in the table must be repeated
  // here.
  if (label !== 'Desactivar') return '';
  if (users.filter(isActive).length <= 1) return 'No se puede desactivar el ultimo usuario activo.';
  // Leaves the user out of the list to judge the state after the deactivation.
  return lockoutProblem(context, { users: users.filter(({ id }) => id !== user.id) });
}
