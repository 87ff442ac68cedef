import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { OrderCostSnapshot } from '@/dispatch/manifests/manifestDispatch';
import {
  buildSkuCostMap,
  computeItemsCost,
  computeUnitCostsBySku,
} from '@/purchasing/services/merchandiseCosts';

/**
 * What the orders' goods cost today, in all and order by order; pesos. A purchase that has adjusted an order has also
 * set today's cost, so snapshot and adjustments together make that cost.
 */
export function snapshotOrderCosts(
  orders: readonly Pedido[],
  catalogo: readonly Producto[],
): { costoMercancia: number; snapshots: OrderCostSnapshot[] } {
  const costs = buildSkuCostMap(catalogo);
  const snapshots = orders.map(({ id, items, costoAjustesNegativos }) => ({
    pedidoId: id,
    costoSnapshot: computeItemsCost(items, costs) - toFiniteNumber(costoAjustesNegativos),
    costoAjustes: toFiniteNumber(costoAjustesNegativos),
    costosUnitariosSnapshot: computeUnitCostsBySku(items, costs),
  }));
  return {
    costoMercancia: snapshots.reduce((sum, { costoSnapshot }) => sum + costoSnapshot, 0),
    snapshots,
  };
}
