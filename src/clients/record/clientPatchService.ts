/*
 * Changes single fields of a client's document directly in Firestore. The write is built apart
 * from being carried out, so it can also join other writes in one atomic batch.
 */
import { doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import type { Cliente } from '@/core/records/cliente';

type ClientPatch = Partial<Omit<Cliente, 'id'>>;

/** Some fields of the client's document. Throws "ID de cliente requerido" for an empty id. */
export function clientPatchWrite(clientId: string, patch: ClientPatch): DocumentWrite {
  if (!clientId?.trim()) throw new Error('ID de cliente requerido');
  requireDocumentId(clientId);
  // Undefined fields are dropped and so leave the stored value alone. The server's time comes
  // after the patch and replaces an `updatedAt` given in it.
  return {
    action: 'update',
    document: doc(db, 'clientes', clientId),
    fields: { ...stripUndefinedDeep(patch), updatedAt: serverTimestamp() },
  };
}

export async function updateClient(clientId: string, patch: ClientPatch): Promise<void> {
  await writeAtomically([clientPatchWrite(clientId, patch)]);
}
