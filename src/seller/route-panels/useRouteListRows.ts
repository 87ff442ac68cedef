import { useEffect, useState } from 'react';
import { useSlicedResult } from '@/controls/useSlicedResult';
import { forEachInSlices } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import { keepRows, recallRows } from './routeListMemory';
import {
  buildRouteListRows,
  outsideRow,
  type RouteListEntry,
  type RouteListRow,
} from './routeListRows';
import {
  barrioPositions,
  findClientRows,
  findRouteRows,
  type RouteListQuery,
} from './routeListSearch';

interface RouteListRowsInput extends Omit<RouteListQuery, 'positions'> {
  entries: readonly RouteListEntry[];
  /** The route before the host narrowed it to `entries`. */
  wholeRoute: readonly RouteListEntry[];
  clientes: readonly Cliente[];
  canSearchAllClientes: boolean;
  /** Names the list's cache of rows. */
  listKey: string;
}

export interface FoundRows {
  /** The search that `rows` stand for; one among all clients follows a moment later. */
  searchText: string;
  rows: RouteListRow[];
}

/** The rows that the search and the filters leave. */
export function useRouteListRows(input: RouteListRowsInput): FoundRows {
  const { entries, wholeRoute, clientes, canSearchAllClientes, listKey } = input;
  const { searchText, channels, barrios } = input;
  const [cachedRows] = useState(() => recallRows(listKey));
  const routeRows = buildRouteListRows(entries, clientes, cachedRows);

  useEffect(() => {
    if (!routeRows.some((row) => row._resolvedFromClient)) return;
    const timer = setTimeout(() => keepRows(listKey, routeRows), 120);
    return () => clearTimeout(timer);
  }, [listKey, routeRows]);

  const positions = barrioPositions(entries, clientes);
  const looksBeyondRoute = canSearchAllClientes && (searchText.trim() !== '' || barrios.length > 0);
  const amongAll = useSlicedResult(async (signal) => {
    if (looksBeyondRoute) {
      const query = { searchText, channels, barrios, positions };
      return { searchText, rows: await findClientRows(wholeRoute, clientes, query, signal) };
    }
    // The first search then finds every client's text ready.
    if (canSearchAllClientes) await forEachInSlices(clientes, outsideRow, signal);
    return null;
  });

  if (looksBeyondRoute && amongAll) return amongAll;
  const ownText = looksBeyondRoute ? '' : searchText;
  const query = { searchText: ownText, channels, barrios, positions };
  return { searchText: ownText, rows: findRouteRows(routeRows, query) };
}
