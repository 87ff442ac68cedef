// Changes applied to a list that is sorted newest first, without sorting it again.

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
  indice: PositionIndex;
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

  const withKey = (record: T) => ({ record, key: accessor.obtenerClaveOrden(record) });
  const newestFirst = (a: { key: number }, b: { key: number }) => b.key - a.key;

  const kept = list.filter((record) => !changesById.has(accessor.obtenerId(record))).map(withKey);
  const added = [...changesById.values()].filter((value) => value !== undefined).map(withKey);
  if (kept.length === list.length && !added.length) return unchanged;

  const isSorted = kept.every(
    ({ key }, place) => place === 0 || key <= (kept[place - 1]?.key ?? key),
  );
  if (!isSorted) kept.sort(newestFirst);
  added.sort(newestFirst);

  const items: T[] = [];
  let next = 0;
  for (const { record, key } of kept) {
    for (let value = added[next]; value && value.key > key; value = added[next]) {
      items.push(value.record);
      next += 1;
    }
    items.push(record);
  }
  for (const { record } of added.slice(next)) items.push(record);
  return { items, indice: buildPositionIndex(items, accessor), modo: 'reconciliacion' };
}
