// The rows of a period stay in memory for minutes, deleted ones too. This keeps their ids while the page lives.
import { useSyncExternalStore } from 'react';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';

let deleted: ReadonlySet<string> = new Set();
const underWay = new Set<string>();
const listeners = new Set<() => void>();

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const useDeletedAuditRecords = () => useSyncExternalStore(subscribe, () => deleted);

export const isBeingDeleted = (id: string): boolean => underWay.has(id);

/** Stores all the writes or none; from then on no tab lists what has these ids. */
export async function deleteAuditRecords(
  ids: readonly string[],
  writes: readonly DocumentWrite[],
): Promise<void> {
  for (const id of ids) underWay.add(id);
  try {
    await writeAtomically(writes);
    deleted = new Set([...deleted, ...ids]);
    for (const listener of listeners) listener();
  } finally {
    for (const id of ids) underWay.delete(id);
  }
}
