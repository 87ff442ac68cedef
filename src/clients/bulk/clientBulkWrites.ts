import { type DocumentReference, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { writeInBatches } from '@/core/documents/writeAtomically';
import type { Cliente } from '@/core/records/cliente';

/** Older clients have another document id than their code. */
function documentsByCode(clientes: readonly Cliente[]): (clientCode: string) => DocumentReference {
  const ids = new Map<string, string>();
  for (const { codigo, id } of clientes) if (!ids.has(codigo)) ids.set(codigo, id);
  return (clientCode) => doc(db, 'clientes', ids.get(clientCode) ?? requireDocumentId(clientCode));
}

/** Fails for a batch that holds a client who was deleted meanwhile. */
export async function assignPriceList(
  clientCodes: readonly string[],
  clientes: readonly Cliente[],
  priceListId: string,
): Promise<void> {
  const documentOf = documentsByCode(clientes);
  const fields = { lista_precios: priceListId, updatedAt: serverTimestamp() };
  await writeInBatches(clientCodes, (clientCode) => ({
    action: 'update',
    document: documentOf(clientCode),
    fields,
  }));
}

export async function deleteClients(
  clientCodes: readonly string[],
  clientes: readonly Cliente[],
): Promise<void> {
  const documentOf = documentsByCode(clientes);
  await writeInBatches(clientCodes, (clientCode) => ({
    action: 'delete',
    document: documentOf(clientCode),
  }));
}
