import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { getPriceInList } from '@/core/rules/priceLists';
import {
  marginOnPrice,
  priceForMargin,
  writeListPriceEntry,
} from '@/products/margins/listPriceRules';

/** Percent, by the lower-case id of the price list. */
export type TypedMargins = Readonly<Record<string, number>>;

const DEFAULT_MARGIN = 30;

/** The margin typed for the list, else the list's own. */
export function marginOfList(margins: TypedMargins, list: ListaPrecios): number {
  const typed = margins[list.id.toLowerCase()];
  return typed ?? (toFiniteNumber(list.margen_default) || DEFAULT_MARGIN);
}

export interface Repricing {
  priceLists: readonly ListaPrecios[];
  margins: TypedMargins;
  /** Published prices stay, and only their margin is worked out again. */
  keepsPrices: boolean;
  costOf(product: Producto): number;
}

/** The product with an entry in every price list; itself when it has no cost to start from. */
export function repriceProduct(product: Producto, repricing: Repricing): Producto {
  const costo = repricing.costOf(product);
  if (costo <= 0) return product;
  let precios = product.precios ?? {};
  for (const list of repricing.priceLists) {
    const published = repricing.keepsPrices ? getPriceInList(product, list) : 0;
    const price =
      published > 0 ? published : priceForMargin(costo, marginOfList(repricing.margins, list));
    const margen = marginOnPrice(price, costo);
    precios = writeListPriceEntry(precios, list, { precio_base: price, margen, costo });
  }
  return { ...product, precios };
}
