import { isDateInRange } from '@/core/calendar/calendarDates';
import { GLOBAL_START } from '@/core/calendar/periods';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { ordersInPeriod } from '@/kpi/engine/metrics/orderIndex';
import type { SalesPreparation } from '@/kpi/engine/metrics/sales/salesPreparation';
import type { Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

/** The orders that a chart is drawn from. */
export interface ChartSource {
  /** Of every date and state. */
  orders: readonly Pedido[];
  allTime: boolean;
  /** The chart is about one client. */
  clientScope: boolean;
  /** `orders` is a part of all orders. */
  scopedView: boolean;
  /** Of a day, YYYY-MM-DD or "". A period that lacks a bound holds everything. */
  isInPeriod(day: string): boolean;
  /** The orders that `isInPeriod` holds for, in any state. */
  periodOrders(): Sliced<readonly Pedido[]>;
}

export function chartSourceOf({
  start,
  end,
  scopeOrders,
  allOrders,
  context,
}: SalesPreparation): ChartSource {
  const allTime = !start || start === GLOBAL_START;
  const isUnbounded = allTime || !end;
  const isForced = toTrimmedText(context.forcedContextId) !== '';
  const scopedView = isForced || (scopeOrders.length > 0 && scopeOrders.length < allOrders.length);
  const orders = scopedView ? scopeOrders : allOrders;
  return {
    orders,
    allTime,
    clientScope:
      isForced && context.forcedContextType !== 'USER' && context.forcedContextType !== 'PROVIDER',
    scopedView,
    isInPeriod: rememberByText((day) => isUnbounded || isDateInRange(day, start, end)),
    *periodOrders() {
      return isUnbounded ? orders : yield* ordersInPeriod(orders, start, end);
    },
  };
}
