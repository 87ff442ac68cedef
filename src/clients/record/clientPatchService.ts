import { doc, serverTimestamp, updateDoc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import type { Cliente } from '@/core/records/cliente';

/** Writes some fields straight into the client's document. Rejects with "ID de cliente requerido" for an empty id. */
export async function updateClient(
  clientId: string,
  patch: Partial<Omit<Cliente, 'id'>>,
): Promise<void> {
  if (!clientId?.trim()) throw new Error('ID de cliente requerido');
  requireDocumentId(clientId);
  await updateDoc(doc(db, 'clientes', clientId), {
    ...stripUndefinedDeep(patch),
    updatedAt: serverTimestamp(),
  });
}
