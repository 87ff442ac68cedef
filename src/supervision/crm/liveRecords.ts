// Live queries as lists of records, for the CRM's long lists.
import {
  type FirestoreError,
  onSnapshot,
  orderBy,
  type Query,
  type QuerySnapshot,
  query,
} from 'firebase/firestore';
import { mapWithYields } from '@/core/lists/slicedWork';

/** Starts a live list and gives the function that stops it. */
export type LiveSource<T> = (onRows: (rows: T[]) => void) => () => void;

export interface LiveQueryOptions {
  /** Newest first by this field. */
  orderField?: string;
  /** After such a failure, a missing index for one, the list goes on in no certain order. */
  dropsOrder?(error: FirestoreError): boolean;
}

/**
 * Only changed documents are read again, in slices, so the other records keep their identity. A failure leaves the last
 * list standing, and gives an empty one when there was none.
 */
export function liveQuery<T>(
  question: Query,
  read: (stored: unknown) => T,
  { orderField, dropsOrder }: LiveQueryOptions = {},
): LiveSource<T> {
  return (onRows) => {
    const known = new Map<string, T>();
    let isStopped = false;
    let isShown = false;
    let handled = Promise.resolve();

    const take = async (snapshot: QuerySnapshot) => {
      const changes = snapshot.docChanges();
      await mapWithYields(changes, ({ type, doc }) =>
        type === 'removed'
          ? known.delete(doc.id)
          : known.set(doc.id, read({ ...doc.data(), id: doc.id })),
      );
      // An empty cache is no empty list: the device may never have asked for it.
      const isWorthShowing = isShown
        ? changes.length > 0
        : !snapshot.empty || !snapshot.metadata.fromCache;
      if (isStopped || !isWorthShowing) return;
      isShown = true;
      onRows(snapshot.docs.flatMap(({ id }) => known.get(id) ?? []));
    };
    const listen = (isOrdered: boolean): (() => void) =>
      onSnapshot(
        isOrdered && orderField ? query(question, orderBy(orderField, 'desc')) : question,
        { includeMetadataChanges: true },
        (snapshot) => {
          handled = handled.then(() => take(snapshot));
        },
        (error) => {
          if (isOrdered && dropsOrder?.(error)) stop = listen(false);
          else {
            console.error('[CRM] Error cargando:', error);
            if (!isShown) onRows([]);
          }
        },
      );

    let stop = listen(orderField !== undefined);
    return () => {
      isStopped = true;
      stop();
    };
  };
}

/** The records of all sources, each once in the copy that came last, put in order by `sort`. */
export function liveUnion<T extends { id: string }>(
  sources: readonly LiveSource<T>[],
  sort: (rows: T[]) => T[],
): LiveSource<T> {
  return (onRows) => {
    const delivered = new Map<LiveSource<T>, T[]>();
    const stops = sources.map((source) =>
      source((rows) => {
        delivered.delete(source);
        delivered.set(source, rows);
        const byId = new Map([...delivered.values()].flat().map((row) => [row.id, row]));
        onRows(sort([...byId.values()]));
      }),
    );
    if (!sources.length) onRows([]);
    return () => {
      for (const stop of stops) stop();
    };
  };
}
