/*
 * Holds the table of dashboard entries and derives from it what a user sees and which screens to
 * load early. Both derivations take a permission check as a function, so this code knows nothing
 * of the user. An entry is open to whoever has one of its permissions, and signing out is treated
 * apart by its view. The table's order carries through to both results.
 */
import type { ScreenId } from '@/controls/navigation/screenIds';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import {
  ACCOUNTING_VIEW_PERMISSIONS,
  EXPENSE_VIEW_PERMISSIONS,
  MAILBOX_PERMISSIONS,
} from '@/core/permissions/permissionPolicy';

export interface AdminMenuItem {
  /** "LOGOUT" signs out. */
  view: ScreenId;
  label: string;
  /** "#RRGGBB". */
  color: string;
  /** The user needs one of these. */
  permissions: readonly PermissionId[];
}

/**
 * One matching permission must be enough for true. Passing a check that wants all of them would
 * hide entries such as CRM, which opens with crm:ver or tareas:ver.
 */
export type HasAnyPermission = (ids: readonly PermissionId[]) => boolean;

/** An entry that any of the permissions opens. */
export const menuEntry = (
  view: ScreenId,
  label: string,
  color: string,
  ...permissions: PermissionId[]
): AdminMenuItem => ({ view, label, color, permissions });

/** Entries of the dashboard's side menu, in order. */
export const adminMenuItems: readonly AdminMenuItem[] = [
  menuEntry('DASHBOARD', 'INICIO', '#334155', 'dashboard:ver'),
  menuEntry('KPI_VIEW', 'KPI', '#4F46E5', 'kpi:ver_global'),
  menuEntry('KPI_CHARTS', 'CHART', '#06B6D4', 'kpi:ver_config'),
  menuEntry('CRM', 'CRM', '#7C3AED', 'crm:ver', 'tareas:ver'),
  menuEntry('OFERTAS', 'ACCION', '#DB2777', 'ofertas:ver'),
  menuEntry('VENTAS_LIST', 'VENTAS', '#16A34A', 'ventas:ver'),
  menuEntry('PEDIDOS_LIST', 'PEDIDOS', '#EA580C', 'pedidos:ver'),
  menuEntry('CARGUE_DIARIO', 'CARGUE', '#84CC16', 'cargue:ver'),
  menuEntry('ENTREGAS', 'ENTREGAS', '#9333EA', 'entregas:ver'),
  menuEntry('CLIENTES_LIST', 'Contactos', '#2563EB', 'clientes:ver'),
  menuEntry('GESTOR_RUTAS', 'VISITAS', '#D97706', 'visitas:ver'),
  menuEntry('INVENTARIO_LIST', 'INVENTARIO', '#F43F5E', 'inventario:ver'),
  menuEntry('PRODUCTOS', 'PRODUCTOS', '#CA8A04', 'productos:ver'),
  menuEntry('INCENTIVOS', 'INCENTIVOS', '#F59E0B', 'incentivos:ver'),
  menuEntry('REPORTES', 'AUDITORÍA', '#059669', 'reportes:ver'),
  menuEntry('CONTABILIDAD', 'CONTABILIDAD', '#047857', ...ACCOUNTING_VIEW_PERMISSIONS),
  menuEntry(
    'UTILIDAD',
    'ANÁLISIS FINANCIERO',
    '#6366f1',
    'costos:ver',
    'utilidad:ver',
    'rentabilidad:ver',
  ),
  menuEntry('MERCANCIA_CARGA', 'MERCANCIA', '#E11D48', 'compras:crear'),
  menuEntry(
    'FLUJO_DE_CAJA',
    'Flujo Caja',
    '#0891B2',
    'gastos:ver_por_cuenta',
    'costos:ver',
    'utilidad:ver',
    'rentabilidad:ver',
  ),
  menuEntry('GASTOS_REGISTRO', 'GASTOS', '#BE123C', 'gastos:crear'),
  menuEntry('GASTOS_GENERALES', 'GASTOS GENERALES', '#6366F1', ...EXPENSE_VIEW_PERMISSIONS),
  menuEntry('COMPRAS_REPORTES_LIST', 'COMPRAS', '#0F766E', 'compras:ver', 'reportes:compras'),
  menuEntry('BUZON_ERP', 'BUZÓN ERP', '#FF6A00', ...MAILBOX_PERMISSIONS),
  menuEntry('AYUDA_SOPORTE', 'AYUDA', '#0F766E', 'soporte:ver'),
  menuEntry('AJUSTES', 'AJUSTES', '#475569', 'ajustes:ver'),
  menuEntry('LOGOUT', 'Salir', '#DC2626'),
];

/** What the user may see; the home doesn't list itself. */
export function visibleMenuItems(
  currentView: ScreenId,
  userHasAny: HasAnyPermission,
): AdminMenuItem[] {
  // LOGOUT lists no permissions, so it is let through by its view before the check is asked.
  // DASHBOARD is dropped only while it is the current screen: a user with just dashboard:ver gets
  // LOGOUT alone there, and DASHBOARD with LOGOUT elsewhere.
  return adminMenuItems.filter(
    ({ view, permissions }) =>
      view === 'LOGOUT' ||
      (userHasAny(permissions) && !(view === 'DASHBOARD' && currentView === 'DASHBOARD')),
  );
}

/** Screens whose code is fetched ahead of time. */
export function prefetchScreenIds(userHasAny: HasAnyPermission): ScreenId[] {
  // LOGOUT is left out because it is an action without a screen to fetch. The result is a new
  // array, so the push below doesn't reach the table.
  const screens = adminMenuItems
    .filter(({ view, permissions }) => view !== 'LOGOUT' && userHasAny(permissions))
    .map(({ view }) => view);
  // The order forms have no menu entry, so they are added by hand. Any of the three permissions is
  // enough: with only pedidos:crear the forms are listed although PEDIDOS_LIST, which needs
  // pedidos:ver, is not.
  if (userHasAny(['pedidos:crear', 'pedidos:editar', 'pedidos:ver'])) {
    screens.push('ADMIN_PEDIDO_CREATE', 'ADMIN_PEDIDO_EDIT');
  }
  return screens;
}
