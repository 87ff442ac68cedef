import { isAnnulledAsWritten } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { ordersInPeriod } from '@/kpi/engine/metrics/orderIndex';
import { filterSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

export interface OrdersInRange {
  all: readonly Pedido[];
  /** Those whose `estado` is not exactly "ANULADO". */
  valid: readonly Pedido[];
}

/** Remembered for each list. */
export const withoutAnnulled = rememberSliced(
  (orders: readonly Pedido[]): Sliced<readonly Pedido[]> =>
    filterSliced(orders, (order) => !isAnnulledAsWritten(order)),
);

/** By `fecha`. Both lists keep their identity for each list, up to 32 periods. */
export function* ordersInRange(
  orders: readonly Pedido[],
  start: string,
  end: string,
): Sliced<OrdersInRange> {
  const all = yield* ordersInPeriod(orders, start, end);
  return { all, valid: yield* withoutAnnulled(all) };
}
