import { forEachInSlices } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { EnrichedRouteClient } from '@/routes/manager/routeManagerRecords';
import { toDateValue } from '@/routes/services/dateValue';
import { createOrderFacts, toMatchKey } from '@/routes/services/orderFacts';
import type { ClienteRuta } from '@/routes/services/routeRecords';

/** By id and by code, as match keys. */
export type ClientIndex = ReadonlyMap<string, Cliente>;

type Named = { id?: unknown; codigo?: unknown };

const DAY = 86_400_000;
const NO_PURCHASES: ReadonlyMap<string, Date> = new Map();

const keysOf = ({ id, codigo }: Named) => [id, codigo].map(toMatchKey).filter(Boolean);

export const indexClients = (clients: readonly Cliente[]): ClientIndex =>
  new Map(clients.flatMap((client) => keysOf(client).map((key) => [key, client])));

export const liveClientOf = (entry: Named, index: ClientIndex): Cliente | undefined =>
  keysOf(entry)
    .map((key) => index.get(key))
    .find(Boolean);

/** By the key under which orders name their client. */
export async function findLastPurchases(
  orders: readonly Pedido[],
  signal: AbortSignal,
): Promise<ReadonlyMap<string, Date>> {
  const facts = createOrderFacts();
  const latest = new Map<string, Date>();
  const note = (order: Pedido) => {
    const date = facts.isVoided(order) ? null : facts.date(order);
    if (!date) return;
    const key = facts.clientKey(order);
    if (date.getTime() > (latest.get(key)?.getTime() ?? 0)) latest.set(key, date);
  };
  await forEachInSlices(orders, note, signal);
  return latest;
}

/** The entry with the client's record as it is now. */
export function enrichRouteClient(
  entry: ClienteRuta,
  index: ClientIndex,
  lastPurchases = NO_PURCHASES,
): EnrichedRouteClient {
  const live = liveClientOf(entry, index);
  const client: EnrichedRouteClient = { ...entry, ...live, orden: entry.orden };
  const [bought] = [...keysOf(entry), ...keysOf(client)]
    .flatMap((key) => lastPurchases.get(key) ?? [])
    .sort((a, b) => b.getTime() - a.getTime());
  const noted = toDateValue(client.last_order_date || client.ultima_compra);
  return { ...client, _ultimaCompraActual: bought ?? noted };
}

/** A started day counts as a whole one; null without a readable purchase. */
export function daysSinceLastPurchase(client: EnrichedRouteClient, now: Date): number | null {
  const last = toDateValue(
    client._ultimaCompraActual ||
      client.last_order_date ||
      client.ultima_compra ||
      client.ultimo_visita,
  );
  return last && Math.max(0, Math.ceil((now.getTime() - last.getTime()) / DAY));
}
