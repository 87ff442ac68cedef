/*
 * Counts the invoiced orders still to be delivered and compares their sale value with the
 * catalogue cost of their lines.
 */
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { toTrimmedText } from '@/core/text/trimmedText';
import { numericUnitCost, sumLineCosts } from '@/finance/profitability/profitSums';
import { sumOf } from '@/finance/shared/pesos';

/** Orders that wait for delivery; money in pesos. */
export interface PendingDeliveryFigures {
  count: number;
  totalVenta: number;
  totalCosto: number;
  utilidad: number;
}

/** A SKU is found only as the product has it. */
export function computePendingDeliveryValue(
  pedidos: Pedido[],
  catalogo: Producto[],
): PendingDeliveryFigures {
  const costs = new Map<unknown, number>();
  for (const product of catalogo) {
    const cost = numericUnitCost(product);
    // Products without a SKU or with no positive cost are skipped, so a costless duplicate can't
    // overwrite a cost already found. Among duplicates that have one, the last wins.
    if (product.sku && cost > 0) costs.set(product.sku, cost);
  }
  // Spaces and letter case don't matter: " facturado " counts too.
  const waiting = pedidos.filter(
    ({ estado }) => toTrimmedText(estado).toUpperCase() === 'FACTURADO',
  );
  const totalVenta = sumOf(waiting, ({ total }) => total);
  // A SKU missing from the map costs 0, so the expected profit is then too high by that line's
  // real cost.
  const totalCosto = sumLineCosts(waiting, (sku) => costs.get(sku) ?? 0);
  return { count: waiting.length, totalVenta, totalCosto, utilidad: totalVenta - totalCosto };
}
