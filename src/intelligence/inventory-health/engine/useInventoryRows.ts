import { useDeferredValue } from 'react';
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
import { readSalesHistory } from '@/intelligence/inventory-health/engine/salesHistory';
import type { SaludInventarioProps } from '@/intelligence/inventory-health/inventoryHealthContext';

// Three steps in three hooks, so that each is remembered by itself: a key in a "Gap" field repeats the last one only.

function useSalesHistory(allOrders: Pedido[] | null, { startStr, endStr }: InventoryCycle) {
  const orders = useDeferredValue(allOrders);
  return orders && readSalesHistory(orders, startStr, endStr);
}

function usePricedProducts(catalogo: Producto[], listas: ListaPrecios[] | undefined) {
  const products = useDeferredValue(catalogo);
  return priceCatalog(products, listas);
}

export function useInventoryRows(
  { allPedidos, historicalDataReady, catalogo, listasDePrecios }: SaludInventarioProps,
  days: CycleBusinessDays,
  gapUnits: GapUnits,
) {
  const history = useSalesHistory(historicalDataReady ? allPedidos : null, days.config);
  const products = usePricedProducts(catalogo, listasDePrecios);
  return {
    /** False while orders are still arriving; there are no rows until then. */
    hasHistory: history !== null,
    productsData: history ? computeInventoryHealth(products, history, days, gapUnits) : [],
    /** Pesos ordered in the cycle. */
    totalRealMonthGlobal: history?.totalRealMonthGlobal ?? 0,
  };
}
