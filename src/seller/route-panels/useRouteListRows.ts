import { useEffect, useState } from 'react';
import { mapWithYields } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import { whenIdle } from '@/core/time/whenIdle';
import { keepRows, recallRows } from './routeListMemory';
import {
  buildAllClientRows,
  buildRouteListRows,
  outsideRow,
  type RouteListEntry,
  type RouteListRow,
} from './routeListRows';
import { barrioPositions, findRouteRows, type RouteListQuery } from './routeListSearch';

interface RouteListRowsInput extends Omit<RouteListQuery, 'positions'> {
  entries: readonly RouteListEntry[];
  /** The route before the host narrowed it to `entries`. */
  wholeRoute: readonly RouteListEntry[];
  clientes: readonly Cliente[];
  canSearchAllClientes: boolean;
  /** Names the list's cache of rows. */
  listKey: string;
}

/** The rows that the search and the filters leave. */
export function useRouteListRows(input: RouteListRowsInput): RouteListRow[] {
  const { entries, clientes, canSearchAllClientes, listKey, searchText, channels, barrios } = input;
  const [cachedRows] = useState(() => recallRows(listKey));
  const routeRows = buildRouteListRows(entries, clientes, cachedRows);

  useEffect(() => {
    if (!routeRows.some((row) => row._resolvedFromClient)) return;
    const timer = setTimeout(() => keepRows(listKey, routeRows), 120);
    return () => clearTimeout(timer);
  }, [listKey, routeRows]);

  // The first search then finds every client's text ready.
  useEffect(() => {
    if (canSearchAllClientes) return whenIdle(() => mapWithYields(clientes, outsideRow), 1000);
  }, [canSearchAllClientes, clientes]);

  const looksBeyondRoute = canSearchAllClientes && (searchText.trim() !== '' || barrios.length > 0);
  const rows = looksBeyondRoute ? buildAllClientRows(input.wholeRoute, clientes) : routeRows;
  const positions = barrioPositions(entries, clientes);
  return findRouteRows(rows, { searchText, channels, barrios, positions });
}
