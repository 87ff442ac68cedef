/*
 * Draws one user as a list item: name, role, contact data, status pills, limits, and the buttons
 * that act on the user. It holds no state; the parent passes in the user, the rights inside the
 * context and the busy flag, and gets clicks back through onEdit and onAction. Which action
 * buttons appear depends on whether the user is active, and whether one can be pressed depends on
 * the action's own isAllowed. Refusals that need a message are left to the parent's handlers.
 */
import type { Usuario } from '@/core/users/userRecords';
import { getAuthLinkHealth } from '@/settings/users/authLinkHealth';
import {
  DEFAULT_PERCENT,
  DEFAULT_UNITS,
  UNLIMITED_EDITIONS,
  type UserFormContext,
} from '@/settings/users/userForm';
import { isActive, USER_ROW_ACTIONS, type UserRowAction } from '@/settings/users/userRowActions';
import shared from '../Settings.module.css';
import styles from './Users.module.css';

interface UserRowProps {
  user: Usuario;
  /** Undefined when no role has the user's id. */
  roleName: string | undefined;
  context: UserFormContext;
  isEdited: boolean;
  isBusy: boolean;
  isPhone: boolean;
  onEdit(): void;
  onAction(action: UserRowAction): void;
}

/**
 * Tests only for null and undefined, so a stored 0 is shown as 0 while a missing number takes the
 * form's default: 10 percent without units gives "10% · 3 und.". An explicit false with no numbers
 * is enough to show both defaults, "20% · 3 und.". With all three fields missing the text is empty
 * and the row leaves the span out.
 */
function returnsText(user: Usuario): string {
  const {
    cambios_devoluciones_sin_restriccion: unrestricted,
    cambios_devoluciones_porcentaje_maximo: percent,
    cambios_devoluciones_unidades_maximas: units,
  } = user;
  if (unrestricted === true) return 'Cambios/Dev. sin límites';
  if ((unrestricted ?? percent ?? units ?? null) === null) return '';
  return `Cambios/Dev. ${percent ?? DEFAULT_PERCENT}% · ${units ?? DEFAULT_UNITS} und.`;
}

export function UserRow(props: UserRowProps) {
  const { user, roleName, context, isEdited, isBusy, isPhone, onEdit, onAction } = props;
  // Editions that are missing, 0, or at least UNLIMITED_EDITIONS hide the whole limit line, and
  // the deadline goes with it.
  const { max_ediciones_factura: editions, hora_limite_edicion: deadline } = user;
  const { canManageAccounts } = context.access;
  const health = getAuthLinkHealth(user, canManageAccounts);
  const active = isActive(user);
  const returns = returnsText(user);
  return (
    <li className={shared.row} aria-current={isEdited}>
      <div className={shared.words}>
        <strong>{user.username}</strong>
        <small>
          Rol: {roleName ?? <b className={styles.unknownRole}>{user.roleId}</b>}
          {user.celular ? ` | Cel: ${user.celular}` : null}
          {user.email && !isPhone ? ` | ${user.email}` : null}
        </small>
        <div className={shared.inline}>
          <span className={active ? 'pill ok' : 'pill no'}>{active ? 'Activo' : 'Inactivo'}</span>
          {health.state === 'ok' ? null : (
            <span
              className={health.state === 'inconsistent' ? 'pill no' : 'pill waiting'}
              title={health.detail}
            >
              {health.label}
            </span>
          )}
          {returns ? <span className={styles.returns}>{returns}</span> : null}
        </div>
        {editions && editions < UNLIMITED_EDITIONS ? (
          <small>{`Límite: ${editions}${deadline ? ` | Hasta: ${deadline}` : ''}`}</small>
        ) : null}
      </div>
      <div className="layout-stack-sm">
        <button
          className="btn small"
          type="button"
          disabled={isBusy || !canManageAccounts}
          onClick={onEdit}
        >
          Editar
        </button>
        {USER_ROW_ACTIONS.filter(({ forActive }) => forActive === active).map((action) => (
          <button
            key={action.label}
            className={action.takesAccess ? 'btn small btn-danger' : 'btn small'}
            type="button"
            disabled={isBusy || !action.isAllowed(user, context)}
            onClick={() => onAction(action)}
          >
            {action.label}
          </button>
        ))}
      </div>
    </li>
  );
}
