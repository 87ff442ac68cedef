/*
 * Computes all the figures of one sales card: its value, its target, the value and daily target of
 * its challenge, and its secondary metrics. The entry function settles the card's calendar and one
 * metric context first, then bundles them for the helpers that work out the two targets, so every
 * figure rests on the same records and days. The value has to come before the target, because a
 * best-seller card finds its quota through the name in its value. Nothing here rounds, and the
 * abort signal is passed on to the metric calls.
 */
import { addDays } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { isSellerRole } from '@/core/users/roleCategories';
import { bestSellerName } from '@/kpi/dashboard/card/bestSellerName';
import { findSellerByName } from '@/kpi/dashboard/card/bestSellerQuota';
import type { CardRecords, CardScope } from '@/kpi/dashboard/card/cardData';
import {
  buildCardFrame,
  type CardFrame,
  cardContext,
  challengeContext,
  challengeMetricKey,
  DAILY_SALES_KEY,
  ownPayRule,
  workingDaysOf,
} from '@/kpi/dashboard/card/cardFrame';
import { figureOf, QUOTA_KEYS, SALES_KEYS } from '@/kpi/dashboard/card/cardGoals';
import { computeSubMetrics, type KpiSubMetricResult } from '@/kpi/dashboard/card/cardResult';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { salesBetween, workingDaysFrom } from '@/kpi/dashboard/sales-view/salesFigures';
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { runInSlices } from '@/kpi/engine/metrics/slicedMetric';

// The goals of the sales screen are plainer than the dashboard's, on purpose: they keep their fractions, hold on
// days off and after the cycle, and count every order that isn't "ANULADO".

export interface SalesCardResult {
  value: MetricResult;
  /**
   * The whole goal or, on daily cards, today's share of it; 0 when none is found.
   */
  target: number;
  /**
   * 0 when the card has no challenge.
   */
  challengeValue: MetricResult;
  challengeDailyTarget: number;
  subMetrics: KpiSubMetricResult[];
}

/**
 * What the helpers of one card share. It is built once per computation and the helpers only read
 * it.
 */
interface CardWork {
  kpi: SysKpiDefinition;
  frame: CardFrame;
  scope: CardScope;
  context: KpiContext;
  signal?: AbortSignal;
}

/** Here a card's own Saturdays and days off replace those of the cycle. */
export function salesCardFrame(kpi: SysKpiDefinition, scope: CardScope): CardFrame {
  const frame = buildCardFrame(kpi, scope);
  if (frame.isCycleCard) return frame;
  // Only null or undefined falls back to the cycle: an own `false` for Saturdays or an own empty
  // list of days off counts as set.
  const own = {
    ...frame,
    includeSaturdays: kpi.includeSaturdays ?? scope.cycle.includeSaturdays,
    excludedDates: kpi.excludedDates ?? scope.cycle.excludedDates,
  };
  // The spread still carries the count made with the cycle's calendar, so it is taken again from
  // the replaced Saturdays and days off.
  return { ...own, workingDays: workingDaysOf(own) };
}

/**
 * Spreads what is still missing over the working days left, `day` included. Sales of `day` itself
 * are not subtracted while the cycle runs, so the share doesn't shrink as orders come in. With a
 * goal of 1000, 400 sold up to yesterday and 6 days left, it is 600 / 6 = 100.
 */
async function dailyShareOfGoal(goal: number, { frame, scope, context, signal }: CardWork) {
  const { day, cycle } = scope;
  const { startDate, endDate } = cycle;
  // Past the cycle, the sum stops at its last day. Dates are compared as strings, so they must be
  // in a form that sorts by date, such as 2025-10-01.
  const until = day > endDate ? endDate : addDays(day, -1);
  const sold =
    day > startDate
      ? (await runInSlices(salesBetween(context.globalPeds ?? [], startDate, until), signal)).total
      : 0;
  // After the cycle no working days are left; the divisor of 1 then makes the whole remainder the
  // target instead of dividing by zero. A goal already passed gives 0, not a negative share. The
  // cycle's dates replace the frame's, while its Saturdays and days off stay.
  return (
    Math.max(0, goal - sold) / Math.max(1, workingDaysFrom(day, { ...frame, startDate, endDate }))
  );
}

