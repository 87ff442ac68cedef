import { isRecord, listOf } from '@/core/documents/fieldKinds';
import {
  listScopedKeys,
  readScopedJson,
  removeScopedItem,
  writeScopedJson,
} from '@/core/storage/scopedStorage';
import { readTabItem, writeTabItem } from '@/core/storage/tabStorage';
import type { CachedRouteRow, RouteListRow } from './routeListRows';

// Search and barrios are the same for every list of the browser tab.
const SEARCH_KEY = 'vendedor_ruta_search_term';
const BARRIOS_KEY = 'vendedor_ruta_barrio_filter';
const ROWS_SUFFIX = '_client_rows_v2';

export const recallSearch = (): string => readTabItem(SEARCH_KEY) ?? '';
export const keepSearch = (text: string): void => writeTabItem(SEARCH_KEY, text);

export function recallBarrios(): string[] {
  try {
    return listOf('text')(JSON.parse(readTabItem(BARRIOS_KEY) ?? '[]'));
  } catch {
    return [];
  }
}

export const keepBarrios = (names: readonly string[]): void =>
  writeTabItem(BARRIOS_KEY, JSON.stringify(names));

export function recallRows(listKey: string): CachedRouteRow[] {
  const stored = readScopedJson(listKey + ROWS_SUFFIX);
  return Array.isArray(stored) ? stored.filter(isRecord) : [];
}

/** A key that ends in a day replaces those of earlier days, which would fill the storage in time. */
export function keepRows(listKey: string, rows: readonly RouteListRow[]): void {
  const key = listKey + ROWS_SUFFIX;
  for (const other of listScopedKeys(listKey.replace(/\d{4}-\d{2}-\d{2}$/, ''))) {
    if (other < key && other.endsWith(ROWS_SUFFIX)) removeScopedItem(other);
  }
  writeScopedJson(
    key,
    rows.map(({ searchText: _text, _resolvedFromClient, ...row }) => row),
  );
}
