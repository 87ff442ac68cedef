import { addDoc, collection, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import type { Actor } from '@/core/users/actors';
import type { NuevoCambioInventario } from '@/products/costing/cambioInventario';

/** Adds the change to historial_cambios_inventario in the actor's name; a failure only reaches the console. */
export type LogInventoryChange = (change: NuevoCambioInventario) => Promise<void>;

export function createInventoryLogger(currentActor: () => Actor): LogInventoryChange {
  return async (change) => {
    const { actorId, actorName } = currentActor();
    try {
      await addDoc(collection(db, 'historial_cambios_inventario'), {
        ...stripUndefinedDeep(change),
        usuario: change.usuario || actorName,
        usuarioId: change.usuarioId || actorId,
        createdAt: serverTimestamp(),
      });
    } catch (error) {
      console.error('[inventory-log] failed', error);
    }
  };
}
