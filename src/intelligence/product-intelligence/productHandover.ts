import { writeScopedItem } from '@/core/storage/scopedStorage';

/** Scoped storage key of the SKU on which the product intelligence opens; other screens write it before they open it. */
export const PRODUCT_INTELLIGENCE_KEY = 'ip_sku';

/** For "HISTORIAL_PRODUCTOS". */
export function handOverProduct(sku: string): void {
  writeScopedItem(PRODUCT_INTELLIGENCE_KEY, sku);
}
