import { isAnnulledOrDeleted } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { readTimestampMillis } from '@/core/time/timestamps';

/** Orders that count, of one client, newest first. */
export type ClientOrders = readonly Pedido[];

/** Orders of equal date keep their order. */
export function newestFirst(orders: readonly Pedido[]): Pedido[] {
  return orders
    .map((order) => ({ order, date: readTimestampMillis(order.fecha) }))
    .sort((a, b) => b.date - a.date)
    .map(({ order }) => order);
}

export function ordersOfClient(orders: readonly Pedido[], clientCode: string): ClientOrders {
  return newestFirst(
    orders.filter((order) => order.clienteId === clientCode && !isAnnulledOrDeleted(order)),
  );
}

/** Orders that count by client code, each client's in the order of the list. */
export function groupByClient(orders: readonly Pedido[]): Map<string, Pedido[]> {
  const groups = new Map<string, Pedido[]>();
  for (const order of orders) {
    if (isAnnulledOrDeleted(order)) continue;
    const group = groups.get(order.clienteId);
    if (group) group.push(order);
    else groups.set(order.clienteId, [order]);
  }
  return groups;
}
