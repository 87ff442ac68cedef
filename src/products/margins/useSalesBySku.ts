import { useEffect, useState } from 'react';
import { yieldToUi } from '@/core/lists/slicedWork';
import type { Pedido } from '@/core/records/orderRecord';
import { addOrderSales, type SkuSalesStats } from '@/products/margins/priceArithmetic';

type SalesBySku = ReadonlyMap<string, SkuSalesStats>;

/** Orders that are added up before others get their turn. */
const SLICE = 1000;

const finished = new WeakMap<readonly Pedido[], SalesBySku>();

/** Null when it was no longer wanted. */
async function addUpSales(
  orders: readonly Pedido[],
  signal: AbortSignal,
): Promise<SalesBySku | null> {
  const sales = new Map<string, SkuSalesStats>();
  for (const [place, order] of orders.entries()) {
    if (place % SLICE === 0) await yieldToUi();
    if (signal.aborted) return null;
    addOrderSales(sales, order);
  }
  finished.set(orders, sales);
  return sales;
}

/** Sales by SKU key; null until they are added up for the first time, then those of the list before. */
export function useSalesBySku(orders: readonly Pedido[]): SalesBySku | null {
  const [latest, setLatest] = useState<SalesBySku | null>(null);
  const known = finished.get(orders);
  useEffect(() => {
    if (finished.has(orders)) return;
    const controller = new AbortController();
    void addUpSales(orders, controller.signal).then((sales) => {
      if (sales) setLatest(sales);
    });
    return () => controller.abort();
  }, [orders]);
  return known ?? latest;
}
