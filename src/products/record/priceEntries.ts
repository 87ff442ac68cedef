import type { ListaPrecios } from '@/core/records/maestroItem';
import type { PriceEntry, PriceMap } from '@/core/records/producto';

/** The list's part that its price keys are made of. */
export type PriceListKeys = Pick<ListaPrecios, 'id' | 'nombre'>;

/** Few distinct keys come back for every product of the catalogue. */
const normalForms = new Map<string, string>();

/** Comparison form of a key: only the letters a to z and digits; an accented letter is dropped. */
function normalizePriceKey(key: string): string {
  let form = normalForms.get(key);
  if (form === undefined) {
    form = key.toLowerCase().replace(/[^a-z0-9]/g, '');
    normalForms.set(key, form);
  }
  return form;
}

/** Keys under which the list's price may stand, the best one first. */
function candidateKeys({ id, nombre }: PriceListKeys): string[] {
  const listId = String(id ?? '');
  const name = String(nombre ?? '');
  return [listId, listId.toLowerCase(), name, name.toLowerCase(), name.toUpperCase()].filter(
    Boolean,
  );
}

/** Every key of the map that belongs to the list; the first is the one to read. */
export function findPriceEntryKeys(precios: PriceMap | undefined, list: PriceListKeys): string[] {
  if (!precios) return [];
  const candidates = candidateKeys(list);
  const forms = candidates.map(normalizePriceKey);
  return [
    ...new Set([
      ...candidates.filter((key) => Object.hasOwn(precios, key) && precios[key]),
      ...Object.keys(precios).filter((key) => forms.includes(normalizePriceKey(key))),
    ]),
  ];
}

/** The list's entry, as stored. */
export function findListPriceEntry(
  product: { precios?: PriceMap },
  list: PriceListKeys,
): PriceEntry | undefined {
  const [key] = findPriceEntryKeys(product.precios, list);
  return key === undefined ? undefined : product.precios?.[key];
}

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
