/*
 * Turns the user's permission texts into one flag for each action of the client list, so that its
 * code can ask for rights.edit and needn't know the texts.
 */
import { usePermissions } from '@/core/permissions/usePermissions';

export interface ClientListRights {
  create: boolean;
  edit: boolean;
  delete: boolean;
  viewDetail: boolean;
  /**
   * Needs two permissions at once; either alone leaves it false.
   */
  kpi: boolean;
  noSales: boolean;
  comment: boolean;
  invoices: boolean;
  import: boolean;
  export: boolean;
  expenses: boolean;
  select: boolean;
}

export function useClientListRights(): ClientListRights {
  const { has } = usePermissions();
  const rights = {
    create: has('clientes:crear'),
    edit: has('clientes:editar'),
    delete: has('clientes:eliminar'),
    viewDetail: has('clientes:ver_detalle'),
    kpi: has('clientes:ver_kpi') && has('kpi:ver_cliente'),
    noSales: has('clientes:ver_seguimiento'),
    comment: has('clientes:agregar_comentarios'),
    invoices: has('clientes:ver_facturas'),
    import: has('cargue:clientes'),
    export: has('reportes:exportar'),
    expenses: has('gastos:ver'),
  };
  // Ticking clients serves editing, deleting and exporting, so any one of these rights allows it.
  return { ...rights, select: rights.edit || rights.delete || rights.export };
}
