import { onSnapshot, type Query } from 'firebase/firestore';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { createNewsFilter } from '@/core/live/snapshotNews';
import type { LiveSource } from '@/core/live/useLiveSource';

/** The records of a query, each through its reader. An empty cache is no answer: the server's is awaited. */
export const liveQuery =
  <T>(question: () => Query, read: (stored: unknown) => T): LiveSource<T[]> =>
  (onData, onError) => {
    const isNews = createNewsFilter();
    return onSnapshot(
      question(),
      { includeMetadataChanges: true },
      (snapshot) => {
        if (isNews(snapshot)) onData(snapshotRecords(snapshot).map(read));
      },
      onError,
    );
  };
