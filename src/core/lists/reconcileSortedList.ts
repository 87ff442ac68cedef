// Changes applied to a list that is sorted newest first, without sorting it again.

import { countLeading } from '@/core/lists/countLeading';

export interface KeyedChange<T> {
  id: string;
  type: 'added' | 'modified' | 'removed';
  /** Absent for a removal. */
  value?: T;
}

export interface KeyAccessor<T> {
  /** Trimmed id. */
  obtenerId(record: T): string;
  /** Milliseconds. */
  obtenerClaveOrden(record: T): number;
}

/** Id to place in the list. */
export type PositionIndex = Map<string, { indice: number; claveOrden: number }>;

export interface ReconciledList<T> {
  items: T[];
  /** That of a merged list is made when it is first asked for. */
  readonly indice: PositionIndex;
  /** "sin-cambios" gives back the same list and index, "reemplazo-directo" the same index. */
  modo: 'sin-cambios' | 'reemplazo-directo' | 'reconciliacion';
}

export function buildPositionIndex<T>(list: readonly T[], accessor: KeyAccessor<T>): PositionIndex {
  const index: PositionIndex = new Map();
  list.forEach((record, indice) => {
    const id = accessor.obtenerId(record);
    if (id) index.set(id, { indice, claveOrden: accessor.obtenerClaveOrden(record) });
  });
  return index;
}

/** Records with the same key that are looked through for an id. */
const TIES = 100;

/** An index of the changed records alone, as far as they stand where their key belongs; it takes no pass over the list. */
export function locateChanged<T>(
  list: readonly T[],
  changes: readonly KeyedChange<T>[],
  accessor: KeyAccessor<T>,
): PositionIndex {
  const index: PositionIndex = new Map();
  for (const { value } of changes) {
    if (value === undefined) continue;
    const id = accessor.obtenerId(value);
    const key = accessor.obtenerClaveOrden(value);
    const first = countLeading(list, (record) => accessor.obtenerClaveOrden(record) > key);
    for (const [step, record] of list.slice(first, first + TIES).entries()) {
      if (accessor.obtenerClaveOrden(record) !== key) break;
      if (accessor.obtenerId(record) === id)
        index.set(id, { indice: first + step, claveOrden: key });
    }
  }
  return index;
}

/** New value by id; undefined for a record that goes. */
type ChangesById<T> = Map<string, T | undefined>;

function gatherChanges<T>(changes: readonly KeyedChange<T>[]): ChangesById<T> {
  const byId: ChangesById<T> = new Map();
  for (const change of changes) {
    const id = String(change.id ?? '').trim();
    if (id) byId.set(id, change.type === 'removed' ? undefined : (change.value ?? undefined));
  }
  return byId;
}

/** A copy with the values in the places of their older versions; null when one of them has to move. */
function replaceInPlace<T>(
  list: readonly T[],
  changes: ChangesById<T>,
  index: PositionIndex,
  accessor: KeyAccessor<T>,
): T[] | null {
  const replacements: [number, T][] = [];
  for (const [id, value] of changes) {
    const place = index.get(id);
    const current = place && list[place.indice];
    if (value === undefined || !place || current === undefined) return null;
    if (accessor.obtenerId(current) !== id) return null;
    if (accessor.obtenerClaveOrden(value) !== place.claveOrden) return null;
    replacements.push([place.indice, value]);
  }
  const items = [...list];
  for (const [place, value] of replacements) items[place] = value;
  return items;
}

interface KeyedRecord<T> {
  record: T;
  key: number;
}

function sortNewestFirst<T>(list: readonly T[], accessor: KeyAccessor<T>): KeyedRecord<T>[] {
  return list
    .map((record) => ({ record, key: accessor.obtenerClaveOrden(record) }))
    .sort((a, b) => b.key - a.key);
}

/**
 * The list without the changed records, the added ones in their places: behind those with the same key.
 * Null when the list turns out not to be sorted. One pass, because every live change of a long list comes here.
 */
function mergeNewestFirst<T>(
  list: readonly T[],
  changes: ChangesById<T>,
  added: readonly KeyedRecord<T>[],
  accessor: KeyAccessor<T>,
): T[] | null {
  const items: T[] = [];
  let next = 0;
  let keyBefore = Number.POSITIVE_INFINITY;
  for (const record of list) {
    if (changes.has(accessor.obtenerId(record))) continue;
    const key = accessor.obtenerClaveOrden(record);
    if (key > keyBefore) return null;
    keyBefore = key;
    for (let entry = added[next]; entry && entry.key > key; entry = added[next]) {
      items.push(entry.record);
      next += 1;
    }
    items.push(record);
  }
  for (const { record } of added.slice(next)) items.push(record);
  return items;
}

export function reconcileSortedList<T>(
  list: T[],
  changes: readonly KeyedChange<T>[],
  index: PositionIndex,
  accessor: KeyAccessor<T>,
): ReconciledList<T> {
  const unchanged: ReconciledList<T> = { items: list, indice: index, modo: 'sin-cambios' };
  const changesById = gatherChanges(changes);
  if (!changesById.size) return unchanged;

  const replaced = replaceInPlace(list, changesById, index, accessor);
  if (replaced) return { items: replaced, indice: index, modo: 'reemplazo-directo' };

  const values = [...changesById.values()].filter((value) => value !== undefined);
  if (!values.length && !list.some((record) => changesById.has(accessor.obtenerId(record)))) {
    return unchanged;
  }
  const added = sortNewestFirst(values, accessor);
  const merged =
    mergeNewestFirst(list, changesById, added, accessor) ??
    mergeNewestFirst(
      sortNewestFirst(list, accessor).map(({ record }) => record),
      changesById,
      added,
      accessor,
    );
  if (!merged) return unchanged;
  let mergedIndex: PositionIndex | undefined;
  return {
    items: merged,
    modo: 'reconciliacion',
    get indice() {
      mergedIndex ??= buildPositionIndex(merged, accessor);
      return mergedIndex;
    },
  };
}
