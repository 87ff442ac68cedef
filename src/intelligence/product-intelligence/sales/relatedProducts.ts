/*
 * Finds what else was sold in the orders that hold the chosen SKU: their lines are counted for
 * each other SKU, and the counts become percentages of those orders.
 */
import type { Pedido } from '@/core/records/orderRecord';
import { soldLines } from '@/intelligence/soldLines';
import { ordersWithSku } from '../scope/salesOrders';

/** A product that is bought together with the chosen one. */
export interface RelatedProduct {
  sku: string;
  nombre: string;
  presentacion: string;
  /** Number of order lines. */
  cnt: number;
  /** Whole percent of the orders. */
  pct: number;
}

const LEAST_PERCENT = 10;

/** The most frequent first. */
export function buildRelatedProducts(
  sku: string,
  validOrders: readonly Pedido[],
): RelatedProduct[] {
  const orders = ordersWithSku(validOrders, sku);
  const companions = new Map<string, Omit<RelatedProduct, 'pct'>>();
  for (const line of orders.flatMap(soldLines)) {
    if (line.sku === sku) continue;
    const companion = companions.get(line.sku) ?? {
      sku: line.sku,
      nombre: line.nombre,
      presentacion: '',
      cnt: 0,
    };
    companions.set(line.sku, companion);
    companion.presentacion ||= line.presentacion ?? '';
    companion.cnt += 1;
  }
  // The rounded percent is what the limit tests: 2 lines in 21 orders are 9.52, rounded to 10, and
  // stay. Without orders there are no companions, so the division by zero never happens.
  return [...companions.values()]
    .map((companion) => ({ ...companion, pct: Math.round((companion.cnt / orders.length) * 100) }))
    .filter(({ pct }) => pct >= LEAST_PERCENT)
    .sort((a, b) => b.cnt - a.cnt);
}
