import { isSameValue } from '@/core/documents/isSameValue';
import {
  normalizePermissionIds,
  PERMISSION_CATALOG,
  type PermissionId,
} from '@/core/permissions/permissionCatalog';
import { getAllowedExpenseAccounts } from '@/core/permissions/permissionPolicy';
import type { Rol } from '@/core/records/rol';
import { distinctTexts } from '@/core/text/trimmedText';

/** What the editor grants a role. It never holds both ways of seeing expenses. */
export interface RoleGrants {
  permissions: PermissionId[];
  /** Codes; in older roles names, until the accounts are known. */
  accounts: string[];
}

const SEE_ALL = 'gastos:ver';
export const SEE_BY_ACCOUNT = 'gastos:ver_por_cuenta';
export const NO_FULL_ACCESS = 'No tienes permiso para conceder acceso total.';

const EXPENSE_OPERATIONS: readonly PermissionId[] = [
  'gastos:crear',
  'gastos:editar',
  'gastos:eliminar',
  'gastos:aprobar',
  'gastos:cambiar_billetera',
];
const KNOWN_KEYS = new Set<string>(PERMISSION_CATALOG.map(({ id }) => id));

/** The keys that can be held together: seeing all expenses wins. */
const compatible = (keys: readonly PermissionId[]) =>
  [...new Set(keys)].filter((key) => key !== SEE_BY_ACCOUNT || !keys.includes(SEE_ALL));

export function readGrants(role: Rol): RoleGrants {
  const known = normalizePermissionIds(role.permissions).filter((key) => KNOWN_KEYS.has(key));
  return {
    permissions: compatible(known),
    accounts: distinctTexts(getAllowedExpenseAccounts(role)),
  };
}

export function revoke(grants: RoleGrants, keys: readonly PermissionId[]): RoleGrants {
  return {
    permissions: grants.permissions.filter((key) => !keys.includes(key)),
    accounts: keys.includes(SEE_BY_ACCOUNT) ? [] : grants.accounts,
  };
}

export function grant(grants: RoleGrants, keys: readonly PermissionId[]): RoleGrants {
  const added = compatible(keys);
  let kept = grants;
  if (added.includes(SEE_ALL)) kept = revoke(grants, [SEE_BY_ACCOUNT]);
  if (added.includes(SEE_BY_ACCOUNT)) kept = revoke(grants, [SEE_ALL]);
  return { ...kept, permissions: compatible([...kept.permissions, ...added]) };
}

/** What a user has made of the grants that were stored at the time. */
export interface GrantsEdit {
  from: RoleGrants;
  to: RoleGrants;
}

const without = <T>(items: readonly T[], others: readonly T[]) =>
  items.filter((item) => !others.includes(item));

/** Lays the user's own changes over the role as it is now, so that what a colleague gave or took meanwhile stays so. */
export function withGrantsEdit(stored: RoleGrants, { from, to }: GrantsEdit): RoleGrants {
  const kept = revoke(stored, without(from.permissions, to.permissions));
  const { permissions, accounts } = grant(kept, without(to.permissions, from.permissions));
  if (isSameValue(from.accounts, to.accounts)) return { permissions, accounts };
  return { permissions, accounts: to.accounts };
}

export const grantsAll = ({ permissions }: RoleGrants, keys: readonly PermissionId[]): boolean =>
  compatible(keys).every((key) => permissions.includes(key));

/** Why the role can't be saved like this; "" when it can. */
export function expenseAccessProblem({ permissions, accounts }: RoleGrants): string {
  if (permissions.includes(SEE_BY_ACCOUNT)) {
    return accounts.length
      ? ''
      : 'Selecciona al menos una cuenta contable para el acceso de gastos por cuenta.';
  }
  const worksBlind =
    !permissions.includes(SEE_ALL) && EXPENSE_OPERATIONS.some((key) => permissions.includes(key));
  return worksBlind
    ? 'Selecciona si el rol verá todos los gastos o únicamente gastos por cuentas contables.'
    : '';
}
