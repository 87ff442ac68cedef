import {
  collection,
  type DocumentChange,
  type DocumentData,
  limit,
  onSnapshot,
  orderBy,
  type QueryConstraint,
  type QueryDocumentSnapshot,
  type QuerySnapshot,
  query,
} from 'firebase/firestore';
import { startTransition, useEffect, useEffectEvent, useState } from 'react';
import { db } from '@/core/cloud/cloudClient';
import { mapWithYields } from '@/core/lists/slicedWork';
import { keepTrying } from '@/core/live/reachability';
import { createNewsFilter } from '@/core/live/snapshotNews';

export interface CollectionListenerOptions<T> {
  orderByField?: string;
  /** "asc" when not given. */
  orderDirection?: 'asc' | 'desc';
  limitNum?: number;
  /** True when not given; false empties the list. */
  enabled?: boolean;
  /** The order on the device, for a list whose documents may lack the ordering field. */
  arrange?(list: readonly T[]): T[];
  /** What a failure is logged with, in place of the usual words. */
  failureLabel?: string;
}

interface ListState<T> {
  data: T[];
  /** Of which query the first answer or a failure has come. */
  settledQuery: string;
  /** The server can't be reached and this device holds nothing. */
  isCutOff: boolean;
  /** The server has confirmed the data, and follows it up. */
  isCurrent: boolean;
}

const NOTHING: ListState<never> = {
  data: [],
  settledQuery: '',
  isCutOff: false,
  isCurrent: false,
};

/** The list with the changes in it, one after another: each names its places as the changes before it leave them. */
function applyByPosition<T>(
  list: readonly T[],
  changes: readonly DocumentChange[],
  toValue: (document: QueryDocumentSnapshot) => T,
): T[] {
  const next = [...list];
  for (const { type, oldIndex, newIndex, doc } of changes) {
    if (oldIndex >= 0) next.splice(oldIndex, 1);
    if (type !== 'removed') next.splice(newIndex, 0, toValue(doc));
  }
  return next;
}

/** Live list of a collection. Documents without the ordering field are not part of it. */
export function useCollectionListener<T>(
  collectionName: string,
  map: (document: { id: string } & DocumentData) => T,
  options: CollectionListenerOptions<T> = {},
): { data: T[]; loading: boolean; isCutOff: boolean; isCurrent: boolean } {
  const { orderByField, orderDirection = 'asc', limitNum, enabled = true, failureLabel } = options;
  const [state, setState] = useState<ListState<T>>(NOTHING);
  const currentQuery = [collectionName, orderByField, orderDirection, limitNum].join('|');
  const toValue = useEffectEvent((document: QueryDocumentSnapshot) =>
    map({ ...document.data(), id: document.id }),
  );

  const arranged = useEffectEvent((list: T[]) => options.arrange?.(list) ?? list);

  if (!enabled && state !== NOTHING) setState(NOTHING);

  useEffect(() => {
    if (!enabled) return;
    return keepTrying((onFailed) => {
      const settle = (data?: T[]) =>
        setState((earlier) => {
          const list = data ?? earlier.data;
          return list === earlier.data && earlier.settledQuery === currentQuery
            ? earlier
            : { ...earlier, data: list, settledQuery: currentQuery, isCutOff: false };
        });

      const confirm = (isCurrent: boolean) =>
        setState((earlier) =>
          isStopped || earlier.isCurrent === isCurrent ? earlier : { ...earlier, isCurrent },
        );

      let isStopped = false;
      let list: T[] | null = null;
      /** Snapshots wait for one another: their changes count on the places that the one before left. */
      let handled = Promise.resolve();

      const take = async (snapshot: QuerySnapshot) => {
        // Not within the database client's own work.
        await new Promise((resolve) => setTimeout(resolve, 0));
        if (isStopped) return;
        const next: T[] = list
          ? applyByPosition(list, snapshot.docChanges(), (document) => toValue(document))
          : await mapWithYields(snapshot.docs, (document) => toValue(document));
        if (isStopped) return;
        list = next;
        const shown = arranged(next);
        startTransition(() => settle(shown));
      };
      const fail = (message: string, error: unknown) => {
        console.error(failureLabel ?? `[Firestore] ${message} in ${collectionName}:`, error);
        settle();
        onFailed();
      };

      let stop = () => {};
      try {
        const constraints: QueryConstraint[] = [];
        if (orderByField) constraints.push(orderBy(orderByField, orderDirection));
        if (limitNum) constraints.push(limit(limitNum));
        const isNews = createNewsFilter();
        stop = onSnapshot(
          query(collection(db, collectionName), ...constraints),
          { includeMetadataChanges: true },
          (snapshot) => {
            if (isNews(snapshot)) handled = handled.then(() => take(snapshot));
            else if (!list && snapshot.empty)
              setState((earlier) => ({ ...earlier, isCutOff: true }));
            const isCurrent = !snapshot.metadata.fromCache;
            handled = handled.then(() => startTransition(() => confirm(isCurrent)));
          },
          (error) => fail('onSnapshot error', error),
        );
      } catch (error) {
        fail('start listener failed', error);
      }
      return () => {
        isStopped = true;
        stop();
      };
    });
  }, [collectionName, orderByField, orderDirection, limitNum, enabled, currentQuery, failureLabel]);

  return {
    data: state.data,
    loading: enabled && state.settledQuery !== currentQuery,
    isCutOff: enabled && state.isCutOff,
    isCurrent: enabled && state.isCurrent,
  };
}
