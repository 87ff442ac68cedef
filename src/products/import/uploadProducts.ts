import { doc, writeBatch } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import type { ProductImportRow } from '@/products/import/productImportRows';

const BATCH_SIZE = 500;

/**
 * Creates the products or writes over them, one batch after another; `onProgress` hears how many rows are stored.
 * What a product has under other fields and other price lists stays.
 */
export async function uploadProducts(
  rows: readonly ProductImportRow[],
  onProgress: (stored: number) => void,
): Promise<void> {
  const now = new Date().toISOString();
  for (let start = 0; start < rows.length; start += BATCH_SIZE) {
    const slice = rows.slice(start, start + BATCH_SIZE);
    const batch = writeBatch(db);
    for (const { empaque, precios, ...fields } of slice) {
      const product = {
        ...fields,
        empaquePredeterminado: empaque,
        validar_stock: true,
        activo: true,
        precios: Object.keys(precios).length ? precios : { general: 0 },
        updatedAt: now,
        createdAt: now,
      };
      batch.set(doc(db, 'productos', requireDocumentId(fields.sku)), product, { merge: true });
    }
    await batch.commit();
    onProgress(start + slice.length);
  }
}
