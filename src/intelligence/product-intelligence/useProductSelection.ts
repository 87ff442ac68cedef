import { useEffect, useState } from 'react';
import type { Producto } from '@/core/records/producto';
import { readScopedItem, writeScopedItem } from '@/core/storage/scopedStorage';
import { PRODUCT_INTELLIGENCE_KEY } from '@/products/record/productHandover';

export interface ProductSelection {
  /** Null while the catalogue is empty. */
  selectedSku: string | null;
  /** Also remembered for the next opening. */
  selectSku(sku: string): void;
  /** Undefined when the catalogue doesn't have the SKU. */
  product: Producto | undefined;
}

/** The one that was shown last or left by another screen, else the first. */
function firstSku(catalogo: readonly Producto[]): string | null {
  const stored = readScopedItem(PRODUCT_INTELLIGENCE_KEY);
  return (catalogo.find(({ sku }) => sku === stored) ?? catalogo[0])?.sku ?? null;
}

export function useProductSelection(catalogo: readonly Producto[]): ProductSelection {
  const [selectedSku, selectSku] = useState(() => firstSku(catalogo));
  if (selectedSku === null && catalogo.length) selectSku(firstSku(catalogo) ?? '');

  useEffect(() => {
    if (selectedSku) writeScopedItem(PRODUCT_INTELLIGENCE_KEY, selectedSku);
  }, [selectedSku]);

  return { selectedSku, selectSku, product: catalogo.find(({ sku }) => sku === selectedSku) };
}
