import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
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

/** By client key (`id`, else `codigo`); clients without counted orders have no entry. */
export function buildClientOrderFigures(
  orders: readonly Pedido[],
  pool: readonly Cliente[],
): Map<string, ClientOrderFigures> {
  // Orders name a client by its id or by its code.
  const owners = new Map<string, string>();
  for (const client of pool) {
    for (const alias of [client.id, client.codigo]) {
      owners.set(toMatchKey(alias), clientKeyOf(client));
    }
  }
  owners.delete('');

  const facts = createOrderFacts();
  const sums = new Map<string, OrderSum>();
  for (const order of orders) {
    const owner = owners.get(facts.clientKey(order));
    if (!owner || facts.isVoided(order)) continue;
    const sum = sums.get(owner) ?? { count: 0, total: 0, newest: 0 };
    sums.set(owner, sum);
    sum.count += 1;
    sum.total += toFiniteNumber(order.total);
    sum.newest = Math.max(sum.newest, facts.date(order)?.getTime() || 0);
  }

  const dayOf = readOnce((moment: number) => new Date(moment).toISOString().slice(0, 10));
  return new Map(
    Array.from(sums, ([key, { count, total, newest }]) => [
      key,
      { ticketPromedio: total / count, ultimaVisita: newest ? dayOf(newest) : undefined },
    ]),
  );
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
