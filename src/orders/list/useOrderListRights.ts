import { usePermissions } from '@/core/permissions/usePermissions';

export interface OrderListRights {
  create: boolean;
  edit: boolean;
  delete: boolean;
  changeState: boolean;
  annul: boolean;
  print: boolean;
  export: boolean;
  import: boolean;
  invoice: boolean;
  clientKpi: boolean;
  select: boolean;
}

export function useOrderListRights(showElectronicInvoiceAction: boolean): OrderListRights {
  const { has } = usePermissions();
  const rights = {
    create: has('pedidos:crear'),
    edit: has('pedidos:editar'),
    delete: has('pedidos:eliminar'),
    changeState: has('pedidos:cambiar_estado'),
    annul: has('pedidos:anular'),
    print: has('pedidos:imprimir'),
    export: has('reportes:exportar'),
    import: has('cargue:pedidos'),
    invoice: showElectronicInvoiceAction && has('facturas_venta_electronicas:crear_borrador'),
    clientKpi: has('clientes:ver_kpi') && has('kpi:ver_cliente'),
  };
  return {
    ...rights,
    select: rights.changeState || rights.print || rights.delete || rights.export,
  };
}
