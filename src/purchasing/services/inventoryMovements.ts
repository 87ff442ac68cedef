import { type DocumentReference, doc, serverTimestamp, type Transaction } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import type { InventoryLog } from '@/core/records/purchaseRecords';
import { fnv1aHex } from '@/purchasing/services/movementKey';

export type InventoryMovementInput = Omit<
  InventoryLog,
  | 'id'
  | 'usuarioRol'
  | 'tipoCambio'
  | 'valorAnterior'
  | 'valorNuevo'
  | 'referencia'
  | 'fecha'
  | 'createdAt'
>;

/**
 * A free document for the movement. Two keys can share a hash, so a taken id gets "_2", then "_3"; `claimed` holds
 * the ids that this transaction has tried.
 */
export async function findMovementDocument(
  transaction: Transaction,
  movementKey: string,
  claimed: Set<string>,
): Promise<DocumentReference> {
  const firstId = `mov_${fnv1aHex(movementKey)}`;
  for (let turn = 1; ; turn++) {
    const id = turn === 1 ? firstId : `${firstId}_${turn}`;
    if (claimed.has(id)) continue;
    claimed.add(id);
    const document = doc(db, 'inventoryLogs', id);
    if (!(await transaction.get(document)).exists()) return document;
  }
}

/** In the transaction that moves the stock, so that neither is stored without the other. */
export function logInventoryMovement(
  transaction: Transaction,
  document: DocumentReference,
  movement: InventoryMovementInput,
): void {
  const { tipo, cantidad, facturaNum, pedidoId } = movement;
  transaction.set(document, {
    ...movement,
    usuarioRol: null,
    tipoCambio: 'STOCK',
    valorAnterior: tipo === 'SALIDA' ? cantidad : 0,
    valorNuevo: tipo === 'INGRESO' ? cantidad : 0,
    referencia: facturaNum || pedidoId,
    fecha: new Date(),
    createdAt: serverTimestamp(),
  });
}
