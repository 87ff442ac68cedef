import { runTransaction, type Transaction } from 'firebase/firestore';
import { auth, db } from '@/core/cloud/cloudClient';

/**
 * Runs a transaction on the database; `update` may run several times. Without a connection it rejects after some
 * seconds, and nothing is sent later.
 */
export async function transact<T>(update: (transaction: Transaction) => Promise<T>): Promise<T> {
  // In a transaction, an expired session that can't be renewed stops the database's client until the page is reloaded.
  await auth.currentUser?.getIdToken();
  return runTransaction(db, update);
}
