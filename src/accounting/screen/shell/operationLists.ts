import { bogotaDayOf, normalizeDateText } from '@/core/calendar/bogotaDate';
import type { Pedido } from '@/core/records/orderRecord';
import { type FacturaCompra, isGoodsReceived } from '@/core/records/purchaseRecords';
import { normalizeStatusCode } from '@/core/text/foldText';

/** How the last delivery ended, in upper case; "" before the first. */
export const deliveryOutcome = ({ registroEntrega, entregaInfo }: Pedido): string =>
  String(registroEntrega?.estadoFinal || entregaInfo?.status || '').toUpperCase();

const DELIVERED = new Set(['ENTREGADO_TOTAL', 'ENTREGADO_PARCIAL']);

export const isDelivered = (pedido: Pedido): boolean => DELIVERED.has(deliveryOutcome(pedido));

export const deliveredOrders = (pedidos: Pedido[]): Pedido[] => pedidos.filter(isDelivered);

/** YYYY-MM-DD or "". */
export function deliveryDate({ entregaInfo, fecha }: Pedido): string {
  const delivered = entregaInfo?.fechaEntrega || fecha;
  return typeof delivered === 'string' ? delivered.slice(0, 10) : bogotaDayOf(delivered);
}

export const isVoidedPurchase = ({ estado }: { estado?: unknown }): boolean =>
  /^(?:ANULAD|CANCELAD)[OA]$/.test(normalizeStatusCode(estado));

export const isReceivedPurchase = (factura: {
  estado?: unknown;
  mercanciaRecibida?: unknown;
}): boolean => !isVoidedPurchase(factura) && isGoodsReceived(factura);

export const receivedPurchases = (facturas: FacturaCompra[]): FacturaCompra[] =>
  facturas.filter(isReceivedPurchase);

/** YYYY-MM-DD or "". */
export function purchaseDate(factura: { fechaRecepcion?: unknown; fechaCreacion?: unknown }) {
  return normalizeDateText(factura.fechaRecepcion) || normalizeDateText(factura.fechaCreacion);
}
