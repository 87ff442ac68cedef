import { type DocumentReference, doc, runTransaction, type Transaction } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';

/** Writes that the database takes at once. */
const BATCH_SIZE = 450;

/**
 * Writes into one client document for each item, a batch after another, each whole or not at all; those committed before
 * a failure stay. `onProgress` hears how many items are stored.
 *
 * The batches are transactions that read nothing: a plain batch goes through the browser's database first, which keeps
 * the whole batch once for every document in it and holds up the page for seconds.
 */
export async function writeClientsInBatches<T>(
  items: readonly T[],
  idOf: (item: T) => string,
  write: (batch: Transaction, document: DocumentReference, item: T) => void,
  onProgress?: (stored: number) => void,
): Promise<void> {
  for (let start = 0; start < items.length; start += BATCH_SIZE) {
    const slice = items.slice(start, start + BATCH_SIZE);
    await runTransaction(db, async (batch) => {
      for (const item of slice) write(batch, doc(db, 'clientes', idOf(item)), item);
    });
    onProgress?.(start + slice.length);
  }
}
