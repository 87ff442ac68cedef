import type { AdminMenuItem } from '@/admin/registry/adminMenu';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import {
  ACCOUNTING_VIEW_PERMISSIONS,
  EXPENSE_VIEW_PERMISSIONS,
  isSuperAdminRole,
  MAILBOX_PERMISSIONS,
  roleIdHasAnyPermission,
} from '@/core/permissions/permissionPolicy';
import type { Rol } from '@/settings/roles/rol';
import type { ScreenId } from '@/shell/navigation/screenIds';

const entry = (
  view: ScreenId,
  label: string,
  color: string,
  ...permissions: PermissionId[]
): AdminMenuItem => ({ view, label, color, permissions });

/** The home's own menu; its order and colours differ from the side menu of the other screens. */
export const adminHomeMenuItems: readonly AdminMenuItem[] = [
  entry('KPI_VIEW', 'KPI', '#3B28CC', 'kpi:ver_global'),
  entry('KPI_CHARTS', 'CHART', '#00AEEF', 'kpi:ver_config'),
  entry('CRM', 'CRM', '#8B00FF', 'crm:ver', 'tareas:ver'),
  entry('OFERTAS', 'ACCION', '#FF2E88', 'ofertas:ver'),
  entry('VENTAS_LIST', 'VENTAS', '#00B050', 'ventas:ver'),
  entry('PEDIDOS_LIST', 'PEDIDOS', '#FF6A00', 'pedidos:ver'),
  entry('CARGUE_DIARIO', 'CARGUE', '#059669', 'cargue:ver'),
  entry('ENTREGAS', 'ENTREGAS', '#B000E6', 'entregas:ver'),
  entry('CLIENTES_LIST', 'Contactos', '#0066FF', 'clientes:ver'),
  entry('GESTOR_RUTAS', 'VISITAS', '#FF9800', 'visitas:ver'),
  entry('INVENTARIO_LIST', 'INVENTARIO', '#FF3366', 'inventario:ver'),
  entry('PRODUCTOS', 'PRODUCTOS', '#B8860B', 'productos:ver'),
  entry('MERCANCIA_CARGA', 'MERCANCIA', '#E11D48', 'compras:crear'),
  entry('INCENTIVOS', 'INCENTIVOS', '#FFC400', 'incentivos:ver'),
  entry(
    'SALUD_INVENTARIO',
    'MATRIZ',
    '#D90429',
    'inventario:ver',
    'productos:ver',
    'reportes:inventario',
  ),
  entry(
    'FLUJO_DE_CAJA',
    'Flujo Caja',
    '#0077CC',
    'gastos:ver_por_cuenta',
    'costos:ver',
    'utilidad:ver',
    'rentabilidad:ver',
  ),
  entry('REPORTES', 'AUDITORÍA', '#00B894', 'reportes:ver'),
  entry('CONTABILIDAD', 'CONTABILIDAD', '#047857', ...ACCOUNTING_VIEW_PERMISSIONS),
  entry('GASTOS_REGISTRO', 'GASTOS', '#A8002A', 'gastos:crear'),
  entry('GASTOS_GENERALES', 'GASTOS GENERALES', '#2563EB', ...EXPENSE_VIEW_PERMISSIONS),
  entry('COMPRAS_REPORTES_LIST', 'COMPRAS', '#0F766E', 'compras:ver', 'reportes:compras'),
  entry('BUZON_ERP', 'BUZÓN ERP', '#FF6A00', ...MAILBOX_PERMISSIONS),
  entry('AYUDA_SOPORTE', 'AYUDA', '#0F766E', 'soporte:ver'),
  entry('AJUSTES', 'AJUSTES', '#34495E', 'ajustes:ver'),
];

/** The entries that the role may open; none while its rights aren't known. */
export function visibleHomeMenu(roleId: string | undefined, roles: readonly Rol[]) {
  if (isSuperAdminRole(roleId, roles)) return adminHomeMenuItems;
  return adminHomeMenuItems.filter(({ permissions }) =>
    roleIdHasAnyPermission(roleId, permissions, roles),
  );
}
