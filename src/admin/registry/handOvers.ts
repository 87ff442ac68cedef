import { CLIENT_INTELLIGENCE_KEY } from '@/clients/intelligence/clientHandover';
import { writeScopedItem } from '@/core/storage/scopedStorage';
import { PRODUCT_INTELLIGENCE_KEY } from '@/intelligence/product-intelligence/productHandover';

// Selections that the dashboard and the reports hub leave in scoped storage for the screen they open next.

/** For "CLIENTE_KARDEX" and "INTELIGENCIA_CLIENTES". */
export function handOverClient(clientCode: string): void {
  writeScopedItem(CLIENT_INTELLIGENCE_KEY, clientCode);
}

/** For "HISTORIAL_PRODUCTOS". */
export function handOverProduct(sku: string): void {
  writeScopedItem(PRODUCT_INTELLIGENCE_KEY, sku);
}
