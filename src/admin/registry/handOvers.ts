import { CLIENT_INTELLIGENCE_KEY } from '@/clients/intelligence/clientHandover';
import { writeScopedItem } from '@/core/storage/scopedStorage';

// Selections that the dashboard and the reports hub leave in scoped storage for the screen they open next.

/** For "CLIENTE_KARDEX" and "INTELIGENCIA_CLIENTES". */
export function handOverClient(clientCode: string): void {
  writeScopedItem(CLIENT_INTELLIGENCE_KEY, clientCode);
}
