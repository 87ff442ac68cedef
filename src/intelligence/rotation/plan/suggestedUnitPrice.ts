import { toFiniteNumber } from '@/core/formatting/numbers';
import type { PriceEntry, Producto } from '@/core/records/producto';

const detailedPrice = (entry: PriceEntry) =>
  typeof entry === 'object'
    ? toFiniteNumber(entry?.precio_base ?? entry?.precio ?? entry?.precio_venta)
    : 0;

const isPrice = (amount: number) => amount > 0;

/** Pesos of the first price list with a price, else the product's own; 0 without any. */
export function getSuggestedUnitPrice({ precios, precio_base, precio }: Producto): number {
  const entries = Object.values(precios ?? {});
  return (
    entries.map(detailedPrice).find(isPrice) ||
    toFiniteNumber(precio_base ?? precio) ||
    // A catalogue that was imported holds its prices as bare numbers.
    entries.map((entry) => toFiniteNumber(entry)).find(isPrice) ||
    0
  );
}
