import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { groupByKey } from '@/intelligence/audit-log/auditValues';

/** The orders with these ids; of two with one id the later counts. */
export function ordersWithIds(orders: readonly Pedido[], ids: Iterable<string>) {
  const wanted = new Set(ids);
  const byId = new Map<string, Pedido>();
  for (const order of orders) {
    const id = toTrimmedText(order.id);
    if (wanted.has(id)) byId.set(id, order);
  }
  return byId;
}

/** Entries, milestones or deliveries under the id of their order. */
export const groupByOrder = <Row extends { pedidoId?: string }>(rows: readonly Row[]) =>
  groupByKey(rows, ({ pedidoId }) => toTrimmedText(pedidoId));
