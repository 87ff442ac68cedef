import { toFiniteNumber } from '@/core/formatting/numbers';
import type { PriceMap } from '@/core/records/producto';
import { foldText } from '@/core/text/foldText';

const lettersAndDigits = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '');

/**
 * Price in pesos, never negative. A price stands under its list's id or, when imported, under the list's name: give
 * both, the id first. They are compared without regard to case, blanks and signs; a list that the product doesn't know
 * takes its first price.
 */
export function getPriceForList(
  product: { precios?: PriceMap } | null | undefined,
  ...listKeys: (string | null | undefined)[]
): number {
  const prices = product?.precios;
  const names = listKeys
    .map((key) =>
      String(key ?? '')
        .trim()
        .toLowerCase(),
    )
    .filter(Boolean);
  if (!prices || !names.length) return 0;

  const lists = Object.keys(prices);
  const findList = (name: string) =>
    lists.find((key) => key.toLowerCase() === name) ??
    lists.find((key) => lettersAndDigits(key) === lettersAndDigits(name));
  const list = names.map(findList).find((key) => key !== undefined) ?? lists[0];
  const entry = list === undefined ? undefined : prices[list];
  return Math.max(toFiniteNumber(typeof entry === 'object' ? entry?.precio_base : entry), 0);
}

const spelling = (key: string) => foldText(key).replace(/\s+/g, '_');

/** The keys that spell the list's name, whatever their case and accents; an import writes "_" for a blank. */
export const keysOfListName = (prices: PriceMap | undefined, name: string): string[] =>
  Object.keys(prices ?? {}).filter((key) => spelling(key) === spelling(name));
