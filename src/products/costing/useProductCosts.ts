import { useState } from 'react';
import { useRead } from '@/controls/useRead';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { TimedCost } from '@/core/rules/purchaseCosts';
import {
  buildLatestPurchaseCostIndex,
  buildManualCostIndex,
  type CostIndex,
  resolveManualCosts,
  resolveProductCost,
  withLaterCosts,
} from '@/products/costing/productCostService';

export interface ProductCosts {
  /** The unit cost in effect, pesos. */
  costOf(product: Producto): number;
  /** Puts costs that were just saved into effect before the catalogue brings them; keys are SKU keys. */
  rememberLocally(entries: Iterable<readonly [skuKey: string, cost: TimedCost]>): void;
}

// Several screens ask for the same lists, one after another.
const ownCostsOf = rememberForList(buildManualCostIndex);
const purchaseCostsOf = rememberForList(buildLatestPurchaseCostIndex);

const NONE: CostIndex = new Map();

/** `logTag` names the screen in the console line of a failed read. */
export function useProductCosts(
  catalogo: Producto[],
  allFacturasCompra: FacturaCompra[],
  logTag: 'inventario' | 'rentabilidad',
): ProductCosts {
  /** From the change log; kept while a changed catalogue is looked up again. */
  const { data: logged } = useRead(logTag, () => resolveManualCosts(catalogo), {
    refreshOn: [catalogo],
    onFailure: (error) => console.error(`[${logTag}] no se pudo resolver el costo manual`, error),
  });
  /** By this screen itself. */
  const [saved, setSaved] = useState(NONE);

  const found = withLaterCosts(logged ?? NONE, saved);
  const manualCosts = withLaterCosts(ownCostsOf(catalogo).costs, found);
  const purchaseCosts = purchaseCostsOf(allFacturasCompra);
  return {
    costOf: (product) => resolveProductCost(product, purchaseCosts, manualCosts),
    rememberLocally: (entries) =>
      setSaved((earlier) => new Map<string, TimedCost>([...earlier, ...entries])),
  };
}
