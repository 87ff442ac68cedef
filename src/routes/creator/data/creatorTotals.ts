/*
 * Counts clients by channel and averages their tickets for the creator's summary. The selection,
 * once it holds anything, replaces the listed clients as the basis, and it is looked up in the
 * whole pool, so ticked clients hidden by a filter still count.
 */
import type { Cliente } from '@/core/records/cliente';
import { averageTicket } from '@/routes/creator/data/clientOrderFigures';
import {
  type ClientOrderFigures,
  type CreatorTotals,
  clientKeyOf,
  isActiveClient,
} from '@/routes/creator/data/creatorRecords';

/** In pool order, whether the filters list them or not. */
export const selectedClients = (pool: readonly Cliente[], selection: ReadonlySet<string>) =>
  pool.filter((client) => isActiveClient(client) && selection.has(clientKeyOf(client)));

export function countCreatorTotals(input: {
  pool: readonly Cliente[];
  listed: readonly Cliente[];
  selection: ReadonlySet<string>;
  figures: ReadonlyMap<string, ClientOrderFigures>;
  channelByKey: ReadonlyMap<string, string>;
}): CreatorTotals {
  const esModoSeleccion = input.selection.size > 0;
  const counted = esModoSeleccion ? selectedClients(input.pool, input.selection) : input.listed;
  const counts = new Map<string, number>();
  let tickets = 0;
  for (const client of counted) {
    const key = clientKeyOf(client);
    // A client without a channel is counted under '', which shows in `total` but in none of the
    // channel figures.
    const channel = input.channelByKey.get(key) ?? '';
    counts.set(channel, (counts.get(channel) ?? 0) + 1);
    // Each client weighs the same however many orders it has: tickets of 10000 and 30000 average
    // 20000.
    tickets += averageTicket(client, input.figures.get(key));
  }
  const count = (channel: string) => counts.get(channel) ?? 0;
  return {
    esModoSeleccion,
    esp: count('ESPECIALIZADO'),
    pot: count('POTENCIAL'),
    int: count('INTERMEDIO'),
    dist: count('DISTRIBUCIÓN'),
    rec: count('RECUPERAR'),
    inac: count('INACTIVO'),
    promedioTicket: counted.length ? tickets / counted.length : 0,
    total: counted.length,
  };
}
