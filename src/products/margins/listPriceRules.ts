import { toFiniteNumber } from '@/core/formatting/numbers';
import type { PriceMap, Producto } from '@/core/records/producto';
import {
  findListPriceEntry,
  findPriceEntryKeys,
  getPriceInList,
  type PriceListKeys,
} from '@/core/rules/priceLists';

export interface ListPriceEntry {
  /** Sale price in pesos. */
  precio_base: number;
  /** Whole percent of the price. */
  margen: number;
  /** Pesos. */
  costo: number;
}

/** Whole percent; 0 for a price of 0 or less. */
export function marginOnPrice(price: number, cost: number): number {
  // Multiplied first: 19.5 % has to stay 19.5 to be rounded up.
  return price > 0 ? Math.round(((price - cost) * 100) / price) : 0;
}

/** Whole pesos; 0 for a cost of 0 or less and for a margin of 100 or more. */
export function priceForMargin(cost: number, margin: number): number {
  return cost > 0 && margin < 100 ? Math.round((cost * 100) / (100 - margin)) : 0;
}

/** What the price list says of the product. */
export function readListPriceEntry(product: Producto, list: PriceListKeys): ListPriceEntry {
  const stored = findListPriceEntry(product, list);
  const entry = typeof stored === 'object' ? stored : undefined;
  const price = getPriceInList(product, list);
  const cost = toFiniteNumber(product.costo);
  return {
    precio_base: price,
    margen: toFiniteNumber(entry?.margen ?? Number.NaN, marginOnPrice(price, cost)),
    costo: toFiniteNumber(entry?.costo ?? Number.NaN, cost),
  };
}

/** The map with the entry under every key of the list. */
export function writeListPriceEntry(
  precios: PriceMap,
  list: PriceListKeys,
  entry: ListPriceEntry,
): PriceMap {
  const keys = [...findPriceEntryKeys(precios, list), String(list.id ?? '')].filter(Boolean);
  return { ...precios, ...Object.fromEntries(keys.map((key) => [key, entry])) };
}
