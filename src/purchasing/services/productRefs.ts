import { type DocumentReference, doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { readByCode } from '@/core/history/serverReads';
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
  const stored = await readByCode(PRODUCTS, 'sku', wanted);
  return new Map([...stored].map(([sku, { id }]) => [sku, doc(db, PRODUCTS, id)]));
}
