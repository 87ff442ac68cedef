import { readOnce } from '@/core/functions/readOnce';
import { isCalledOffState } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { toDateValue } from '@/routes/services/dateValue';

/** An id, code or name as routes, zones and orders are matched by it. */
export const toMatchKey = (value: unknown): string => toTrimmedText(value).toUpperCase();

export interface OrderFacts {
  /** Such an order counts in no figure of the routes. */
  isVoided(order: Pedido): boolean;
  /** The client's id or code as a match key; '' when the order names none. */
  clientKey(order: Pedido): string;
  /** Orders of one day share the object. */
  date(order: Pedido): Date | null;
}

/** Readers for one pass over the orders: thousands share their state, client and day, so each value is read once. */
export function createOrderFacts(): OrderFacts {
  const isCalledOff = readOnce(isCalledOffState);
  const keyOf = readOnce(toMatchKey);
  const dateOf = readOnce(toDateValue);
  return {
    isVoided: (order) => isCalledOff(order.estado || order.status),
    clientKey: (order) =>
      keyOf(order.clienteId || order.cliente_id || order.clienteCodigo || order.codigo_cliente),
    date: (order) => dateOf(order.fecha || order.created_at || order.createdAt),
  };
}
