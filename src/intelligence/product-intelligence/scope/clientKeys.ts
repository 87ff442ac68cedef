import type { Pedido } from '@/core/records/orderRecord';
import { distinctTexts, toTrimmedText } from '@/core/text/trimmedText';

/** A client, or a stop of a route. */
export type ClientIdentity = Partial<Record<'id' | 'codigo' | 'clienteId' | 'cliente_id', unknown>>;

export const toClientKey = (value: unknown): string => toTrimmedText(value).toLowerCase();

/** Every id of the record, trimmed and in lower case. */
export function clientIdentityKeys({
  id,
  codigo,
  clienteId,
  cliente_id,
}: ClientIdentity): string[] {
  return distinctTexts([id, codigo, clienteId, cliente_id].map(toClientKey));
}

/** The order's client in the same form; "" when it names none. */
export function orderClientKey(order: Pedido): string {
  return toClientKey(order.clienteId || order.clienteCodigo || order.cliente_id || order.ClienteId);
}
