import { collection, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { writeForLater } from '@/core/documents/writeForLater';
import type { Actor } from '@/core/users/actors';
import type { NuevoCambioInventario } from '@/products/costing/cambioInventario';
import { CHANGE_LOG } from '@/products/costing/changeLog';

/** Adds the change to historial_cambios_inventario in the actor's name; a failure only reaches the console. */
export type LogInventoryChange = (change: NuevoCambioInventario) => void;

export function createInventoryLogger(currentActor: () => Actor): LogInventoryChange {
  return (change) => {
    const { actorId, actorName } = currentActor();
    const fields = {
      ...stripUndefinedDeep(change),
      usuario: change.usuario || actorName,
      usuarioId: change.usuarioId || actorId,
      createdAt: serverTimestamp(),
    };
    const document = doc(collection(db, CHANGE_LOG));
    writeForLater([{ action: 'create', document, fields }], (error) =>
      console.error('[inventory-log] failed', error),
    );
  };
}
