import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import { forEachInSlices } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { type ClientOrderFigures, clientKeyOf } from '@/routes/creator/data/creatorRecords';
import { createOrderFacts, toMatchKey } from '@/routes/services/orderFacts';

interface OrderSum {
  count: number;
  /** Pesos. */
  total: number;
  /** Milliseconds; 0 while no order has a date. */
  newest: number;
}

/** By the client that the orders name, as a match key. */
export type OrderSums = ReadonlyMap<string, OrderSum>;

const NOTHING: Readonly<OrderSum> = { count: 0, total: 0, newest: 0 };

export async function sumOrdersByClient(
  orders: readonly Pedido[],
  signal: AbortSignal,
): Promise<OrderSums> {
  const facts = createOrderFacts();
  const sums = new Map<string, OrderSum>();
  const add = (order: Pedido) => {
    const key = facts.clientKey(order);
    if (!key || facts.isVoided(order)) return;
    const sum = sums.get(key) ?? { ...NOTHING };
    sums.set(key, sum);
    sum.count += 1;
    sum.total += toFiniteNumber(order.total);
    sum.newest = Math.max(sum.newest, facts.date(order)?.getTime() || 0);
  };
  await forEachInSlices(orders, add, signal);
  return sums;
}

/** By client key (`id`, else `codigo`); clients without counted orders have no entry. */
export function buildClientOrderFigures(
  sums: OrderSums,
  pool: readonly Cliente[],
): Map<string, ClientOrderFigures> {
  const dayOf = readOnce((moment: number) => new Date(moment).toISOString().slice(0, 10));
  const figures = new Map<string, ClientOrderFigures>();
  for (const client of pool) {
    // Orders name a client by its id or by its code.
    const [id, code] = [toMatchKey(client.id), toMatchKey(client.codigo)];
    const byId = sums.get(id) ?? NOTHING;
    const byCode = (code !== id && sums.get(code)) || NOTHING;
    const count = byId.count + byCode.count;
    if (count === 0) continue;
    const newest = Math.max(byId.newest, byCode.newest);
    figures.set(clientKeyOf(client), {
      ticketPromedio: (byId.total + byCode.total) / count,
      ultimaVisita: newest ? dayOf(newest) : undefined,
    });
  }
  return figures;
}

/** The ticket and last visit by which a client is classified: those of its orders, where they tell. */
export function purchasesOf(
  client: Cliente,
  figures?: ClientOrderFigures,
): Pick<Cliente, 'ticket_promedio' | 'ultimo_visita'> {
  return {
    ticket_promedio: figures?.ticketPromedio || client.ticket_promedio,
    ultimo_visita: figures?.ultimaVisita ?? client.ultimo_visita,
  };
}

/** Pesos. Unlike the classification it believes orders that total 0. */
export const averageTicket = (client: Cliente, figures?: ClientOrderFigures): number =>
  figures ? figures.ticketPromedio : toFiniteNumber(client.ticket_promedio);
