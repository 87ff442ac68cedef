import { collection, doc, serverTimestamp, type WriteBatch } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import type { NuevoCambioInventario } from '@/products/costing/cambioInventario';

export const CHANGE_LOG = 'historial_cambios_inventario';

/** The database takes no more writes than this at once. */
export const MAX_BATCH_WRITES = 500;

/** Puts the entries into the batch that changes the products, so that neither is stored without the other. */
export function addToChangeLog(
  batch: WriteBatch,
  changes: readonly NuevoCambioInventario[],
  actor: { actorName: string; actorId: string },
): void {
  for (const change of changes) {
    batch.set(doc(collection(db, CHANGE_LOG)), {
      ...stripUndefinedDeep(change),
      usuario: change.usuario || actor.actorName || 'NO REGISTRADO',
      usuarioId: change.usuarioId || actor.actorId || '',
      createdAt: serverTimestamp(),
    });
  }
}
