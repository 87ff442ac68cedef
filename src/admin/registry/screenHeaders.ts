/*
 * Supplies what the dashboard needs for the header above a screen: the set of screens that go
 * without one, and the texts and colour for a screen. The function doesn't look into the set, so
 * the caller has to ask it first.
 */
import { toMenuTitleCase } from '@/admin/layout/menuSections';
import { adminMenuItems } from '@/admin/registry/adminMenu';
import type { ScreenId } from '@/controls/navigation/screenIds';

export interface ScreenHeaderInfo {
  title: string;
  subtitle: string;
  /** "#RRGGBB". */
  color: string;
}

/** Screens over which the dashboard draws no header. */
export const screensWithOwnHeader: ReadonlySet<ScreenId> = new Set<ScreenId>([
  'KPI_VIEW',
  'KPI_CHARTS',
  'CRM',
  'OFERTAS',
  'UTILIDAD',
  'GASTOS_REGISTRO',
  'GASTOS_GENERALES',
  'BUZON_ERP',
  'VENTAS_LIST',
  'PEDIDOS_LIST',
  'ADMIN_PEDIDO_CREATE',
  'ADMIN_PEDIDO_EDIT',
  'CARGUE_DIARIO',
  'ENTREGAS',
  'CLIENTES_LIST',
  'CLIENTE_FACTURAS',
  'CLIENTE_COMENTARIOS',
  'CLIENTES_CREATE',
  'CLIENTES_EDIT',
  'CLIENTES_VIEW',
  'CLIENTES_VIEW_ONLY',
  'INTELIGENCIA_CLIENTES',
  'VISITAS',
  'ORGANIZADOR_RUTAS',
  'GESTOR_RUTAS',
  'INVENTARIO_LIST',
  'PRODUCTOS',
  'INCENTIVOS',
  'REPORTES',
  'MERCANCIA_CARGA',
  'FACTURA_COMPRA_VIEW',
  'COMPRAS_REPORTES_LIST',
  'FLUJO_DE_CAJA',
  'AYUDA_SOPORTE',
  'COSTOS',
  'AJUSTES',
  'SALUD_INVENTARIO',
  'HISTORIAL_PRODUCTOS',
  'CONTABILIDAD',
]);

/**
 * The title comes from the id itself: "PROVEEDOR_KPI" becomes "PROVEEDOR KPI" before the title
 * casing. The colour is that of the menu entry with the same view; a screen without an entry gets
 * the fixed '#334155'.
 */
export function screenHeaderInfo(screen: ScreenId): ScreenHeaderInfo {
  return {
    title: toMenuTitleCase(screen.replaceAll('_', ' ')),
    subtitle: 'Gestión y operación del módulo',
    color: adminMenuItems.find(({ view }) => view === screen)?.color ?? '#334155',
  };
}
