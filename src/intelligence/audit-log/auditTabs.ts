export type AuditTabId =
  'CAMBIOS_MANUALES' | 'EDICIONES_FACTURAS' | 'GESTIONES_ESTADOS' | 'MOVIMIENTOS_INVENTARIO';

/** Most rows that a table draws; the workbook takes all. */
export const auditLimits = {
  EDICIONES_RENDER: 180,
  GESTIONES_RENDER: 240,
  MOVIMIENTOS_RENDER: 240,
} as const;
