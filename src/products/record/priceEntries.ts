import type { PriceMap } from '@/core/records/producto';
import { findPriceEntryKeys, type PriceListKeys } from '@/core/rules/priceLists';

/** A copy of the map with the sale price set under every key of the list; the other fields of the entries stay. */
export function setListBasePrice(
  precios: PriceMap | undefined,
  list: PriceListKeys,
  price: number,
): PriceMap {
  const prices: PriceMap = { ...precios };
  const listId = String(list.id ?? '');
  const keys = new Set([...findPriceEntryKeys(precios, list), listId, listId.toLowerCase()]);
  for (const key of keys) {
    if (!key) continue;
    const entry = Object.hasOwn(prices, key) ? prices[key] : undefined;
    prices[key] = { ...(typeof entry === 'object' ? entry : undefined), precio_base: price };
  }
  return prices;
}
