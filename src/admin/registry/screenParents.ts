import type { ScreenId } from '@/controls/navigation/screenIds';

/** The module screen to which a screen belongs; a screen that isn't listed is its own. */
export const screenParentView: Readonly<Partial<Record<ScreenId, ScreenId>>> = {
  ADMIN_PEDIDO_CREATE: 'PEDIDOS_LIST',
  ADMIN_PEDIDO_EDIT: 'PEDIDOS_LIST',
  PEDIDOS_IMPORT: 'PEDIDOS_LIST',
  CLIENTE_FACTURAS: 'CLIENTES_LIST',
  CLIENTE_COMENTARIOS: 'CLIENTES_LIST',
  CLIENTE_VISITAS_LIST: 'CLIENTES_LIST',
  CLIENTES_CREATE: 'CLIENTES_LIST',
  CLIENTES_EDIT: 'CLIENTES_LIST',
  CLIENTES_VIEW: 'CLIENTES_LIST',
  CLIENTES_VIEW_ONLY: 'CLIENTES_LIST',
  CLIENTE_KPI: 'CLIENTES_LIST',
  CLIENTE_KARDEX: 'CLIENTES_LIST',
  FACTURA_COMPRA_VIEW: 'COMPRAS_REPORTES_LIST',
  FLUJO_DE_CAJA: 'REPORTES',
  SALUD_INVENTARIO: 'REPORTES',
  HISTORIAL_PRODUCTOS: 'REPORTES',
  INTELIGENCIA_CLIENTES: 'REPORTES',
  KPI_CONFIG: 'KPI_VIEW',
  DATA_ENTRY: 'KPI_VIEW',
};

/** Whether the menu entry stands for the current screen or the module it belongs to. */
export function isSideButtonActive(entryView: ScreenId, currentView: ScreenId): boolean {
  return entryView === (screenParentView[currentView] ?? currentView);
}
