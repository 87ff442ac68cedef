import { doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { writeInBatches } from '@/core/documents/writeAtomically';
import type { Pedido } from '@/core/records/orderRecord';
import { readTimestampMillis } from '@/core/time/timestamps';
import {
  getDeliveryMillis,
  readDeliveryRecords,
  type StoredDeliveryRecord,
} from '@/dispatch/delivery-rules/deliveryRecords';

const FAILED_OUTCOMES: ReadonlySet<string> = new Set([
  'NO_ENTREGADO',
  'RECHAZADO',
  'ENTREGADO_PARCIAL',
]);

/** Records whose deliveries have been looked at; a changed order comes as another record. */
const looked = new WeakSet<Pedido>();

/** Only an order that changed after its incident was handled can have been delivered again. */
function mayHaveFailedAgain(order: Pedido): boolean {
  if (!order.novedadGestionada || looked.has(order)) return false;
  const handledAt = readTimestampMillis(order.novedadGestionadaAt);
  return handledAt > 0 && readTimestampMillis(order.updatedAt) > handledAt;
}

/** Orders whose newest delivery, not their only one, failed after the incident was handled. */
function selectFailedAgain(
  orders: readonly Pedido[],
  records: readonly StoredDeliveryRecord[],
): Pedido[] {
  const deliveries = new Map<string, { count: number; newest: StoredDeliveryRecord }>();
  for (const record of records) {
    const { count = 0, newest = record } = deliveries.get(record.pedidoId) ?? {};
    const isNewer = getDeliveryMillis(record) > getDeliveryMillis(newest);
    deliveries.set(record.pedidoId, { count: count + 1, newest: isNewer ? record : newest });
  }
  return orders.filter(({ id, novedadGestionadaAt }) => {
    const { count, newest } = deliveries.get(id) ?? {};
    if (!newest || count === 1) return false;
    return (
      FAILED_OUTCOMES.has(String(newest.estadoFinal ?? '').toUpperCase()) &&
      getDeliveryMillis(newest) > readTimestampMillis(novedadGestionadaAt)
    );
  });
}

/** Lists handled incidents again whose next delivery failed too. Runs unseen until `isCancelled` says so. */
export async function reopenHandledIncidents(
  orders: Pedido[],
  isCancelled: () => boolean,
): Promise<void> {
  const candidates = orders.filter(mayHaveFailedAgain);
  if (!candidates.length) return;
  try {
    const records = await readDeliveryRecords(candidates.map(({ id }) => id));
    if (isCancelled()) return;
    const failed = selectFailedAgain(candidates, records);
    await writeInBatches(failed, ({ id }) => ({
      action: 'update',
      document: doc(db, 'pedidos', id),
      fields: { novedadGestionada: false, updatedAt: serverTimestamp() },
    }));
    for (const order of candidates) looked.add(order);
  } catch (error) {
    // The next change of an order tries again.
    console.warn('[Entregas] No fue posible revisar las novedades gestionadas.', error);
  }
}
