import { collection, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import type { DocumentWrite } from '@/core/documents/writeAtomically';
import type { NuevoCambioInventario } from '@/products/costing/cambioInventario';

export const CHANGE_LOG = 'historial_cambios_inventario';

/** The new entries, to be written together with the change of the products. */
export function toLogWrites(
  changes: readonly NuevoCambioInventario[],
  actor: { actorName: string; actorId: string },
): DocumentWrite[] {
  return changes.map((change) => ({
    action: 'create',
    document: doc(collection(db, CHANGE_LOG)),
    fields: {
      ...stripUndefinedDeep(change),
      usuario: change.usuario || actor.actorName || 'NO REGISTRADO',
      usuarioId: change.usuarioId || actor.actorId || '',
      createdAt: serverTimestamp(),
    },
  }));
}
