/*
 * Turns an invoice id into its `facturas_compra` reference, and throws when the id yields none.
 */
import type { DocumentReference } from 'firebase/firestore';
import { documentNamedBy } from '@/core/documents/documentNamedBy';

export function purchaseInvoiceDocument(id: string): DocumentReference {
  const document = documentNamedBy('facturas_compra', id);
  if (!document) throw new Error('ID de factura de compra inválido.');
  return document;
}
