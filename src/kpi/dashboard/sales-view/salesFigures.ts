import { GLOBAL_START } from '@/core/calendar/periods';
import type { Pedido } from '@/core/records/orderRecord';
import { type WorkPeriod, workingDaysOf } from '@/kpi/dashboard/card/cardFrame';
import { ordersInPeriod } from '@/kpi/engine/metrics/orderIndex';
import { plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import { forEachSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

export interface SalesFigures {
  /** Pesos. */
  total: number;
  invoices: number;
}

const figuresOf = rememberSliced(function* (orders: readonly Pedido[]) {
  const figures: SalesFigures = { total: 0, invoices: 0 };
  yield* forEachSliced(orders, (order) => {
    if (order.estado === 'ANULADO') return;
    figures.total += plainTotal(order);
    figures.invoices += 1;
  });
  return figures;
});

/** Of the orders dated in the period; only the state "ANULADO" is left out. */
export function* salesBetween(
  orders: readonly Pedido[],
  start: string,
  end: string,
): Sliced<SalesFigures> {
  return yield* figuresOf(yield* ordersInPeriod(orders, start, end));
}

/** From `day` on, that day included; all of them before the period, none after it. */
export function workingDaysFrom(day: string, period: WorkPeriod): number {
  const isAhead = period.startDate !== GLOBAL_START && day < period.startDate;
  return workingDaysOf(period, isAhead ? period.startDate : day);
}
