import { rememberForList } from '@/core/lists/rememberForList';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { groupByKey } from '@/intelligence/audit-log/auditValues';

/** Of two orders with one id the later counts. */
export const ordersById = rememberForList((orders: readonly Pedido[]) => {
  const byId = new Map<string, Pedido>();
  for (const order of orders) byId.set(toTrimmedText(order.id), order);
  byId.delete('');
  return byId;
});

/** Entries, milestones or deliveries under the id of their order. */
export const groupByOrder = <Row extends { pedidoId?: string }>(rows: readonly Row[]) =>
  groupByKey(rows, ({ pedidoId }) => toTrimmedText(pedidoId));
