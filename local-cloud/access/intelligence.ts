import { type AccessRow, type Grant, writing } from './check/accessRow';

/** Whoever may open the audit log may delete in it. No condition, so that a deletion sent again passes. */
const auditors: Grant = { keys: ['auditoria:ver', 'auditoria:ver_logs'] };

export const accessRows: readonly AccessRow[] = [
  { collection: 'auditoria_ediciones_factura', read: 'signedIn', delete: [auditors] },
  { collection: 'historial_cambios_inventario', delete: [auditors] },
  // Deleting the settlement of an incident opens the incident again.
  {
    collection: 'pedidos',
    change: [{ ...auditors, fields: ['novedadGestionada', 'novedadGestionadaAt', 'updatedAt'] }],
  },
  {
    collection: 'configuracion',
    ids: ['estrategiaExclusiones'],
    ...writing({
      keys: ['inventario:ver', 'productos:ver', 'reportes:inventario', 'kpi:ver_global'],
    }),
  },
];
