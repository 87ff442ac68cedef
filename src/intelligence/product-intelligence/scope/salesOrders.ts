import { readOnce } from '@/core/functions/readOnce';
import { rememberForList } from '@/core/lists/rememberForList';
import { forEachInSlices } from '@/core/lists/slicedWork';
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

type SkuIndex = Map<string, Pedido[]>;

const skuIndexes = new WeakMap<readonly Pedido[], SkuIndex>();

function enter(index: SkuIndex, order: Pedido): void {
  for (const { sku } of soldLines(order)) {
    const holders = index.get(sku);
    if (!holders) index.set(sku, [order]);
    else if (holders.at(-1) !== order) holders.push(order);
  }
}

/** The same list, once its valid orders are indexed by SKU, so that no drawing has to walk them all. */
export async function withSkuIndex(
  orders: readonly Pedido[],
  signal: AbortSignal,
): Promise<readonly Pedido[]> {
  const validOrders = validOrdersOf(orders);
  if (!skuIndexes.has(validOrders)) {
    const index: SkuIndex = new Map();
    await forEachInSlices(validOrders, (order) => enter(index, order), signal);
    skuIndexes.set(validOrders, index);
  }
  return orders;
}

/** The orders that sold exactly this SKU, in list order. The few of a route or zone are indexed on the spot. */
export function ordersWithSku(orders: readonly Pedido[], sku: string): readonly Pedido[] {
  let index = skuIndexes.get(orders);
  if (!index) {
    index = new Map();
    for (const order of orders) enter(index, order);
    skuIndexes.set(orders, index);
  }
  return index.get(sku) ?? [];
}

/** Those orders, each with its first line of the SKU. */
export function firstLinesOfSku(orders: readonly Pedido[], sku: string): [Pedido, ItemPedido][] {
  return ordersWithSku(orders, sku).flatMap((order): [Pedido, ItemPedido][] => {
    const line = soldLines(order).find((sold) => sold.sku === sku);
    return line ? [[order, line]] : [];
  });
}
