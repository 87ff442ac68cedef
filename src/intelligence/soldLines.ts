import { isRecord } from '@/core/documents/fieldKinds';
import { readOnce } from '@/core/functions/readOnce';
import { unitsByQtyUnlessZero } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { foldText } from '@/core/text/foldText';

const marksReturn = readOnce((tag: string) => foldText(tag).includes('devolucion'));

const isSold = (line: ItemPedido) => isRecord(line) && !(line.tag && marksReturn(line.tag));

/** What a combo takes out of the stock. Its price stays with the combo's own line. */
function partsOf(line: ItemPedido): ItemPedido[] {
  return (line.componentes ?? []).map(({ sku, qty, cantidad, nombre, presentacion }) => ({
    ...{ sku, nombre: nombre ?? sku, presentacion, precio: 0, subtotal: 0 },
    qty: unitsByQtyUnlessZero(line) * (qty || cantidad || 1),
  }));
}

/**
 * The lines whose goods left the stock: sales, exchanges and gifts, and after a combo its parts. A return has positive
 * units like a sale, so it is left out here; nothing is subtracted for it.
 */
export function soldLines({ items }: Pick<Pedido, 'items'>): readonly ItemPedido[] {
  if (!Array.isArray(items)) return [];
  if (items.every((line) => isSold(line) && !line.componentes?.length)) return items;
  return items.filter(isSold).flatMap((line) => [line, ...partsOf(line)]);
}
