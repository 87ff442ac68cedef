import { useState } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { getSuggestedUnitPrice } from './plan/suggestedUnitPrice';

/** The purchase as typed; money in pesos. */
export interface PurchaseValues {
  quantity: number;
  unitCost: number;
  unitPrice: number;
  extraCost: number;
  /** Days, "" to let the plan choose. */
  sellWindowText: string;
}

export interface PurchaseForm {
  product: Producto | undefined;
  /** Also takes over the product's cost and price. */
  pick(product: Producto): void;
  dropProduct(): void;
  values: PurchaseValues;
  change(patch: Partial<PurchaseValues>): void;
}

const catalogueValues = (product: Producto) => ({
  unitCost: toFiniteNumber(product.costo),
  unitPrice: getSuggestedUnitPrice(product),
});

export function usePurchaseForm(catalogo: readonly Producto[]): PurchaseForm {
  const [skuKey, setSkuKey] = useState('');
  const [values, setValues] = useState<PurchaseValues>({
    quantity: 12,
    unitCost: 0,
    unitPrice: 0,
    extraCost: 0,
    sellWindowText: '',
  });
  /** Cost and price as the catalogue last had them. */
  const [taken, setTaken] = useState({ unitCost: 0, unitPrice: 0 });
  const change = (patch: Partial<PurchaseValues>) => setValues((held) => ({ ...held, ...patch }));
  const product = skuKey ? catalogo.find(({ sku }) => normalizeSkuKey(sku) === skuKey) : undefined;

  // Every sale brings a new record of the product; what was typed gives way only to a new cost or price.
  const present = product ? catalogueValues(product) : taken;
  if (present.unitCost !== taken.unitCost || present.unitPrice !== taken.unitPrice) {
    setTaken(present);
    if (present.unitCost !== taken.unitCost) change({ unitCost: present.unitCost });
    if (present.unitPrice !== taken.unitPrice) change({ unitPrice: present.unitPrice });
  }

  return {
    product,
    pick(picked) {
      setSkuKey(normalizeSkuKey(picked.sku));
      setTaken(catalogueValues(picked));
      change(catalogueValues(picked));
    },
    dropProduct: () => setSkuKey(''),
    values,
    change,
  };
}
