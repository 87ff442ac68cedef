/*
 * Says which permissions open a screen. The table holds for each listed screen either a fixed rule
 * or a function of the editing state, and ruleForScreen turns both into a plain rule. Whether a
 * role meets that rule is decided by passesRule in useDashboardPermissions.
 */
import type { ScreenId } from '@/controls/navigation/screenIds';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import {
  ACCOUNTING_VIEW_PERMISSIONS,
  EXPENSE_VIEW_PERMISSIONS,
  MAILBOX_PERMISSIONS,
} from '@/core/permissions/permissionPolicy';

/** Every key of `all`, or one key of `any`. */
export type ScreenPermissionRule =
  { all: readonly PermissionId[] } | { any: readonly PermissionId[] };

/**
 * Both flags have to describe the moment of the check, since the same screen id can need other
 * keys once they change.
 */
export interface ScreenRuleState {
  /** The order editor only shows its order. */
  isAdminOrdenLocked: boolean;
  /** An existing purchase invoice is being edited. */
  editingPurchaseInvoice: boolean;
}

/**
 * passesRule tells the two shapes apart by the presence of `all`, so a rule must carry just one of
 * the two names. It should also name at least one key: an empty `all` passes for every role that
 * is found.
 */
const all = (...keys: PermissionId[]): ScreenPermissionRule => ({ all: keys });
const any = (...keys: PermissionId[]): ScreenPermissionRule => ({ any: keys });

/**
 * One rule object for SALUD_INVENTARIO and HISTORIAL_PRODUCTOS, so a change here opens or closes
 * both.
 */
const productIntelligence = any('inventario:ver', 'productos:ver', 'reportes:inventario');
/**
 * Shared by COSTOS and UTILIDAD. FLUJO_DE_CAJA repeats these three keys and adds one of its own,
 * so it has to be changed separately.
 */
const margins = any('costos:ver', 'utilidad:ver', 'rentabilidad:ver');

/** Two of the rules depend on what is being edited. A screen without a rule is open to everybody. */
export const screenPermissionRules: Readonly<
  Partial<
    Record<ScreenId, ScreenPermissionRule | ((state: ScreenRuleState) => ScreenPermissionRule)>
  >
> = {
  DASHBOARD: all('dashboard:ver'),
  PEDIDOS_LIST: all('pedidos:ver'),
  // With 'pedidos:ver' alone a role gets into a locked order and is refused as soon as the order
  // can be edited.
  ADMIN_PEDIDO_EDIT: ({ isAdminOrdenLocked }) =>
    all(isAdminOrdenLocked ? 'pedidos:ver' : 'pedidos:editar'),
  ADMIN_PEDIDO_CREATE: all('pedidos:crear'),
  PEDIDOS_IMPORT: all('cargue:pedidos'),
  CLIENTES_LIST: all('clientes:ver'),
  CLIENTES_CREATE: all('clientes:crear'),
  CLIENTES_EDIT: all('clientes:editar'),
  CLIENTES_VIEW: all('clientes:ver_detalle'),
  CLIENTES_VIEW_ONLY: all('clientes:ver_detalle'),
  CLIENTES_IMPORT: all('cargue:clientes'),
  CLIENTE_FACTURAS: all('clientes:ver_facturas'),
  CLIENTE_COMENTARIOS: all('clientes:agregar_comentarios'),
  CLIENTE_VISITAS_LIST: all('clientes:ver_seguimiento', 'visitas:ver'),
  CLIENTE_KPI: all('clientes:ver_kpi', 'kpi:ver_cliente'),
  CLIENTE_KARDEX: all('clientes:ver_detalle', 'kpi:ver_cliente'),
  PROVEEDOR_KPI: any(...EXPENSE_VIEW_PERMISSIONS),
  INVENTARIO_LIST: all('inventario:ver'),
  PRODUCTOS: all('productos:ver'),
  VENTAS_LIST: all('ventas:ver'),
  OFERTAS: all('ofertas:ver'),
  REPORTES: all('reportes:ver'),
  CONTABILIDAD: any(...ACCOUNTING_VIEW_PERMISSIONS),
  FLUJO_DE_CAJA: any('gastos:ver_por_cuenta', 'costos:ver', 'utilidad:ver', 'rentabilidad:ver'),
  SALUD_INVENTARIO: productIntelligence,
  HISTORIAL_PRODUCTOS: productIntelligence,
  INTELIGENCIA_CLIENTES: any('rentabilidad:ver_cliente', 'clientes:ver', 'reportes:clientes'),
  AJUSTES: all('ajustes:ver'),
  USUARIOS: all('usuarios:ver'),
  INCENTIVOS: all('incentivos:ver'),
  ENTREGAS: all('entregas:ver'),
  GASTOS_REGISTRO: all('gastos:crear'),
  GASTOS_GENERALES: any(...EXPENSE_VIEW_PERMISSIONS),
  BUZON_ERP: any(...MAILBOX_PERMISSIONS),
  COSTOS: margins,
  UTILIDAD: margins,
  KPI_VIEW: all('kpi:ver_global'),
  KPI_CONFIG: all('kpi:ver_config'),
  KPI_CHARTS: all('kpi:ver_config'),
  VISITAS: all('visitas:ver'),
  ORGANIZADOR_RUTAS: all('visitas:ver'),
  GESTOR_RUTAS: all('visitas:ver'),
  CARGUE_DIARIO: all('cargue:ver'),
  // Receiving goods is enough to work on an existing invoice but not to start one: with
  // 'compras:recibir_mercancia' alone the screen opens only while editingPurchaseInvoice is true.
  MERCANCIA_CARGA: ({ editingPurchaseInvoice }) =>
    editingPurchaseInvoice
      ? any('compras:editar', 'compras:recibir_mercancia')
      : all('compras:crear'),
  FACTURA_COMPRA_VIEW: all('compras:ver'),
  COMPRAS_REPORTES_LIST: any('compras:ver', 'reportes:compras'),
  CRM: any('crm:ver', 'tareas:ver'),
  AYUDA_SOPORTE: all('soporte:ver'),
};

export function ruleForScreen(
  screen: ScreenId,
  state: ScreenRuleState,
): ScreenPermissionRule | undefined {
  // Undefined means that the screen has no rule and callers treat it as open, so a new screen
  // stays open to everybody until it is listed in the table.
  const rule = screenPermissionRules[screen];
  return typeof rule === 'function' ? rule(state) : rule;
}
