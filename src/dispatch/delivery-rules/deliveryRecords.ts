import {
  collection,
  getDocs,
  limit,
  orderBy,
  type QueryConstraint,
  query,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { readWhereIn } from '@/core/documents/readWhereIn';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import type { RegistroEntrega } from '@/core/records/registroEntrega';
import { readTimestampMillis } from '@/core/time/timestamps';
import { normalizeStatusText } from '@/dispatch/delivery-rules/deliveryValues';

export type StoredDeliveryRecord = RegistroEntrega & { id: string };

/** Milliseconds by the server's clock, else by the device's; 0 when neither can be read. */
export const getDeliveryMillis = ({ createdAt, fecha }: RegistroEntrega) =>
  readTimestampMillis(createdAt) || readTimestampMillis(fecha);

async function readRecords(...constraints: QueryConstraint[]): Promise<StoredDeliveryRecord[]> {
  return snapshotRecords(
    await getDocs(query(collection(db, 'registros_entregas'), ...constraints)),
  );
}

/** Newest delivery record of the order, or null. */
export async function fetchLatestDeliveryRecord(
  orderId: string,
): Promise<StoredDeliveryRecord | null> {
  const ofOrder = where('pedidoId', '==', orderId);
  // Without its composite index the first query fails.
  const records = await readRecords(ofOrder, orderBy('createdAt', 'desc'), limit(1)).catch(() =>
    readRecords(ofOrder, limit(30)),
  );
  return records.sort((a, b) => getDeliveryMillis(b) - getDeliveryMillis(a))[0] ?? null;
}

/** Every delivery record of the orders. */
export async function readDeliveryRecords(
  orderIds: readonly string[],
): Promise<StoredDeliveryRecord[]> {
  return readWhereIn('registros_entregas', 'pedidoId', orderIds);
}

/** Newest partial delivery of each order that has one, by order id. */
export async function readPartialDeliveries(
  orderIds: readonly string[],
): Promise<Record<string, StoredDeliveryRecord>> {
  const momentOf = ({ fecha, createdAt }: StoredDeliveryRecord) =>
    readTimestampMillis(fecha) || readTimestampMillis(createdAt);
  const partial = (await readDeliveryRecords(orderIds))
    .filter(
      ({ pedidoId, estadoFinal }) =>
        pedidoId && normalizeStatusText(estadoFinal) === 'ENTREGADO PARCIAL',
    )
    .sort((a, b) => momentOf(a) - momentOf(b));
  return Object.fromEntries(partial.map((record) => [record.pedidoId, record]));
}
