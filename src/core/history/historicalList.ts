// What the stores of the historical lists have in common. A list is replaced, never changed in place.

import { Timestamp } from 'firebase/firestore';
import { startTransition } from 'react';
import {
  buildPositionIndex,
  type KeyAccessor,
  type KeyedChange,
  locateChanged,
  type PositionIndex,
  reconcileSortedList,
} from '@/core/lists/reconcileSortedList';
import { readTimestampMillis } from '@/core/time/timestamps';

export interface StoredRecord {
  id: string;
  updatedAt?: unknown;
}

/** "now": in the next frame. "soon": screens may take the list up behind the user's input. */
export type Urgency = 'now' | 'soon';

export interface HistoricalList<T> {
  /** Always the newest list, also while the screens still show the one before. */
  reference: { current: T[] };
  /** Gives the list back. */
  publish(list: T[], urgency: Urgency): T[];
  /** Gives the list that stands afterwards. */
  apply(changes: readonly KeyedChange<T>[], urgency: Urgency): T[];
  /** Replaces the list when the new one is ready; what was changed while that took stays changed. */
  replaceWith(preparation: Promise<T[]>): Promise<T[]>;
}

/** Gives the list with the changes in it, and the very same list when they change nothing. */
export type MergeChanges<T> = (list: T[], changes: readonly KeyedChange<T>[]) => T[];

export const recordId = (record: { id?: unknown }) => String(record.id ?? '').trim();

/**
 * What a list went through from one version to another, as far as it is news to `read`, which began with the first:
 * what that holds in a later state, or misses although it was there, is not.
 */
function changesBetween<T extends StoredRecord>(
  earlier: readonly T[],
  later: readonly T[],
  read: readonly T[],
): KeyedChange<T>[] {
  const before = new Map(earlier.map((record) => [recordId(record), record]));
  const changed = new Map<string, T>();
  const added = new Set<string>();
  for (const record of later) {
    const id = recordId(record);
    const older = before.get(id);
    if (older !== record) changed.set(id, record);
    if (!older) added.add(id);
    before.delete(id);
  }
  const found = new Map(changed.size ? read.map((record) => [recordId(record), record]) : []);
  for (const [id, record] of changed) {
    const other = found.get(id);
    // A write that is still on its way has no time yet.
    const changedAt = readTimestampMillis(record.updatedAt) || Number.POSITIVE_INFINITY;
    const isNews = other ? readTimestampMillis(other.updatedAt) <= changedAt : added.has(id);
    if (!isNews) changed.delete(id);
  }
  return [
    ...Array.from(changed, ([id, value]) => ({ id, type: 'modified' as const, value })),
    ...Array.from(before.keys(), (id) => ({ id, type: 'removed' as const })),
  ];
}

/** Shows the lists again that were last published "soon". */
const repetitions = new Set<() => void>();

/**
 * A transition that brings the lists published before it to the screens with it, and never without them: React draws
 * transitions apart from one another, and not always in their order, unless they set the same state.
 */
export function showWithLists(show: () => void): void {
  startTransition(() => {
    for (const repeat of repetitions) repeat();
    repetitions.clear();
    show();
  });
}

export function createHistoricalList<T extends StoredRecord>(
  show: (list: T[]) => void,
  merge: MergeChanges<T>,
): HistoricalList<T> {
  const reference: { current: T[] } = { current: [] };
  const repeat = () => show(reference.current);

  const publish = (list: T[], urgency: Urgency) => {
    if (list === reference.current) return list;
    reference.current = list;
    if (urgency === 'now') {
      show(list);
    } else {
      repetitions.add(repeat);
      startTransition(repeat);
    }
    return list;
  };

  return {
    reference,
    publish,
    apply: (changes, urgency) => publish(merge(reference.current, changes), urgency),
    async replaceWith(preparation) {
      const before = reference.current;
      const list = await preparation;
      const meanwhile =
        before === reference.current ? [] : changesBetween(before, reference.current, list);
      return publish(meanwhile.length ? merge(list, meanwhile) : list, 'soon');
    },
  };
}

/** Changed records come first, in the order of the changes; the rest stays as it was. */
export function mergeChangedFirst<T extends StoredRecord>(
  list: T[],
  changes: readonly KeyedChange<T>[],
): T[] {
  const byId = new Map<string, T | undefined>();
  for (const { id, type, value } of changes) {
    if (id.trim()) byId.set(id.trim(), type === 'removed' ? undefined : value);
  }
  const changed = [...byId.values()].filter((value) => value !== undefined);
  const untouched = list.filter((record) => !byId.has(recordId(record)));
  return changed.length || untouched.length < list.length ? [...changed, ...untouched] : list;
}

export interface SortedMerge<T> {
  merge: MergeChanges<T>;
  find(list: T[], id: string): T | undefined;
}

/** Keeps a list newest first without sorting it again, by an index of the list that was last asked about. */
export function createSortedMerge<T extends StoredRecord>(
  sortMillis: (record: T) => number,
): SortedMerge<T> {
  const accessor: KeyAccessor<T> = { obtenerId: recordId, obtenerClaveOrden: sortMillis };
  let indexed: { list: T[]; index: PositionIndex } = { list: [], index: new Map() };

  const indexOf = (list: T[]) => {
    if (indexed.list !== list) indexed = { list, index: buildPositionIndex(list, accessor) };
    return indexed.index;
  };

  return {
    merge(list, changes) {
      const isIndexed = indexed.list === list;
      const known = isIndexed ? indexed.index : locateChanged(list, changes, accessor);
      const { items, modo } = reconcileSortedList(list, changes, known, accessor);
      if (isIndexed && modo === 'reemplazo-directo') indexed = { list: items, index: known };
      return items;
    },
    find(list, id) {
      const place = indexOf(list).get(id.trim());
      const record = place && list[place.indice];
      return record && recordId(record) === id.trim() ? record : undefined;
    },
  };
}

const TIMESTAMP_FIELDS = ['createdAt', 'updatedAt', 'fechaCompletada'] as const;

type WithTimestamps = Partial<Record<(typeof TIMESTAMP_FIELDS)[number], unknown>>;

/**
 * The browser's database gives timestamps back as plain records of seconds. Turns those of fresh copies back, in the
 * copies themselves.
 */
export function restoreTimestamps<T extends object>(copies: T[]): T[] {
  for (const copy of copies as WithTimestamps[]) {
    for (const field of TIMESTAMP_FIELDS) {
      const value = copy[field];
      if (typeof value !== 'object' || value === null || value instanceof Timestamp) continue;
      const { seconds, nanoseconds } = value as { seconds?: unknown; nanoseconds?: unknown };
      if (Number.isFinite(seconds) && Number.isFinite(nanoseconds)) {
        copy[field] = new Timestamp(seconds as number, nanoseconds as number);
      }
    }
  }
  return copies;
}
