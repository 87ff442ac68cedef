import { type Firestore, onSnapshot, type Query, type QuerySnapshot } from 'firebase/firestore';
import { onlineDatabase } from '@/core/cloud/onlineDatabase';
import { mapWithYields } from '@/core/lists/slicedWork';
import type { LiveSource } from '@/core/live/useLiveSource';
import { NO_CONNECTION } from '@/core/messages/errorText';

/**
 * A long live list that is needed only with a connection. `db` writes each document of a list into the browser's storage,
 * on the page's thread and ahead of all its other work: thousands of them occupy it for a minute. These never get there.
 *
 * Delivers, in the query's order, only what the server has confirmed, so this device's own writes too come after its
 * answer. Without a connection the last list stands, and a first one waits; `tellsOffline` reports that as a failure,
 * after which the list still comes by itself. Unchanged records keep their identity.
 *
 * The SDK takes in a first answer without a pause. For tens of thousands, read once and follow only the changes.
 */
export function onlineList<T>(
  question: (database: Firestore) => Query,
  read: (stored: unknown) => T,
  { tellsOffline = false } = {},
): LiveSource<T[]> {
  return (onData, onError) => {
    const records: T[] = [];
    let isDelivered = false;
    let isStopped = false;
    let stop = () => {};
    /** Snapshots wait for one another: their documents are read in slices. */
    let handled = Promise.resolve();

    const take = async (snapshot: QuerySnapshot) => {
      await mapWithYields(snapshot.docChanges(), ({ doc, oldIndex, newIndex }) => {
        isDelivered = false;
        if (oldIndex >= 0) records.splice(oldIndex, 1);
        if (newIndex >= 0) records.splice(newIndex, 0, read({ ...doc.data(), id: doc.id }));
      });
      // The SDK gives an empty list of its own only once it has found no server.
      const isOffline = snapshot.empty || navigator.onLine === false;
      if (tellsOffline && isOffline && snapshot.metadata.fromCache) fail(new Error(NO_CONNECTION));
      if (isStopped || isDelivered || snapshot.metadata.fromCache) return;
      isDelivered = true;
      onData([...records]);
    };
    const fail = (error: unknown) => {
      if (!isStopped) onError(error);
    };

    onlineDatabase()
      .then((database) => {
        if (isStopped) return;
        stop = onSnapshot(
          question(database),
          // Else nobody hears that the server has confirmed an unchanged list.
          { includeMetadataChanges: true },
          (snapshot) => {
            handled = handled.then(() => take(snapshot)).catch(fail);
          },
          (error) => handled.then(() => fail(error)),
        );
      })
      .catch(fail);
    return () => {
      isStopped = true;
      stop();
    };
  };
}
