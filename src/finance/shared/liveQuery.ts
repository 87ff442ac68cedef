import { onSnapshot, type Query } from 'firebase/firestore';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import type { LiveSource } from '@/core/live/useLiveSource';

/** The records of a query, each through its reader. An empty cache is no answer: the server's is awaited. */
export const liveQuery =
  <T>(question: () => Query, read: (stored: unknown) => T): LiveSource<T[]> =>
  (onData, onError) => {
    let isDelivered = false;
    return onSnapshot(
      question(),
      { includeMetadataChanges: true },
      (snapshot) => {
        const isNews = isDelivered
          ? snapshot.docChanges().length > 0
          : !(snapshot.empty && snapshot.metadata.fromCache);
        if (!isNews) return;
        isDelivered = true;
        onData(snapshotRecords(snapshot).map(read));
      },
      onError,
    );
  };
