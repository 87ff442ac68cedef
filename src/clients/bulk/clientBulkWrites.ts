import { serverTimestamp } from 'firebase/firestore';
import { writeClientsInBatches } from '@/clients/bulk/clientBatches';
import type { Cliente } from '@/clients/record/cliente';
import { requireDocumentId } from '@/core/documents/documentIds';

/** Older clients have another document id than their code. */
function documentIdsByCode(clientes: readonly Cliente[]): (clientCode: string) => string {
  const ids = new Map<string, string>();
  for (const { codigo, id } of clientes) if (!ids.has(codigo)) ids.set(codigo, id);
  return (clientCode) => ids.get(clientCode) ?? requireDocumentId(clientCode);
}

/** Fails for a batch that holds a client who was deleted meanwhile. */
export async function assignPriceList(
  clientCodes: readonly string[],
  clientes: readonly Cliente[],
  priceListId: string,
): Promise<void> {
  const change = { lista_precios: priceListId, updatedAt: serverTimestamp() };
  await writeClientsInBatches(clientCodes, documentIdsByCode(clientes), (batch, document) => {
    batch.update(document, change);
  });
}

export async function deleteClients(
  clientCodes: readonly string[],
  clientes: readonly Cliente[],
): Promise<void> {
  await writeClientsInBatches(clientCodes, documentIdsByCode(clientes), (batch, document) => {
    batch.delete(document);
  });
}