/**
 * The pay rule found for the seller goes before the seller's own record as the source of the
 * quota. No name or no matching seller gives 0.
 */
function quotaOfNamedSeller(valueText: string, { context, scope }: CardWork): number {
  const name = bestSellerName(valueText);
  // Narrowed to seller roles first, so a namesake with another role can't lend a quota.
  const sellers = (context.adminUsers ?? []).filter(({ roleId }) => isSellerRole(roleId));
  const seller = name && findSellerByName(sellers, name);
  return seller
    ? toFiniteNumber((ownPayRule(seller, scope.remuneracionRules) ?? seller).salesQuota)
    : 0;
}

async function targetOf(value: MetricResult, work: CardWork): Promise<number> {
  const { kpi, frame, context, signal } = work;
  const stored = toFiniteNumber(kpi.targetValue);
  // A stored target above 0 wins over the quota of the named seller.
  if (frame.metricKey === 'ven_top_vendedor' && stored <= 0)
    return quotaOfNamedSeller(String(value), work);
  if (!QUOTA_KEYS.includes(frame.metricKey) || kpi.period === 'ALL_TIME') return stored;
  const assigned = await figureOf('meta_asignada', context, signal);
  // The assigned goal goes first; the stored one steps in only when that is 0 or less.
  const goal = assigned > 0 ? assigned : stored;
  const isDaily =
    kpi.period === 'DAY' || kpi.period === 'HOY' || frame.metricKey === DAILY_SALES_KEY;
  return isDaily && goal > 0 ? dailyShareOfGoal(goal, work) : goal;
}

/**
 * Same idea as the daily share of the goal, but over the challenge's own dates: a target of 3000
 * with 1200 sold up to yesterday and 6 working days left gives 1800 / 6 = 300.
 */
async function challengeDailyTargetOf({
  frame,
  scope,
  context,
  signal,
}: CardWork): Promise<number> {
  const { challenge, metricKey } = frame;
  if (!challenge || metricKey !== DAILY_SALES_KEY || !SALES_KEYS.includes(challenge.fieldKey))
    return 0;
  const daysLeft = workingDaysFrom(scope.day, challenge);
  // Guards the division below. A challenge with no days left asks for nothing, whereas the goal of
  // the cycle keeps its whole remainder.
  if (!daysLeft) return 0;
  // Ends the day before, so that today's sales don't lower today's target.
  const upToYesterday = challengeContext(context, challenge, addDays(scope.day, -1));
  const sold =
    scope.day > challenge.startDate
      ? await figureOf(challengeMetricKey(challenge), upToYesterday, signal)
      : 0;
  return Math.max(0, challenge.targetValue - sold) / daysLeft;
}

/** In slices; rejects once `signal` aborts. */
export async function computeSalesCard(
  kpi: SysKpiDefinition,
  scope: CardScope,
  records: CardRecords,
  signal?: AbortSignal,
): Promise<SalesCardResult> {
  const frame = salesCardFrame(kpi, scope);
  const { challenge } = frame;
  // The spread must stay first: the fields after it override what it brings, so manual challenge
  // dates are off here whatever it holds.
  const context: KpiContext = {
    ...cardContext(kpi, frame, scope, records),
    remuneracionRules: scope.remuneracionRules,
    challengeUseManualDates: false,
    challengeSelectedDates: [],
  };
  const work = { kpi, frame, scope, context, signal };
  const value = await kpiEngine.calculateInSlices(frame.metricKey, context, signal);
  // Each await ends before the next one starts, and a rejection in one of them rejects the whole
  // card; no partial result is returned.
  return {
    value,
    target: await targetOf(value, work),
    challengeValue: challenge
      ? await kpiEngine.calculateInSlices(
          challengeMetricKey(challenge),
          challengeContext(context, challenge),
          signal,
        )
      : 0,
    challengeDailyTarget: await challengeDailyTargetOf(work),
    subMetrics: await computeSubMetrics(kpi, context, signal),
  };
}
