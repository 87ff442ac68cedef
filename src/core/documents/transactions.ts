import { runTransaction, type Transaction } from 'firebase/firestore';
import { auth, db } from '@/core/cloud/cloudClient';
import { requireConnection } from '@/core/cloud/requireConnection';

/**
 * Runs a transaction on the database; `update` may run several times. Without a connection it rejects at
 * once, on a broken one after some seconds, and nothing is sent later.
 */
export async function transact<T>(update: (transaction: Transaction) => Promise<T>): Promise<T> {
  requireConnection();
  // In a transaction, an expired session that can't be renewed stops the database's client until the page is reloaded.
  await auth.currentUser?.getIdToken();
  return runTransaction(db, update);
}
