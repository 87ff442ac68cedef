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
  const channels = counted.map((client) => input.channelByKey.get(clientKeyOf(client)));
  const count = (channel: string) => channels.filter((other) => other === channel).length;
  const tickets = counted.reduce(
    (sum, client) => sum + averageTicket(client, input.figures.get(clientKeyOf(client))),
    0,
  );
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
