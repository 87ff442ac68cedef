import type { Pedido } from '@/core/records/orderRecord';
import { normalizeIdentifier } from '@/core/users/userNames';
import { plainTotal, sellerIdOf } from '@/kpi/engine/metrics/sales/orderFigures';
import { addTo, entryOf, type Tally } from '@/kpi/engine/metrics/sales/tallies';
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

/** Pesos by the orders' seller id and, within it, by the name that they write: one pass serves every seller. */
export const salesByIdAndName = rememberSliced(function* (orders: readonly Pedido[]) {
  const byId = new Map<string, Tally>();
  yield* forEachSliced(orders, (order) => {
    addTo(
      entryOf(byId, sellerIdOf(order), () => new Map()),
      order.vendedorNombre ?? '',
      plainTotal(order),
    );
  });
  return byId;
});

/** Of the seller with that id or name. */
export function soldBy(
  seller: { id: string; name: string },
  byId: ReadonlyMap<string, Tally>,
): number {
  const ownName = normalizeIdentifier(seller.name);
  let sold = 0;
  for (const [id, byName] of byId) {
    for (const [name, amount] of byName) {
      if ((id && id === seller.id) || normalizeIdentifier(name) === ownName) sold += amount;
    }
  }
  return sold;
}
