import {
  collection,
  type DocumentReference,
  getDocFromServer,
  getDocsFromServer,
  limit,
  query,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { documentNamedBy } from '@/purchasing/services/purchaseDocuments';

/** Most products have their SKU as id; older ones, and those with a "/" in it, hold it as a field only. */
async function findProduct(sku: string): Promise<DocumentReference | undefined> {
  const byId = documentNamedBy('productos', sku);
  if (byId && (await getDocFromServer(byId)).exists()) return byId;
  const byField = query(collection(db, 'productos'), where('sku', '==', sku), limit(1));
  return (await getDocsFromServer(byField)).docs[0]?.ref;
}

/** By upper-case SKU; a SKU without a product is left out. */
export async function resolveProductRefsBySku(
  skus: readonly string[],
): Promise<Map<string, DocumentReference>> {
  const distinct = [...new Set(skus.map(normalizeSkuKey))].filter(Boolean);
  const found = await Promise.all(distinct.map(findProduct));
  const refs = new Map<string, DocumentReference>();
  for (const [place, sku] of distinct.entries()) {
    const product = found[place];
    if (product) refs.set(sku, product);
  }
  return refs;
}
