/*
 * Works out what each client's record says about its orders, and merges it into the client files.
 * One pass over the orders keeps a running count and sum for each client and rewrites the figures
 * at every order, so the last order in the list decides the fields about the latest one. That is
 * why the list must be in order of time.
 */
import type { Cliente } from '@/core/records/cliente';
import type { DemoOrder } from './orders';
import type { DemoWorld } from './world';

/** What the client's record says about its orders; the orders come in the order in which they were taken. */
export function clientFigures(orders: readonly DemoOrder[]): Map<string, Partial<Cliente>> {
  const sums = new Map<string, { count: number; pesos: number }>();
  const figures = new Map<string, Partial<Cliente>>();
  for (const { order } of orders) {
    const sum = sums.get(order.clienteId) ?? { count: 0, pesos: 0 };
    // Voided orders stay out of the average but can still be the last order: 100, a voided 50 and
    // 200 average 150.
    if (order.estado !== 'ANULADO') {
      sum.count += 1;
      sum.pesos += order.total;
    }
    sums.set(order.clienteId, sum);
    figures.set(order.clienteId, {
      ticket_promedio: sum.count > 0 ? Math.round(sum.pesos / sum.count) : 0,
      ultimo_visita: order.fecha,
      last_order_date: order.fecha,
      last_order_status: order.estado,
      last_order_total: order.total,
    });
  }
  return figures;
}

/** The clients with everything that follows from their history. */
export function clientsWithFigures(world: DemoWorld, orders: readonly DemoOrder[]): Cliente[] {
  const { calendar, files } = world;
  const figures = clientFigures(orders);
  return files.clients.map((client) => {
    const buyer = files.demand.clients[client.codigo];
    const since = calendar.moment(calendar.day(-(buyer?.since ?? 400)), '09:00');
    const silent = buyer?.until === undefined ? '' : calendar.day(-buyer.until);
    // Later spreads win: defaults, then the client's file, then the figures. A client without
    // orders has no figures to spread.
    return {
      ticket_promedio: 0,
      ultimo_visita: silent,
      ...client,
      ...figures.get(client.codigo),
      fecha_creacion: since,
      createdAt: since,
      updatedAt: world.now,
    };
  });
}
