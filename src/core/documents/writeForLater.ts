import { writeBatch } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { keepUntilSent } from '@/core/documents/unsentWrites';
import { type DocumentWrite, stageWrites } from '@/core/documents/writeAtomically';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';

/**
 * For what is kept without signal: the writes stand on the device at once, where the lists see them, and are sent, all or
 * none, as soon as there is a connection, also after a reload. Nobody can wait for that. Keep them few: a large batch holds
 * up the page. Of the database's markers they may hold the server's time, which alone can be kept beside the cache.
 *
 * What the server refuses in the end is taken back on the device. `failure` then tells the person what it was, with the
 * reason behind it; for records that nobody typed, give a function. `onStored` is for what has to follow in the
 * background. After a reload neither is called.
 */
export function writeForLater(
  writes: readonly DocumentWrite[],
  failure: string | ((error: unknown) => void),
  onStored?: () => void,
): void {
  const batch = writeBatch(db);
  stageWrites(batch, writes);
  const sending = batch.commit();
  keepUntilSent(writes, sending);
  sending.then(onStored, (error) => {
    if (typeof failure === 'function') return failure(error);
    console.error(failure, error);
    showErrorAlert(`${failure} ${getErrorText(error)}`);
  });
}
