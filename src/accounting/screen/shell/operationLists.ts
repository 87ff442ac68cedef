/*
 * Decides which orders count as delivered and which purchases as received, and on what day. States
 * are brought to upper case or a normalized code before they are compared, and dates to a plain
 * day, since the records hold them in several forms or not at all.
 */
import { bogotaDayOf, normalizeDateText } from '@/core/calendar/bogotaDate';
import type { Pedido } from '@/core/records/orderRecord';
import { type FacturaCompra, isGoodsReceived } from '@/core/records/purchaseRecords';
import { normalizeStatusCode } from '@/core/text/foldText';

/** How the last delivery ended, in upper case; "" before the first. */
export const deliveryOutcome = ({ registroEntrega, entregaInfo }: Pedido): string =>
  String(registroEntrega?.estadoFinal || entregaInfo?.status || '').toUpperCase();

/**
 * A partial delivery counts as delivered too.
 */
const DELIVERED = new Set(['ENTREGADO_TOTAL', 'ENTREGADO_PARCIAL']);

export const isDelivered = (pedido: Pedido): boolean => DELIVERED.has(deliveryOutcome(pedido));

export const deliveredOrders = (pedidos: Pedido[]): Pedido[] => pedidos.filter(isDelivered);

/** YYYY-MM-DD or "". */
export function deliveryDate({ entregaInfo, fecha }: Pedido): string {
  // Without a delivery date the order's own date stands in. A text is cut to its first ten
  // characters, so "2024-05-03 10:00" gives "2024-05-03".
  const delivered = entregaInfo?.fechaEntrega || fecha;
  return typeof delivered === 'string' ? delivered.slice(0, 10) : bogotaDayOf(delivered);
}

/**
 * Accepts both genders of each word, as in ANULADA and ANULADO, and nothing before or after it.
 */
export const isVoidedPurchase = ({ estado }: { estado?: unknown }): boolean =>
  /^(?:ANULAD|CANCELAD)[OA]$/.test(normalizeStatusCode(estado));

/**
 * Voiding wins: a voided purchase is left out even if its goods came in.
 */
export const isReceivedPurchase = (factura: {
  estado?: unknown;
  mercanciaRecibida?: unknown;
}): boolean => !isVoidedPurchase(factura) && isGoodsReceived(factura);

export const receivedPurchases = (facturas: FacturaCompra[]): FacturaCompra[] =>
  facturas.filter(isReceivedPurchase);

/**
 * Asks for a time and also a zone or offset. "2024-05-04T00:30:00Z" matches and falls on
 * 2024-05-03 in Bogota; a bare "2024-05-04" doesn't match, so its day isn't shifted.
 */
const MOMENT = /T.*(?:Z|[+-]\d{2}:?\d{2})$/;

/** YYYY-MM-DD or "". A receipt is stored as a moment in UTC: from 19:00 on its text names the next day. */
export const receiptDay = ({ fechaRecepcion: at }: { fechaRecepcion?: unknown }): string =>
  typeof at === 'string' && MOMENT.test(at) ? bogotaDayOf(at) : normalizeDateText(at);

/** YYYY-MM-DD or "". */
export const purchaseDate = (factura: { fechaRecepcion?: unknown; fechaCreacion?: unknown }) =>
  receiptDay(factura) || normalizeDateText(factura.fechaCreacion);
