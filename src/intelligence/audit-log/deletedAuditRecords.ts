// The rows of a period stay in memory for minutes, deleted ones too. This keeps their ids while the page lives.
import { useSyncExternalStore } from 'react';

let deleted: ReadonlySet<string> = new Set();
const underWay = new Set<string>();
const listeners = new Set<() => void>();

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const useDeletedAuditRecords = () => useSyncExternalStore(subscribe, () => deleted);

export const isBeingDeleted = (id: string): boolean => underWay.has(id);

/** Once `store` has deleted them, no tab lists what has these ids. */
export async function deleteAuditRecords(
  ids: readonly string[],
  store: () => Promise<void>,
): Promise<void> {
  for (const id of ids) underWay.add(id);
  try {
    await store();
    deleted = new Set([...deleted, ...ids]);
    for (const listener of listeners) listener();
  } finally {
    for (const id of ids) underWay.delete(id);
  }
}
