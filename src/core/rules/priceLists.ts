import { toFiniteNumber } from '@/core/formatting/numbers';
import type { PriceMap } from '@/core/records/producto';

const lettersAndDigits = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '');

/**
 * Price in pesos, never negative. The list name is compared without regard to case, blanks and signs;
 * a name that matches no list takes the product's first price.
 */
export function getPriceForList(
  product: { precios?: PriceMap } | null | undefined,
  listName: string | null | undefined,
): number {
  const prices = product?.precios;
  const name = String(listName ?? '')
    .trim()
    .toLowerCase();
  if (!prices || !name) return 0;

  const lists = Object.keys(prices);
  const list =
    lists.find((key) => key.toLowerCase() === name) ??
    lists.find((key) => lettersAndDigits(key) === lettersAndDigits(name)) ??
    lists[0];
  const entry = list === undefined ? undefined : prices[list];
  return Math.max(toFiniteNumber(typeof entry === 'object' ? entry?.precio_base : entry), 0);
}
