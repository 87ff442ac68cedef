/*
 * Counts the packages in the period's orders and remembers the total, which the package metric and
 * the hourly productivity both use.
 */
import { rememberForList } from '@/core/lists/rememberForList';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { countPackages } from '@/kpi/engine/metrics/indicatorAggregates';
import type { OperationsWorkingSets } from '@/kpi/engine/metrics/operations/workingSets';
import { orderLines } from '@/kpi/engine/metrics/recordReaders';
import { rememberSliced, type Sliced, sumSliced } from '@/kpi/engine/metrics/slicedMetric';

/**
 * Depends on both lists, as pack sizes come from the products. With boxes of 12, orders of 12 and
 * 13 units make 1 + 2 packages, not 3 from a joint 25.
 */
const packageCounter = rememberForList((products: readonly Producto[]) =>
  rememberSliced((orders: readonly Pedido[]) =>
    sumSliced(orders, (order) => countPackages(orderLines(order), products)),
  ),
);

/** Packages of the period's orders in any state, each order rounded up by itself. */
export function* periodPackages(sets: OperationsWorkingSets): Sliced<number> {
  return yield* packageCounter(sets.products)(yield* sets.periodOrders());
}
