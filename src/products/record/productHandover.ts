// Keys of the scoped storage, scope "runtime-user", by which product screens hand a product over.
import { writeScopedItem } from '@/core/storage/scopedStorage';

/** Session storage: SKU whose purchase history the catalogue reopens when the user comes back from an invoice. */
export const PURCHASE_HISTORY_RETURN_SKU_KEY = 'productos_facturas_return_sku';

/** Local storage: search text with which the inventory opens. */
export const INVENTORY_PREFILL_SKU_KEY = 'inventario_prefill_sku';

/** Local storage: SKU whose adjustment the inventory opens at once. */
export const INVENTORY_AUTO_EDIT_SKU_KEY = 'inventario_auto_edit_sku';

/** Local storage: SKU on which the product intelligence opens. */
export const PRODUCT_INTELLIGENCE_KEY = 'ip_sku';

/** Before opening "HISTORIAL_PRODUCTOS". */
export function handOverProduct(sku: string): void {
  writeScopedItem(PRODUCT_INTELLIGENCE_KEY, sku);
}
