/*
 * Adds up the peso rewards of the incentives whose progress reaches their threshold. Each
 * incentive is first screened by reward type, recipient and target, so that orders or visits are
 * read just for those that can pay. Its progress is then measured over the days it shares with the
 * period, as pesos sold, orders, deliveries or finished visits. The readings are sliced
 * generators, so callers must delegate with `yield*` to get the number.
 */
import { type DateRange, GLOBAL_START } from '@/core/calendar/periods';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Incentivo } from '@/core/records/incentivo';
import { wasDeliveredBy } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { ordersInPeriod, visitsInPeriod } from '@/kpi/engine/metrics/orderIndex';
import { isIncentiveFor } from '@/kpi/engine/metrics/sales/activeChallenge';
import { reachesPercent } from '@/kpi/engine/metrics/sales/commissionRate';
import { parseMoneyText } from '@/kpi/engine/metrics/sales/moneyText';
import { isRecordOfUser } from '@/kpi/engine/metrics/sales/recordOwner';
import type { SalesPreparation } from '@/kpi/engine/metrics/sales/salesPreparation';
import { countSliced, type Sliced, sumSliced } from '@/kpi/engine/metrics/slicedMetric';
import { statusCode } from '@/kpi/engine/metrics/statusCode';

/**
 * Compared with the result of `statusCode`, not with the raw `estado`. These states are part of
 * `SOLD` too, so a delivered order counts toward all three measures.
 */
const DELIVERED: ReadonlySet<string> = new Set(['ENTREGADO', 'FACTURADO', 'COMPLETADO']);
const SOLD: ReadonlySet<string> = new Set([...DELIVERED, 'DESPACHADO', 'RECIBIDO', 'PAGADO']);

/** The states in which an order counts toward each kind of incentive, and with how much. */
const ORDER_MEASURES = new Map<
  string | undefined,
  [ReadonlySet<string>, (order: Pedido) => number]
>([
  ['SALES_VOLUME', [SOLD, (order) => parseMoneyText(order.total)]],
  ['ORDER_COUNT', [SOLD, () => 1]],
  ['DELIVERIES_COMPLETED', [DELIVERED, () => 1]],
]);

/** The days that the incentive shares with the period. */
function sharedDays({ startDate, endDate }: Incentivo, period: DateRange): DateRange {
  // Dates are compared as YYYY-MM-DD text. A March period and an incentive from 2024-03-10 to
  // 2024-04-15 share 2024-03-10 to 2024-03-31. A period open at its start takes the incentive's
  // start without comparing.
  const startsLater = startDate && (period.start === GLOBAL_START || startDate > period.start);
  return {
    start: startsLater ? startDate : period.start,
    end: endDate && endDate < period.end ? endDate : period.end,
  };
}

/** 0 for the kinds of incentive that aren't measured. */
function* progressOf(incentive: Incentivo, sales: SalesPreparation): Sliced<number> {
  const { start, end } = sharedDays(incentive, sales);
  // An incentive for everybody is measured by the selected user's own records. With nobody
  // selected the owner is empty, and `isOwn` then accepts all records.
  const owner = incentive.assignedUserId === 'ALL' ? sales.userId : incentive.assignedUserId;
  const isOwn = (record: Parameters<typeof isRecordOfUser>[0]) =>
    !owner || isRecordOfUser(record, owner, sales.users);
  if (incentive.metricType === 'VISITS_COUNT') {
    const visits = yield* visitsInPeriod(sales.context.visits, start, end);
    return yield* countSliced(
      visits,
      (visit) =>
        statusCode(visit.estado) === 'FINALIZADA' &&
        (visit.mercaderistaId === owner || isOwn(visit)),
    );
  }
  const measure = ORDER_MEASURES.get(incentive.metricType);
  if (!measure) return 0;
  const [states, amountOf] = measure;
  const orders = yield* ordersInPeriod(sales.scopeOrders, start, end);
  const countsDeliveries = incentive.metricType === 'DELIVERIES_COMPLETED';
  return yield* sumSliced(orders, (order) => {
    // A delivery also counts for the person who delivered the order, even if somebody else sold
    // it.
    const counts = isOwn(order) || (countsDeliveries && wasDeliveredBy(order, owner));
    return counts && states.has(statusCode(order.estado)) ? amountOf(order) : 0;
  });
}

/** Pesos of the money incentives won within the period; the fixed bonus where there are no incentives at all. */
export function* bonusesWon(sales: SalesPreparation): Sliced<number> {
  if (!sales.incentives.length) return sales.fixedBonus;
  let won = 0;
  for (const incentive of sales.incentives) {
    const target = toFiniteNumber(incentive.targetValue);
    const applies = !sales.userId || isIncentiveFor(incentive, sales.userId);
    // The target must be positive: against a target of 0, no progress at all would already reach
    // the threshold and pay the bonus.
    if (incentive.rewardType !== 'MONEY' || !applies || target <= 0) continue;
    // A missing or zero threshold means the full target. With a target of 10 orders and a
    // threshold of 80, 8 orders win, since 8 × 100 equals 80 × 10; the bonus is then paid whole,
    // not in proportion.
    const threshold = toFiniteNumber(incentive.winningThreshold) || 100;
    const progress = yield* progressOf(incentive, sales);
    if (reachesPercent(progress, target, threshold)) won += toFiniteNumber(incentive.bonusAmount);
  }
  return won;
}
