import { readOnce } from '@/core/functions/readOnce';
import { rememberForList } from '@/core/lists/rememberForList';
import { isAnnulledOrDeleted } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { soldLines } from '@/intelligence/soldLines';

/** Without the voided and deleted ones; the same array for the same list. */
export const validOrdersOf = rememberForList((orders: readonly Pedido[]) =>
  orders.filter((order) => !isAnnulledOrDeleted(order)),
);

const parseMoment = readOnce((text: string) => {
  const millis = Date.parse(text);
  return Number.isNaN(millis) ? null : millis;
});

/** Milliseconds since 1970, a day without a time at 00:00 UTC; null when the text can't be read. */
export const getMoment = (dateText = ''): number | null => parseMoment(dateText);

const ordersBySku = rememberForList((orders: readonly Pedido[]) => {
  const index = new Map<string, Pedido[]>();
  for (const order of orders) {
    for (const { sku } of soldLines(order)) {
      const holders = index.get(sku);
      if (!holders) index.set(sku, [order]);
      else if (holders.at(-1) !== order) holders.push(order);
    }
  }
  return index;
});

/** The orders that sold exactly this SKU, in list order. */
export const ordersWithSku = (orders: readonly Pedido[], sku: string): readonly Pedido[] =>
  ordersBySku(orders).get(sku) ?? [];

/** Those orders, each with its first line of the SKU. */
export function firstLinesOfSku(orders: readonly Pedido[], sku: string): [Pedido, ItemPedido][] {
  return ordersWithSku(orders, sku).flatMap((order): [Pedido, ItemPedido][] => {
    const line = soldLines(order).find((sold) => sold.sku === sku);
    return line ? [[order, line]] : [];
  });
}
