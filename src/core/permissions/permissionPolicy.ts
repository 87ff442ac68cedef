import {
  currentPermissionId,
  legacyPermissionId,
  type PermissionId,
} from '@/core/permissions/permissionCatalog';
import { distinctTexts } from '@/core/text/trimmedText';

/** What the policy reads of a role document. */
export interface RolePermissions {
  id: string;
  permissions?: readonly string[];
  /** Codes of accounting accounts (account names in older roles). */
  expenseAccounts?: readonly string[];
}

export const EXPENSE_VIEW_PERMISSIONS = ['gastos:ver', 'gastos:ver_por_cuenta'] as const;

export const MAILBOX_PERMISSIONS: readonly PermissionId[] = [
  'buzon:sincronizar',
  'buzon:revisar',
  'buzon:descartar',
  'buzon:descargar',
  'buzon:limpiar',
];

export const ACCOUNTING_VIEW_PERMISSIONS: readonly PermissionId[] = [
  'contabilidad:ver',
  'contabilidad:ver_resumen',
  'contabilidad:ver_estados_financieros',
  'contabilidad:ver_movimientos',
  'contabilidad:ver_auxiliares',
  'contabilidad:ver_catalogo_cuentas',
  'contabilidad:ver_control',
  'contabilidad:ver_configuracion',
  'documentos_electronicos:ver_facturas_venta',
  'documentos_electronicos:ver_soportes',
  'facturas_venta_electronicas:ver',
];

/** A role needs one of these before indicator definitions are loaded for it. */
export const KPI_DATA_PERMISSIONS: readonly PermissionId[] = [
  'kpi:ver_config',
  'kpi:editar_config',
  'kpi:ver_cliente',
  'kpi:ver_global',
  'incentivos:ver',
  'incentivos:ver_progreso',
  'ventas:ver',
  'reportes:ver',
  'dashboard:ver',
  'liquidaciones:ver',
  'rentabilidad:ver',
];

const EXPENSE_ACCOUNT_PREFIX = 'gastos:cuenta:';

/** The role is found by its exact id; `admin:full_access` passes every check. */
export function roleHasPermission(
  roleId: string | undefined,
  id: PermissionId,
  roles: readonly RolePermissions[],
): boolean {
  const held = roles.find((role) => role.id === roleId)?.permissions ?? [];
  if (held.includes('admin:full_access')) return true;
  const currentId = currentPermissionId(id);
  const legacyId = legacyPermissionId(currentId);
  return held.includes(currentId) || (legacyId !== undefined && held.includes(legacyId));
}

/** False for an empty list of keys. */
export function roleHasAnyPermission(
  roleId: string | undefined,
  ids: readonly PermissionId[],
  roles: readonly RolePermissions[],
): boolean {
  return ids.some((id) => roleHasPermission(roleId, id, roles));
}

/** As `roleHasAnyPermission`, for a role or role list that may not be there yet: false then. */
export function roleIdHasAnyPermission(
  roleId: string | undefined,
  ids: readonly PermissionId[],
  roles: readonly RolePermissions[] | undefined,
): boolean {
  return Boolean(roleId && roles?.length) && roleHasAnyPermission(roleId, ids, roles ?? []);
}

/** Whether the role holds `admin:full_access`. */
export function isSuperAdminRole(
  roleId: string | undefined,
  roles: readonly RolePermissions[] | undefined,
): boolean {
  return roleIdHasAnyPermission(roleId, ['admin:full_access'], roles);
}

/** Whether these keys show expenses of some accounts only. */
export function isExpenseAccountRestricted(ids: readonly string[]): boolean {
  return (
    ids.includes('gastos:ver_por_cuenta') &&
    !ids.includes('gastos:ver') &&
    !ids.includes('admin:full_access')
  );
}

function decodeAccount(encoded: string): string {
  try {
    return decodeURIComponent(encoded);
  } catch {
    return encoded;
  }
}

/** Accounts whose expenses the role may see: codes, in older roles names. */
export function getAllowedExpenseAccounts(role: RolePermissions | null | undefined): string[] {
  const { expenseAccounts, permissions } = role ?? {};
  const accounts = Array.isArray(expenseAccounts) ? distinctTexts(expenseAccounts) : [];
  if (accounts.length) return accounts;
  return distinctTexts(
    (permissions ?? [])
      .filter((id) => id.startsWith(EXPENSE_ACCOUNT_PREFIX))
      .map((id) => decodeAccount(id.slice(EXPENSE_ACCOUNT_PREFIX.length))),
  );
}
