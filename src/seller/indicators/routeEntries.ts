import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { RutaEntrada } from '@/routes/services/legacyRouteRecords';
import type { ClienteRuta } from '@/routes/services/routeRecords';
import type { VisitaRutaDia } from '@/seller/day-route/dayRouteRows';
import {
  clientAliases,
  normalizeChannel,
  normalizeClientKey,
  orderClientAliases,
  recordClientNames,
  routeEntryClientAliases,
  routeEntryClientNames,
  visitClientAliases,
} from '@/seller/identity/clientIdentity';

/** One client of a route on one day, with everything by which orders and visits may name it. */
export interface RouteEntryKpi {
  item: VisitaRutaDia | ClienteRuta | RutaEntrada;
  cliente?: Cliente;
  canonicalId: string;
  aliases: string[];
  names: string[];
  /** Upper case, without accents. */
  channel: string;
}

/** Finds by the first alias that is known, else by the first name that isn't shared. */
export type Finder<T> = (aliases: readonly string[], names?: readonly string[]) => T | undefined;

interface Naming<T> {
  code(item: T): string;
  aliases(item: T): readonly string[];
  names(item: T): readonly string[];
}

function createFinder<T>(items: readonly T[], naming: Naming<T>): Finder<T> {
  const byAlias = new Map<string, T>();
  for (const item of items) for (const alias of naming.aliases(item)) byAlias.set(alias, item);
  // A code is its client's alone, even where another one reads the same without its hyphens.
  for (const item of items) byAlias.set(naming.code(item), item);

  let byName: Map<string, T | undefined> | undefined;
  const named = (name: string) => {
    if (!byName) {
      byName = new Map();
      for (const item of items) {
        for (const own of naming.names(item)) byName.set(own, byName.has(own) ? undefined : item);
      }
    }
    return byName.get(name);
  };
  return (aliases, names = []) =>
    aliases.map((alias) => byAlias.get(alias)).find(Boolean) ?? names.map(named).find(Boolean);
}

export const canonicalIdOf = ({ codigo, id }: Cliente) => normalizeClientKey(codigo || id);

export const clientFinder = rememberForList((clientes: readonly Cliente[]) =>
  createFinder<Cliente>(clientes, {
    code: canonicalIdOf,
    aliases: clientAliases,
    names: (client) => routeEntryClientNames(null, client),
  }),
);

export const entryFinder = rememberForList((entries: readonly RouteEntryKpi[]) =>
  createFinder(entries, {
    code: (entry) => entry.canonicalId,
    aliases: (entry) => entry.aliases,
    names: (entry) => entry.names,
  }),
);

/** One entry for each client; inactive clients are left out. A route of the past keeps the channels that it had. */
export function buildRouteEntries(
  items: readonly RouteEntryKpi['item'][],
  clientes: readonly Cliente[],
  channelOf: 'client' | 'route' = 'client',
): RouteEntryKpi[] {
  const entries = new Map<string, RouteEntryKpi>();
  for (const item of items) {
    const ownAliases = routeEntryClientAliases(item);
    const find = clientFinder(clientes);
    const cliente = find(ownAliases) ?? find([], routeEntryClientNames(item));
    const canonicalId = (cliente && canonicalIdOf(cliente)) || ownAliases[0];
    if (!canonicalId || cliente?.activo === false || entries.has(canonicalId)) continue;
    const channel =
      channelOf === 'client' ? cliente?.canal || item.canal : item.canal || cliente?.canal;
    entries.set(canonicalId, {
      item,
      cliente,
      canonicalId,
      aliases: [
        ...new Set([canonicalId, ...ownAliases, ...(cliente ? clientAliases(cliente) : [])]),
      ],
      names: routeEntryClientNames(item, cliente),
      channel: normalizeChannel(channel),
    });
  }
  return [...entries.values()];
}

/** What happened on one day: the seller's orders in any state, and the finished visits. */
export interface DayActivity {
  orders: readonly { validSale: boolean }[];
  visits: readonly object[];
}

/** A client counts once, however often and under whatever name. */
export function countVisited(entries: readonly RouteEntryKpi[], { orders, visits }: DayActivity) {
  const find = entryFinder(entries);
  const ofOrder = (order: object) => find(orderClientAliases(order), recordClientNames(order));
  const ofVisit = (visit: object) => find(visitClientAliases(visit), recordClientNames(visit));
  const count = (found: (RouteEntryKpi | undefined)[]) => new Set(found.filter(Boolean)).size;
  return {
    visited: count([...orders.map(ofOrder), ...visits.map(ofVisit)]),
    bought: count(orders.filter(({ validSale }) => validSale).map(ofOrder)),
  };
}
