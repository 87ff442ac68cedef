// What the origins and details of stock movements say, in the words of every writer there has been.
import { readOnce } from '@/core/functions/readOnce';
import { startsWithAny, underscored } from '@/intelligence/audit-log/auditValues';

/** Of an origin or a type: thousands of rows share a handful. */
export const movementCode = readOnce<string, string>(underscored);

export const isStateOrigin = (code: string) =>
  code === 'CAMBIO_ESTADO_PEDIDO' || code === 'CAMBIO_ESTADO';

export const isSaleOrigin = (code: string) =>
  code === 'FACTURA_VENTA' || code === 'FACTURA_PEDIDOS';

export const isAutomaticOrigin = (code: string) =>
  ['APROBACION_PARCIAL_AUTOMATICA', 'GESTION_AUTOMATICA', 'GESTIÓN_AUTOMÁTICA'].includes(code) ||
  startsWithAny(code, 'GESTION_NOVEDAD_', 'APROBACION_NOVEDAD_');

export const isVoidingType = (code: string) => code === 'ANULADO' || code === 'RECHAZADO';

export const isOrderType = (code: string) =>
  code === 'SALIDA_FACTURA' || code === 'INGRESO_FACTURA';

export const tellsReturn = (detail: string) => /devoluci[oó]n/i.test(detail);

export const tellsStateChange = (detail: string) => /cambio de estado|cambio_estado/i.test(detail);

export const tellsInvoiceEdit = (detail: string) =>
  /ajuste por edici[oó]n de factura/i.test(detail);
