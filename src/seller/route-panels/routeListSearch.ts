import { readOnce } from '@/core/functions/readOnce';
import { forEachInSlices } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import { foldText } from '@/core/text/foldText';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import {
  createClientRows,
  findListClient,
  type RouteListEntry,
  type RouteListRow,
  rowIdentityKeys,
} from './routeListRows';

const spanish = new Intl.Collator('es');

export const searchTokens = (text: string): string[] => foldText(text).split(/\s+/).filter(Boolean);

export const containsAllTokens = (tokens: readonly string[], foldedText: string): boolean =>
  tokens.every((token) => foldedText.includes(token));

const keysOfRows = new WeakMap<object, string[]>();

/** Read once for each row: every letter of a search meets thousands of them again. */
function identityKeysOf(row: object): string[] {
  const keys = keysOfRows.get(row) ?? [...new Set(rowIdentityKeys(row))];
  keysOfRows.set(row, keys);
  return keys;
}

/** Each client once, at its first place, with the record that knows most. */
function createDedupe<Row extends object>(weightOf: (row: Row) => number) {
  const kept: Row[] = [];
  const places = new Map<string, number>();
  return {
    kept,
    visit(row: Row): void {
      const keys = identityKeysOf(row);
      const place =
        keys.map((key) => places.get(key)).find((at) => at !== undefined) ?? kept.length;
      const rival = kept[place];
      if (!rival || weightOf(row) > weightOf(rival)) kept[place] = row;
      for (const key of keys) places.set(key, place);
    },
  };
}

const rowWeight = (row: RouteListRow) =>
  (row.isInTodayRoute ? 2 : 0) + (row._resolvedFromClient ? 1 : 0);

export interface BarrioOption {
  /** As first written on the route. */
  name: string;
  /** Clients of the route in it. */
  count: number;
}

export function listRouteBarrios(
  entries: readonly RouteListEntry[],
  clientes: readonly Cliente[],
): BarrioOption[] {
  const options = new Map<string, BarrioOption>();
  const unique = createDedupe<RouteListEntry>(() => 0);
  entries.forEach(unique.visit);
  for (const entry of unique.kept) {
    const name = toTrimmedText(findListClient(clientes, entry.cliente_id)?.barrio);
    if (!name) continue;
    const known = options.get(foldText(name)) ?? { name, count: 0 };
    options.set(foldText(name), { ...known, count: known.count + 1 });
  }
  return [...options.values()].sort((a, b) => spanish.compare(a.name, b.name));
}

/** Where the route first enters each barrio, by its folded name. */
export function barrioPositions(
  entries: readonly RouteListEntry[],
  clientes: readonly Cliente[],
): Map<string, number> {
  const positions = new Map<string, number>();
  for (const [place, entry] of entries.entries()) {
    const client = findListClient(clientes, entry.cliente_id || entry.clienteId);
    const barrio = foldText(firstFilledText(client?.barrio, entry.barrio, entry.hood));
    if (barrio && !positions.has(barrio)) positions.set(barrio, place);
  }
  return positions;
}

/** One word that names a municipality, or else a barrio, means exactly that place. */
function createMatcher(searchText: string) {
  const tokens = searchTokens(searchText);
  const [place] = tokens.length === 1 ? tokens : [];
  const fold = readOnce(foldText);
  const inTown: RouteListRow[] = [];
  const inBarrio: RouteListRow[] = [];
  const withText: RouteListRow[] = [];
  return {
    visit(row: RouteListRow): void {
      if (place && fold(row.municipio || row.ciudad) === place) inTown.push(row);
      if (place && fold(row.barrio) === place) inBarrio.push(row);
      if (containsAllTokens(tokens, row.searchText)) withText.push(row);
    },
    found: () => [inTown, inBarrio].find((rows) => rows.length > 0) ?? withText,
  };
}

export interface RouteListQuery {
  searchText: string;
  /** Empty: no filter, like `barrios`. */
  channels: readonly string[];
  barrios: readonly string[];
  /** From `barrioPositions`. */
  positions: ReadonlyMap<string, number>;
}

/** The route's clients first, grouped by barrio in the order of the route. */
function arrangeRows(rows: readonly RouteListRow[], query: RouteListQuery): RouteListRow[] {
  const fold = readOnce(foldText);
  const channels = new Set(query.channels.map((name) => name.trim().toUpperCase()).filter(Boolean));
  if (channels.has('DISTRIBUCION')) channels.add('DISTRIBUCIÓN');
  const barrios = new Set(query.barrios.map(foldText));

  const found = rows
    .filter((row) => channels.size === 0 || channels.has(row.canal.toUpperCase()))
    .map((row) => ({ row, barrio: fold(row.barrio) }))
    .filter(({ barrio }) => barrios.size === 0 || barrios.has(barrio));

  const position = (barrio: string) => query.positions.get(barrio) ?? Number.MAX_SAFE_INTEGER;
  const ranks = new Map(
    [...new Set(found.map(({ barrio }) => barrio))]
      .sort((a, b) => position(a) - position(b) || spanish.compare(a, b))
      .map((barrio, rank) => [barrio, rank]),
  );
  return found
    .map(({ row, barrio }) => ({ row, rank: ranks.get(barrio) ?? 0 }))
    .sort(
      (a, b) =>
        Number(b.row.isInTodayRoute) - Number(a.row.isInTodayRoute) ||
        a.rank - b.rank ||
        a.row.originalIndex - b.row.originalIndex,
    )
    .map(({ row }) => row);
}

/** What the search and the filters leave of a route. */
export function findRouteRows(
  rows: readonly RouteListRow[],
  query: RouteListQuery,
): RouteListRow[] {
  const matcher = createMatcher(query.searchText);
  rows.forEach(matcher.visit);
  const unique = createDedupe(rowWeight);
  matcher.found().forEach(unique.visit);
  return arrangeRows(unique.kept, query);
}

/** The same of all active clients, thousands of them, while input and drawing go on. */
export async function findClientRows(
  route: readonly RouteListEntry[],
  clientes: readonly Cliente[],
  query: RouteListQuery,
  signal: AbortSignal,
): Promise<RouteListRow[]> {
  const matcher = createMatcher(query.searchText);
  const rowOf = createClientRows(route, clientes);
  const visit = (client: Cliente) => client.activo !== false && matcher.visit(rowOf(client));
  await forEachInSlices(clientes, visit, signal);
  const unique = createDedupe(rowWeight);
  await forEachInSlices(matcher.found(), unique.visit, signal);
  return arrangeRows(unique.kept, query);
}
