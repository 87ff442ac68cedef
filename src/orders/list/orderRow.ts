import type { Pedido } from '@/core/records/orderRecord';
import {
  cleanClientName,
  type OrderClientIndex,
  UNNAMED_CLIENT,
} from '@/orders/list/orderClientIndex';
import { hasElectronicDocument, orderNumber } from '@/orders/list/orderText';

/** What one line of the list shows, on the desk and on the phone. */
export interface OrderRow {
  order: Pedido;
  number: string;
  /** Some orders have a time behind their day. */
  day: string;
  electronicNumber: string;
  /** Names the business. */
  business: string;
  /** Names the person; "" when that is the same. */
  contact: string;
  phone: string;
  seller: string;
  lines: number;
  hasNote: boolean;
  hasElectronicDocument: boolean;
}

export function toOrderRow(
  order: Pedido,
  clientIndex: OrderClientIndex,
  sellerOf: (order: Pedido) => string,
): OrderRow {
  const client = clientIndex.find(order)?.client;
  const person = cleanClientName(client?.nombre);
  const business =
    cleanClientName(client?.nombre_negocio) ||
    cleanClientName(order.clienteNombre) ||
    person ||
    UNNAMED_CLIENT;
  return {
    order,
    number: orderNumber(order),
    day: order.fecha?.slice(0, 10) || 'N/A',
    electronicNumber: order.facturaElectronicaNumeroPrincipal ?? '',
    business,
    contact: person === business ? '' : person,
    phone: client?.celular || client?.telefono || '',
    seller: sellerOf(order),
    lines: order.items?.length ?? 0,
    hasNote: Boolean(order.notas || order.comentario || order.observaciones),
    hasElectronicDocument: hasElectronicDocument(order),
  };
}
