import { doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { MAX_ATOMIC_WRITES, writeInBatches } from '@/core/documents/writeAtomically';
import type { ProductImportRow } from '@/products/import/productImportRows';

/**
 * Creates the products or writes over them, one batch after another; `onProgress` hears how many rows are stored.
 * What a product has under other fields and other price lists stays.
 */
export async function uploadProducts(
  rows: readonly ProductImportRow[],
  onProgress: (stored: number) => void,
): Promise<void> {
  const now = new Date().toISOString();
  await writeInBatches(
    rows,
    ({ empaque, precios, ...fields }) => ({
      action: 'merge',
      document: doc(db, 'productos', requireDocumentId(fields.sku)),
      fields: {
        ...fields,
        empaquePredeterminado: empaque,
        validar_stock: true,
        activo: true,
        precios: Object.keys(precios).length ? precios : { general: 0 },
        updatedAt: now,
        createdAt: now,
      },
    }),
    { size: MAX_ATOMIC_WRITES, onProgress },
  );
}
