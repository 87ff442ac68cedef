/*
 * Lists the entries of the home's menu and picks those that a role may open. Each entry carries
 * its screen, label and colour, followed by the permissions that open it. Some of these come as
 * whole groups from the permission policy, so a right added to a group there opens the entry here
 * too. Filtering keeps the order of the list, which makes the order written here the one that the
 * menu receives.
 */
import { type AdminMenuItem, menuEntry } from '@/admin/registry/adminMenu';
import {
  ACCOUNTING_VIEW_PERMISSIONS,
  EXPENSE_VIEW_PERMISSIONS,
  isSuperAdminRole,
  MAILBOX_PERMISSIONS,
  roleIdHasAnyPermission,
} from '@/core/permissions/permissionPolicy';
import type { Rol } from '@/core/records/rol';

/** The home's own menu; its order and colours differ from the side menu of the other screens. */
export const adminHomeMenuItems: readonly AdminMenuItem[] = [
  menuEntry('KPI_VIEW', 'KPI', '#3B28CC', 'kpi:ver_global'),
  menuEntry('KPI_CHARTS', 'CHART', '#00AEEF', 'kpi:ver_config'),
  menuEntry('CRM', 'CRM', '#8B00FF', 'crm:ver', 'tareas:ver'),
  menuEntry('OFERTAS', 'ACCION', '#FF2E88', 'ofertas:ver'),
  menuEntry('VENTAS_LIST', 'VENTAS', '#00B050', 'ventas:ver'),
  menuEntry('PEDIDOS_LIST', 'PEDIDOS', '#FF6A00', 'pedidos:ver'),
  menuEntry('CARGUE_DIARIO', 'CARGUE', '#059669', 'cargue:ver'),
  menuEntry('ENTREGAS', 'ENTREGAS', '#B000E6', 'entregas:ver'),
  menuEntry('CLIENTES_LIST', 'Contactos', '#0066FF', 'clientes:ver'),
  menuEntry('GESTOR_RUTAS', 'VISITAS', '#FF9800', 'visitas:ver'),
  menuEntry('INVENTARIO_LIST', 'INVENTARIO', '#FF3366', 'inventario:ver'),
  menuEntry('PRODUCTOS', 'PRODUCTOS', '#B8860B', 'productos:ver'),
  menuEntry('MERCANCIA_CARGA', 'MERCANCIA', '#E11D48', 'compras:crear'),
  menuEntry('INCENTIVOS', 'INCENTIVOS', '#FFC400', 'incentivos:ver'),
  menuEntry(
    'SALUD_INVENTARIO',
    'MATRIZ',
    '#D90429',
    'inventario:ver',
    'productos:ver',
    'reportes:inventario',
  ),
  menuEntry(
    'FLUJO_DE_CAJA',
    'Flujo Caja',
    '#0077CC',
    'gastos:ver_por_cuenta',
    'costos:ver',
    'utilidad:ver',
    'rentabilidad:ver',
  ),
  menuEntry('REPORTES', 'AUDITORÍA', '#00B894', 'reportes:ver'),
  menuEntry('CONTABILIDAD', 'CONTABILIDAD', '#047857', ...ACCOUNTING_VIEW_PERMISSIONS),
  menuEntry('GASTOS_REGISTRO', 'GASTOS', '#A8002A', 'gastos:crear'),
  menuEntry('GASTOS_GENERALES', 'GASTOS GENERALES', '#2563EB', ...EXPENSE_VIEW_PERMISSIONS),
  menuEntry('COMPRAS_REPORTES_LIST', 'COMPRAS', '#0F766E', 'compras:ver', 'reportes:compras'),
  menuEntry('BUZON_ERP', 'BUZÓN ERP', '#FF6A00', ...MAILBOX_PERMISSIONS),
  menuEntry('AYUDA_SOPORTE', 'AYUDA', '#0F766E', 'soporte:ver'),
  menuEntry('AJUSTES', 'AJUSTES', '#34495E', 'ajustes:ver'),
];

/** The entries that the role may open; none while its rights aren't known. */
export function visibleHomeMenu(roleId: string | undefined, roles: readonly Rol[]) {
  // Gives the full list itself, not a copy, without looking at the permissions of single entries.
  // The roles are needed along with the id: while they are empty not even "admin" passes, and the
  // filter below then finds nothing either.
  if (isSuperAdminRole(roleId, roles)) return adminHomeMenuItems;
  // One of an entry's permissions is enough. A role with only "gastos:ver_por_cuenta" gets "Flujo
  // Caja" although it lacks "costos:ver", "utilidad:ver" and "rentabilidad:ver".
  return adminHomeMenuItems.filter(({ permissions }) =>
    roleIdHasAnyPermission(roleId, permissions, roles),
  );
}
