import { toFiniteNumber } from '@/core/formatting/numbers';
import type { PriceEntry, PriceMap } from '@/core/records/producto';
import { foldedKey } from '@/core/text/foldedKey';
import { toTrimmedText } from '@/core/text/trimmedText';

/** What a price list may be called in a map by price list. */
export interface PriceListKeys {
  id?: string | null;
  nombre?: string | null;
}

/**
 * The list that a client's `lista_precios` means: its id, or its name as somebody spelt it in a sheet. By its key a name
 * is still found after the list was renamed.
 */
export function findNamedPriceList<List extends PriceListKeys>(
  lists: readonly List[],
  named: string | undefined,
): List | undefined {
  const key = foldedKey(named);
  return (
    lists.find(({ id }) => id === named) ??
    (key ? lists.find(({ nombre }) => foldedKey(nombre) === key) : undefined) ??
    (key ? lists.find(({ id }) => foldedKey(id) === key) : undefined)
  );
}

type ByPriceList<Value> = Readonly<Record<string, Value>>;

interface PricedProduct {
  precios?: PriceMap;
}

/**
 * Every key of the map that belongs to the list, the one to read first: the id before the name, the exact key before
 * one that is only spelt alike, and whatever holds a value before what is empty.
 */
export function findPriceEntryKeys(
  byList: ByPriceList<unknown> | null | undefined,
  { id, nombre }: PriceListKeys,
): string[] {
  if (!byList) return [];
  const keys = Object.keys(byList);
  const own = [id, nombre].flatMap((text) => {
    const name = toTrimmedText(text);
    const spelt = foldedKey(name);
    return [
      ...keys.filter((key) => key === name),
      ...keys.filter((key) => spelt && foldedKey(key) === spelt),
    ];
  });
  const isFilled = (key: string) => Boolean(byList[key]);
  return [...new Set([...own.filter(isFilled), ...own])];
}

/** The values of the list, then all others: what isn't priced in a list costs what it costs elsewhere. */
export function valuesForList<Value>(
  byList: ByPriceList<Value> | null | undefined,
  list: PriceListKeys,
): Value[] {
  if (!byList) return [];
  const own = findPriceEntryKeys(byList, list).map((key) => byList[key] as Value);
  return [...own, ...Object.values(byList)];
}

/** Pesos, whether the entry is a record or a bare number; 0 without a price. */
export const readEntryPrice = (entry: PriceEntry | null | undefined): number =>
  toFiniteNumber(
    typeof entry === 'object' ? entry?.precio_base || entry?.precio || entry?.precio_venta : entry,
  );

/** The list's entry, as stored. */
export function findListPriceEntry(
  product: PricedProduct | undefined,
  list: PriceListKeys,
): PriceEntry | undefined {
  const [key] = findPriceEntryKeys(product?.precios, list);
  return key === undefined ? undefined : product?.precios?.[key];
}

/** Pesos in exactly this list; 0 where the product has no price in it. */
export const getPriceInList = (product: PricedProduct | undefined, list: PriceListKeys): number =>
  readEntryPrice(findListPriceEntry(product, list));

/**
 * Pesos at which the product is sold in the list. Without a price there it takes its first one, so that it costs
 * nothing only when it has no price at all.
 */
export const getPriceForList = (
  product: PricedProduct | null | undefined,
  id?: string,
  nombre?: string,
): number =>
  valuesForList(product?.precios, { id, nombre })
    .map(readEntryPrice)
    .find((price) => price > 0) ?? 0;
