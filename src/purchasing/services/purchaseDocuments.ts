import { type DocumentReference, doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { isDocumentId } from '@/core/documents/documentIds';
import { toTrimmedText } from '@/core/text/trimmedText';

/** The document that a stored id names; null for an id that can't be one. */
export function documentNamedBy(collection: string, storedId: unknown): DocumentReference | null {
  const id = toTrimmedText(storedId);
  return isDocumentId(id) ? doc(db, collection, id) : null;
}

export function purchaseInvoiceDocument(id: string): DocumentReference {
  const document = documentNamedBy('facturas_compra', id);
  if (!document) throw new Error('ID de factura de compra inválido.');
  return document;
}
