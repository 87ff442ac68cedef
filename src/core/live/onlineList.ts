import { type Firestore, onSnapshot, type Query, type QuerySnapshot } from 'firebase/firestore';
import { onlineDatabase } from '@/core/cloud/onlineDatabase';
import { mapWithYields } from '@/core/lists/slicedWork';
import type { LiveSource } from '@/core/live/useLiveSource';
import { NO_CONNECTION } from '@/core/messages/errorText';

/** Milliseconds of silence after which the SDK takes the server for missing. A slow line or a busy device is as silent. */
const SDK_PATIENCE = 10_000;
/** Milliseconds after which silence is reported. */
const PATIENCE = 30_000;

/**
 * A long live list that is needed only with a connection. `db` writes each document of a list into the browser's storage,
 * on the page's thread and ahead of all its other work: thousands of them occupy it for a minute. These never get there.
 *
 * Delivers, in the query's order, only what the server has confirmed, so this device's own writes too come after its
 * answer. Without a connection the last list stands, and a first one waits; `tellsOffline` reports the waiting as a
 * failure, after which the list still comes by itself. Unchanged records keep their identity.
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
    let hasList = false;
    let isStopped = false;
    let askedAt = 0;
    let report: ReturnType<typeof setTimeout> | undefined;
    let stop = () => {};
    /** Snapshots wait for one another: their documents are read in slices. */
    let handled = Promise.resolve();

    const take = async (snapshot: QuerySnapshot) => {
      await mapWithYields(snapshot.docChanges(), ({ doc, oldIndex, newIndex }) => {
        isDelivered = false;
        if (oldIndex >= 0) records.splice(oldIndex, 1);
        if (newIndex >= 0) records.splice(newIndex, 0, read({ ...doc.data(), id: doc.id }));
      });
      if (isStopped) return;
      if (snapshot.metadata.fromCache) {
        // The SDK gives an empty list of its own only once it has found no server.
        const isOffline = snapshot.empty || navigator.onLine === false;
        if (tellsOffline && isOffline && !hasList) tellOffline();
        return;
      }
      clearTimeout(report);
      if (isDelivered) return;
      isDelivered = true;
      hasList = true;
      onData([...records]);
    };
    /** At once where the connection is known to be missing, or was refused. */
    const tellOffline = () => {
      const waited = performance.now() - askedAt;
      const isSilence = navigator.onLine !== false && waited >= SDK_PATIENCE;
      clearTimeout(report);
      report = setTimeout(() => fail(new Error(NO_CONNECTION)), isSilence ? PATIENCE - waited : 0);
    };
    const fail = (error: unknown) => {
      if (!isStopped) onError(error);
    };

    onlineDatabase()
      .then((database) => {
        if (isStopped) return;
        askedAt = performance.now();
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
      clearTimeout(report);
      stop();
    };
  };
}
