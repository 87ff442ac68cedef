import type { Pedido } from '@/core/records/orderRecord';

type ElectronicField =
  'facturaElectronicaNumeroPrincipal' | 'estadoFacturacionElectronica' | 'facturasElectronicasIds';

export const DRAFT_BLOCKS_EDIT =
  'El pedido tiene un borrador electrónico vinculado. Elimínalo o resuélvelo antes de editar el pedido.';

/** For sellers and merchandisers. */
export const DELIVERED_BLOCKS_EDIT = 'Este pedido ya fue entregado. Pide uno nuevo a la oficina.';

/** From a letter, a digit or "_" to the next blank; signs before it, such as a bracket, stay outside. */
const WORD = /[\p{L}\d_]\S*/gu;

/** Words of a state or name in title case; "N/A" for an empty text. */
export function toTitleCase(text: string): string {
  if (!text) return 'N/A';
  return text.replace(WORD, (word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase());
}

/** The invoice number, else the id, else "S/N". */
export function orderNumber({ facturaNum, id }: Pick<Pedido, 'facturaNum' | 'id'>): string {
  return String(facturaNum || id || 'S/N');
}

/** Whether an electronic invoice, or the draft of one, belongs to the order. */
export function hasElectronicDocument(order: Partial<Record<ElectronicField, unknown>>): boolean {
  return Boolean(
    order.facturaElectronicaNumeroPrincipal ||
      order.estadoFacturacionElectronica ||
      (Array.isArray(order.facturasElectronicasIds) && order.facturasElectronicasIds.length),
  );
}
