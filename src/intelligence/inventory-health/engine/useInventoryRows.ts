import { useDeferredValue } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useSlicedResult } from '@/controls/useSlicedResult';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { forEachInSlices } from '@/core/lists/slicedWork';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type {
  CycleBusinessDays,
  InventoryCycle,
} from '@/intelligence/inventory-health/engine/inventoryCycle';
import {
  computeInventoryHealth,
  type GapUnits,
  priceCatalog,
} from '@/intelligence/inventory-health/engine/inventoryHealthEngine';
import { startSalesHistory } from '@/intelligence/inventory-health/engine/salesHistory';
import type { SaludInventarioProps } from '@/intelligence/inventory-health/inventoryHealthContext';

// Three steps in three hooks, so that each is remembered by itself: a key in a "Gap" field repeats the last one only.

function useSalesHistory(orders: Pedido[] | null, { startStr, endStr }: InventoryCycle) {
  const cycle = `${startStr} ${endStr}`;
  const last = useSlicedResult(async (signal) => {
    if (!orders) return null;
    const { sales, enter } = startSalesHistory(startStr, endStr);
    await forEachInSlices(orders, enter, signal);
    return { cycle, sales };
  });
  // One cycle's sales must not meet another's working days.
  return orders && last?.cycle === cycle ? last.sales : null;
}

function usePricedProducts(catalogo: Producto[], listas: ListaPrecios[] | undefined) {
  const products = useDeferredValue(catalogo);
  return priceCatalog(products, listas);
}

export function useInventoryRows(
  { allPedidos, catalogo, listasDePrecios }: SaludInventarioProps,
  days: CycleBusinessDays,
  gapUnits: GapUnits,
) {
  // A new device has kept neither the catalogue nor the indicator that defines the cycle.
  const now = useWorkingMoment();
  const isAwaited = useIsAwaited('orders', 'products', 'indicators');
  const history = useSalesHistory(isAwaited ? null : allPedidos, days.config);
  const products = usePricedProducts(catalogo, listasDePrecios);
  return {
    /** False while orders, catalogue or cycle are still arriving; there are no rows until then. */
    hasHistory: history !== null,
    productsData: history ? computeInventoryHealth(products, history, days, gapUnits, now) : [],
    /** Pesos ordered in the cycle. */
    totalRealMonthGlobal: history?.totalRealMonthGlobal ?? 0,
  };
}
