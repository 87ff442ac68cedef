import { isAnnulledOrRefusedState, isExchange, isReturn } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { type KeptLine, keptLinesOf } from '@/core/rules/deliveredGoods';
import { normalizeStatusCode } from '@/core/text/foldText';
import { hasElectronicDocument } from '@/orders/list/orderText';

/** One line a product. */
export interface InvoiceableLine {
  /** Upper case. */
  sku: string;
  cantidad: number;
}

const REFUSED = new Set(['RECHAZADO', 'NO_ENTREGADO']);
const DELIVERED = new Set(['ENTREGADO_TOTAL', 'ENTREGADO_PARCIAL']);

const isCancelled = (order: Pedido) => isAnnulledOrRefusedState(order.estado || order.status);

const deliveryState = (order: Pick<Pedido, 'registroEntrega' | 'entregaInfo'>) =>
  normalizeStatusCode(order.registroEntrega?.estadoFinal || order.entregaInfo?.status);

/** What a client sent back is settled by the office before anything is invoiced. */
const waitsForApproval = (order: Pedido) =>
  deliveryState(order) === 'ENTREGADO_PARCIAL' && order.novedadGestionada !== true;

/** A delivered order may have been corrected since; its invoice holds what the client has by now. */
function sourceLines({ items = [], ...order }: Pedido): KeptLine<ItemPedido>[] {
  if (!DELIVERED.has(deliveryState(order))) return keptLinesOf(items, []);
  return order.registroEntrega ? keptLinesOf(items, order.registroEntrega.items ?? []) : [];
}

/** What was really delivered, or ordered where no delivery says otherwise. */
export function getInvoiceableLines(order: Pedido): InvoiceableLine[] {
  if (isCancelled(order) || REFUSED.has(deliveryState(order)) || waitsForApproval(order)) return [];
  const quantities = new Map<string, number>();
  for (const { line, units } of sourceLines(order)) {
    const sku = normalizeSkuKey(line.sku);
    if (!sku || units <= 0 || isReturn(line) || isExchange(line)) continue;
    quantities.set(sku, (quantities.get(sku) ?? 0) + units);
  }
  return Array.from(quantities, ([sku, cantidad]) => ({ sku, cantidad }));
}

/** What came back can't stand on an invoice, though the order's total has it taken off. */
export const leavesOutReturns = (order: Pedido): boolean =>
  sourceLines(order).some(({ line, units }) => units > 0 && isReturn(line));

/** Text for the user; "" when a draft can be made. */
export function getElectronicInvoiceBlockReason(order: Pedido): string {
  if (hasElectronicDocument(order))
    return 'Este pedido ya tiene un documento electrónico vinculado';
  if (isCancelled(order)) return 'Un pedido anulado o rechazado no puede facturarse';
  if (REFUSED.has(deliveryState(order))) return 'La entrega rechazada no puede facturarse';
  if (waitsForApproval(order)) return 'Aprueba primero la novedad de entrega parcial';
  if (getInvoiceableLines(order).length === 0) return 'El pedido no tiene productos facturables';
  return '';
}

export function canCreateElectronicInvoiceDraft(order: Pedido): boolean {
  return !hasElectronicDocument(order) && getInvoiceableLines(order).length > 0;
}
