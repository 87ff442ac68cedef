/*
 * Finds a stored order by the request id it was sent with, reading again after growing pauses
 * while there is none.
 */
import { collection, getDocs, limit, query, where } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { readStoredOrder } from '@/core/records/storedOrder';
import { withSaveTimeout } from '@/seller/order/saveTimeout';

// Milliseconds.
const PAUSE_STEP = 1400;
/**
 * Covers the reads and pauses together: three attempts pause 1400 + 2800 = 4200 ms, which leaves
 * 3800 ms for reading.
 */
const SEARCH_LIMIT = 8000;

async function search(requestId: string, attempts: number): Promise<Pedido | null> {
  const ofRequest = query(
    collection(db, 'pedidos'),
    where('clientRequestId', '==', requestId),
    limit(1),
  );
  for (let made = 0; made < attempts; made++) {
    if (made > 0) await new Promise((resolve) => setTimeout(resolve, PAUSE_STEP * made));
    const [found] = snapshotRecords(await getDocs(ofRequest));
    if (found) return readStoredOrder(found);
  }
  return null;
}

/** Looks for the order that a request created; null when `attempts` reads find none. Rejects after 8 seconds. */
export async function verifyOrderByRequestId(
  requestId: string,
  attempts = 3,
): Promise<Pedido | null> {
  // A blank id would match no particular order, so it gives null without a read.
  const wanted = requestId.trim();
  return wanted ? withSaveTimeout(search(wanted, attempts), SEARCH_LIMIT) : null;
}
