import { isDateInRange, todayLocalISODate } from '@/core/calendar/calendarDates';
import { type DateRange, GLOBAL_START, getPeriodRange } from '@/core/calendar/periods';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Incentivo } from '@/core/records/incentivo';
import type { Pedido } from '@/core/records/orderRecord';
import type { CommissionTier } from '@/core/records/remuneracionRule';
import type { AdminUser } from '@/core/users/adminUsers';
import { monthDaysOf, quotaAtDate } from '@/kpi/engine/metrics/goalArithmetic';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { firstOrderDay } from '@/kpi/engine/metrics/orderIndex';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import { findActiveChallenge, isIncentiveFor } from '@/kpi/engine/metrics/sales/activeChallenge';
import { type OrdersInRange, ordersInRange } from '@/kpi/engine/metrics/sales/ordersInRange';
import { totalSales } from '@/kpi/engine/metrics/sales/salesSums';
import { type SellerRoster, sellerRoster } from '@/kpi/engine/metrics/sales/sellerRoster';
import type { Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** What all sales metrics share. Amounts in pesos. No order is read until a metric asks. */
export interface SalesPreparation {
  /** Metric key in lower case. */
  key: string;
  /** YYYY-MM-DD, or "GLOBAL_START" for no lower bound; "" when the context names none. */
  start: string;
  /** YYYY-MM-DD. */
  end: string;
  users: readonly AdminUser[];
  roster: SellerRoster;
  incentives: readonly Incentivo[];
  /** Whose figures are wanted; "" for the whole company. */
  userId: string;
  baseSalary: number;
  /** A fraction. */
  defaultRate: number;
  tiers: readonly CommissionTier[];
  /** Of each month of the period, in force at its end; for the whole company the sum of all quotas. */
  quota: number;
  /** The target of the challenge in force, else the quota. A challenge is none of a longer period than a month. */
  goal: number;
  /** YYYY-MM-DD. */
  goalEnd: string;
  fixedBonus: number;
  moneyBonuses: number;
  /** Orders of the scope, of every date. */
  scopeOrders: readonly Pedido[];
  /** All loaded orders, of every date. */
  allOrders: readonly Pedido[];
  /** The period's orders of the scope. */
  scope(): Sliced<OrdersInRange>;
  /** The period's orders of everybody. */
  all(): Sliced<OrdersInRange>;
  /** Of the scope's valid orders in the period. */
  sales(): Sliced<number>;
  context: KpiContext;
}

const DEFAULT_BASE_SALARY = 1_300_000;
const DEFAULT_COMMISSION_RATE = 0.01;

/** A period keyword replaces the context's own dates. */
function periodOf(context: KpiContext): DateRange {
  const keyword = (context.kpiPeriod || context.period || '').toUpperCase();
  if (!keyword) return { start: context.startDate ?? '', end: context.endDate ?? '' };
  const { kpiCustomStartDate, kpiCustomEndDate } = context;
  return getPeriodRange(
    keyword === 'THIS_YEAR' ? 'YEAR' : keyword,
    todayLocalISODate(),
    kpiCustomStartDate,
    kpiCustomEndDate,
  );
}

/** A day of each month of the period, the last first. The months before the first sale had no goal. */
export function goalMonths({ start, end }: DateRange, firstSale: string): string[] {
  const firstMonth = `${(firstSale || end).slice(0, 7)}-01`;
  const beginsLater = start !== GLOBAL_START && start > firstMonth;
  return monthDaysOf(beginsLater ? start : firstMonth, end);
}

export const userQuotaAt = (user: AdminUser | undefined, date: string): number =>
  quotaAtDate(user?.salesQuota, user?.quotaHistory, date);

function quotaOf(
  { userContext, adminUsers, targetValue }: KpiContext,
  months: readonly string[],
): number {
  const users = userContext ? [userContext] : compactRecords(adminUsers);
  const quota = users
    .flatMap((user) => months.map((day) => userQuotaAt(user, day)))
    .reduce((sum, ofMonth) => sum + ofMonth, 0);
  return quota || (userContext ? 0 : toFiniteNumber(targetValue));
}

function moneyBonusesInForce(incentives: readonly Incentivo[], userId: string): number {
  const today = todayLocalISODate();
  return incentives
    .filter((incentive) => incentive.rewardType === 'MONEY' && isIncentiveFor(incentive, userId))
    .filter(({ startDate, endDate }) => isDateInRange(today, startDate, endDate))
    .reduce((sum, { bonusAmount }) => sum + toFiniteNumber(bonusAmount), 0);
}

/** Throws without the lists `peds` and `globalPeds`. */
export function* prepareSales(metricKey: string, context: KpiContext): Sliced<SalesPreparation> {
  const { peds, globalPeds, userContext: user } = context;
  if (!peds || !globalPeds) throw new Error('Faltan los pedidos del indicador.');
  const { start, end } = periodOf(context);
  const users = compactRecords(context.adminUsers);
  const incentives = compactRecords(context.achievements);
  const userId = user?.id ?? '';
  const months = goalMonths({ start, end }, yield* firstOrderDay(compactRecords(peds)));
  const quota = quotaOf(context, months);
  const challenge = findActiveChallenge(incentives, userId, end);
  const isChallenged = challenge && challenge.target > 0 && months.length === 1;
  const baseSalary = toFiniteNumber(user?.baseSalary);
  const scope = () => ordersInRange(peds, start, end);
  return {
    key: metricKey.toLowerCase(),
    start,
    end,
    users,
    roster: sellerRoster(users),
    incentives,
    userId,
    baseSalary: months.length * (baseSalary > 0 ? baseSalary : DEFAULT_BASE_SALARY),
    defaultRate: toFiniteNumber(user?.salesCommissionRate ?? DEFAULT_COMMISSION_RATE),
    tiers: compactRecords(user?.commissionTiers),
    quota,
    goal: isChallenged ? challenge.target : quota,
    goalEnd: isChallenged ? challenge.endDate : end,
    fixedBonus: toFiniteNumber(user?.manualBonus) + toFiniteNumber(user?.challengesBonus),
    moneyBonuses: moneyBonusesInForce(incentives, userId),
    scopeOrders: compactRecords(peds),
    allOrders: compactRecords(globalPeds),
    scope,
    all: () => ordersInRange(globalPeds, start, end),
    *sales() {
      return yield* totalSales((yield* scope()).valid);
    },
    context,
  };
}

/** The target of the challenge that the seller is in on that day; 0 without one. */
export function challengeTargetOn(
  day: string,
  sellerId: string,
  { incentives }: SalesPreparation,
): number {
  return Math.max(0, findActiveChallenge(incentives, sellerId, day)?.target ?? 0);
}

/** Rules of the sales family by metric key. One that goes through no list may answer at once. */
export type SalesRules<Result> = Readonly<
  Record<string, (sales: SalesPreparation) => Sliced<Result> | Result>
>;
