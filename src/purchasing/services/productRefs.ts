import { type DocumentReference, doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { isDocumentId } from '@/core/documents/documentIds';
import { DOCUMENT_ID, readMatching } from '@/core/history/serverReads';
import { normalizeSkuKey } from '@/core/records/skuKey';

const PRODUCTS = 'productos';

/**
 * By upper-case SKU; a SKU without a product is left out. Most products have their SKU as id; older ones, and those
 * with a "/" in it, hold it as a field only.
 */
export async function resolveProductRefsBySku(
  skus: readonly string[],
): Promise<Map<string, DocumentReference>> {
  const wanted = skus.map(normalizeSkuKey).filter(Boolean);
  const byId = await readMatching(PRODUCTS, DOCUMENT_ID, wanted.filter(isDocumentId));
  const refs = new Map(byId.map(({ id }) => [id, doc(db, PRODUCTS, id)]));

  const missing = wanted.filter((sku) => !refs.has(sku));
  for (const { id, data } of await readMatching(PRODUCTS, 'sku', missing)) {
    const sku = normalizeSkuKey(data.sku);
    if (!refs.has(sku)) refs.set(sku, doc(db, PRODUCTS, id));
  }
  return refs;
}
