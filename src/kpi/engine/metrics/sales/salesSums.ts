import type { Pedido } from '@/core/records/orderRecord';
import { plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import { entryOf } from '@/kpi/engine/metrics/sales/tallies';
import {
  forEachSliced,
  rememberSliced,
  type Sliced,
  sumSliced,
} from '@/kpi/engine/metrics/slicedMetric';

// Sums that several cards ask of one set of orders; each is made once for the set.

export const totalSales = rememberSliced((orders: readonly Pedido[]) =>
  sumSliced(orders, plainTotal),
);

export interface ClientSales {
  /** "" for the orders without a client. */
  id: string;
  /** As its last order writes it. */
  name?: string;
  /** Pesos. */
  total: number;
  orders: number;
}

/** In the order in which the clients are met. */
export const salesByClient = rememberSliced(function* (
  orders: readonly Pedido[],
): Sliced<readonly ClientSales[]> {
  const clients = new Map<string, ClientSales>();
  yield* forEachSliced(orders, (order) => {
    const id = order.clienteId || '';
    const client = entryOf(clients, id, () => ({ id, total: 0, orders: 0 }));
    client.name = order.clienteNombre;
    client.total += plainTotal(order);
    client.orders += 1;
  });
  return [...clients.values()];
});
