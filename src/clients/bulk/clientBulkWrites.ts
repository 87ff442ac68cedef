import {
  type DocumentReference,
  doc,
  serverTimestamp,
  type WriteBatch,
  writeBatch,
} from 'firebase/firestore';
import type { Cliente } from '@/clients/record/cliente';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';

const BATCH_SIZE = 450;

/** Older clients have another document id than their code. */
function clientDocuments(codes: readonly string[], clientes: readonly Cliente[]) {
  const ids = new Map<string, string>();
  for (const { codigo, id } of clientes) if (!ids.has(codigo)) ids.set(codigo, id);
  return codes.map((code) => doc(db, 'clientes', ids.get(code) ?? requireDocumentId(code)));
}

/** One batch after another; those committed before a failure stay. */
async function writeInBatches(
  documents: readonly DocumentReference[],
  write: (batch: WriteBatch, document: DocumentReference) => void,
) {
  for (let start = 0; start < documents.length; start += BATCH_SIZE) {
    const batch = writeBatch(db);
    for (const document of documents.slice(start, start + BATCH_SIZE)) write(batch, document);
    await batch.commit();
  }
}

/** Fails for a batch that holds a client who was deleted meanwhile. */
export async function assignPriceList(
  clientCodes: readonly string[],
  clientes: readonly Cliente[],
  priceListId: string,
): Promise<void> {
  const change = { lista_precios: priceListId, updatedAt: serverTimestamp() };
  await writeInBatches(clientDocuments(clientCodes, clientes), (batch, document) =>
    batch.update(document, change),
  );
}

export async function deleteClients(
  clientCodes: readonly string[],
  clientes: readonly Cliente[],
): Promise<void> {
  await writeInBatches(clientDocuments(clientCodes, clientes), (batch, document) =>
    batch.delete(document),
  );
}
