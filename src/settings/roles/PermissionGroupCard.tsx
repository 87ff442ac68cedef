/*
 * Draws one group of permissions as checkboxes, with one on top for the whole group, and keeps no
 * state. Each tick builds a new `RoleGrants` from the one received and passes it to `onChange`, so
 * the parent must hand it back for the box to change. Besides permissions, the grants carry the
 * expense accounts, chosen in a list that opens under the permission to see by account.
 */
import { Fragment } from 'react';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import type { ExpenseAccount } from '@/finance/expenses/accounts/expenseAccounts';
import type { PermissionGroup } from '@/settings/roles/permissionGroups';
import {
  grant,
  grantsAll,
  type RoleGrants,
  revoke,
  SEE_BY_ACCOUNT,
} from '@/settings/roles/roleGrants';
import styles from './Roles.module.css';

interface PermissionGroupCardProps {
  group: PermissionGroup;
  grants: RoleGrants;
  offeredAccounts: readonly ExpenseAccount[];
  readOnly: boolean;
  /**
   * Without it the full access box is locked and left out of the group's own box.
   */
  canAssignFullAccess: boolean;
  onChange(grants: RoleGrants): void;
}

export function PermissionGroupCard(props: PermissionGroupCardProps) {
  const { group, grants, offeredAccounts, readOnly, canAssignFullAccess, onChange } = props;
  const isSelectable = (id: PermissionId) => canAssignFullAccess || id !== 'admin:full_access';
  // What the group's box reads and changes. Leaving out a permission the user can't assign keeps
  // that box from granting or removing it along with the rest.
  const selectable = group.sections
    .flatMap(({ permissions }) => permissions.map(({ id }) => id))
    .filter(isSelectable);

  // Serves both the group and a single permission: the keys decide what it covers. The group
  // passes all of its selectable ids, a permission just its own.
  const box = (keys: PermissionId[], isLocked: boolean) => (
    <input
      type="checkbox"
      checked={grantsAll(grants, keys)}
      disabled={isLocked}
      onChange={(event) => onChange((event.target.checked ? grant : revoke)(grants, keys))}
    />
  );
  const setAccount = (code: string, isChosen: boolean) => {
    // The code is taken out first in either case, so it can't be listed twice: choosing B in [A,
    // B] gives [A, B], and unchecking it gives [A].
    const others = grants.accounts.filter((account) => account !== code);
    onChange({ ...grants, accounts: isChosen ? [...others, code] : others });
  };

  // The first count covers all the accounts of the role, including codes that aren't offered now,
  // so it can exceed the second, as in 3/2.
  const accountPicker = (
    <details className={styles.accounts}>
      <summary>{`Seleccionar cuentas (${grants.accounts.length}/${offeredAccounts.length})`}</summary>
      <div className="choices">
        {offeredAccounts.length ? null : (
          <p className="muted">No hay cuentas contables configuradas.</p>
        )}
        {offeredAccounts.map(({ codigo, nombre }) => (
          <label key={codigo} className="tick">
            <input
              type="checkbox"
              checked={grants.accounts.includes(codigo)}
              disabled={readOnly}
              onChange={(event) => setAccount(codigo, event.target.checked)}
            />
            {nombre}
          </label>
        ))}
      </div>
    </details>
  );

  // A group with nothing selectable has its own box locked. The account list appears only while
  // its permission is listed in the grants; hiding it doesn't clear the accounts chosen.
  return (
    <section className={styles.group}>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: `box` draws the control */}
      <label className={`tick ${styles.groupName}`}>
        {box(selectable, readOnly || !selectable.length)}
        {group.name}
      </label>
      {group.sections.map(({ heading, permissions }) => (
        <Fragment key={heading ?? ''}>
          {heading ? <h3>{heading}</h3> : null}
          {permissions.map(({ id, label }) => (
            <Fragment key={id}>
              {/* biome-ignore lint/a11y/noLabelWithoutControl: `box` draws the control */}
              <label className="tick">
                {box([id], readOnly || !isSelectable(id))}
                {label}
              </label>
              {id === SEE_BY_ACCOUNT && grants.permissions.includes(id) ? accountPicker : null}
            </Fragment>
          ))}
        </Fragment>
      ))}
    </section>
  );
}
