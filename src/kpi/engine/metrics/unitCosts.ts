import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import type { PriceEntryDetail, Producto } from '@/core/records/producto';

/** The product's entry in the reference list; a bare number is its price. */
export function referencePriceEntry({ precios }: Producto): PriceEntryDetail | undefined {
  const entry = precios?.lista1;
  return typeof entry === 'number' ? { precio_base: entry } : entry;
}

/** Pesos: the product's own cost, else that of the reference list; 0 without one. */
export function knownUnitCost(product: Producto): number {
  return toFiniteNumber(product.costo) || toFiniteNumber(referencePriceEntry(product)?.costo);
}

/** `knownUnitCost` by SKU; products without a SKU are left out. */
export const unitCostsBySku = rememberForList(
  (products: readonly Producto[]): ReadonlyMap<string, number> =>
    new Map(
      products
        .filter((product) => product?.sku)
        .map((product) => [product.sku, knownUnitCost(product)]),
    ),
);
