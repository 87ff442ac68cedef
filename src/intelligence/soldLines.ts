import { isRecord } from '@/core/documents/fieldKinds';
import { readOnce } from '@/core/functions/readOnce';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { foldText } from '@/core/text/foldText';

const marksReturn = readOnce((tag: string) => foldText(tag).includes('devolucion'));

const isSold = (line: ItemPedido) => isRecord(line) && !(line.tag && marksReturn(line.tag));

/**
 * The lines whose goods left the stock: sales, exchanges and gifts. A return has positive units like a sale,
 * so it is left out here; nothing is subtracted for it.
 */
export function soldLines({ items }: Pick<Pedido, 'items'>): readonly ItemPedido[] {
  if (!Array.isArray(items)) return [];
  return items.every(isSold) ? items : items.filter(isSold);
}
