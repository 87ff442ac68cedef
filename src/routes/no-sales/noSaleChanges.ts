import { doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { deleteDocument } from '@/core/documents/documentServices';
import { writeAtomically } from '@/core/documents/writeAtomically';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { readTimestampMillis } from '@/core/time/timestamps';
import { writeClientUpdates } from '@/routes/services/clientWrites';

const VISITS = 'clientes_visitas';

/** When visits were deleted here, by id: the shared list of visits drops them some minutes later. */
const deletedVisits = new Map<string, number>();

/** False for a visit that was written anew under the same id. */
export function wasDeleted({ id, updatedAt }: VisitaCliente): boolean {
  const deletedAt = deletedVisits.get(id);
  return deletedAt !== undefined && readTimestampMillis(updatedAt) <= deletedAt;
}

export interface NoSaleCorrection {
  reason: string;
  comment: string;
}

export async function correctNoSale(visitId: string, { reason, comment }: NoSaleCorrection) {
  const document = doc(db, VISITS, requireDocumentId(visitId));
  const fields = {
    motivo: reason,
    comentarioRegistro: comment,
    comentario: comment,
    updatedAt: serverTimestamp(),
  };
  await writeAtomically([{ action: 'update', document, fields }]);
}

/** Also lifts the mark by which the seller's home takes the client as visited without a sale. */
export async function deleteNoSale(visit: VisitaCliente, clientCode: string): Promise<void> {
  await deleteDocument(visit.id, VISITS);
  deletedVisits.set(visit.id, Math.max(readTimestampMillis(visit.updatedAt), Date.now()));
  if (!clientCode) return;
  await writeClientUpdates([{ id: clientCode, data: { last_order_status: 'OK' } }]);
}
