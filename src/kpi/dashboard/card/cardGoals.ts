import { addDays, todayLocalISODate, toLocalNoon } from '@/core/calendar/calendarDates';
import { isWorkingDay } from '@/core/calendar/workingDays';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { bestSellerQuota } from '@/kpi/dashboard/card/bestSellerQuota';
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import {
  type CardChallenge,
  type CardFrame,
  challengeContext,
  challengeMetricKey,
  companyContext,
  DAILY_SALES_KEY,
  workingDaysOf,
} from '@/kpi/dashboard/card/cardFrame';
import { soldInPeriod } from '@/kpi/dashboard/card/soldInPeriod';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { CommercialChallengeGoal } from '@/kpi/engine/card/cardTypes';
import { dailyTarget } from '@/kpi/engine/metrics/goalArithmetic';
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { runInSlices } from '@/kpi/engine/metrics/slicedMetric';

export interface CardGoalInputs {
  definition: SysKpiDefinition;
  frame: CardFrame;
  scope: CardScope;
  context: KpiContext;
  value: MetricResult;
  signal?: AbortSignal;
}

export interface CardGoals {
  /** 0 for none; on the commercial-cycle card its working days. */
  target: number;
  /** What the card's own challenge needs a working day; 0 when it isn't worked out. */
  challengeDailyTarget: number;
  commercialChallengeGoal?: CommercialChallengeGoal;
}

export const SALES_KEYS = ['ventas_totales', 'meta_mensual', DAILY_SALES_KEY];

/** Cards that stand against the assigned quota instead of their stored goal. */
export const QUOTA_KEYS = [...SALES_KEYS, 'cumplimiento_meta'];

export async function figureOf(
  key: string,
  context: KpiContext,
  signal?: AbortSignal,
): Promise<number> {
  return toFiniteNumber(await kpiEngine.calculateInSlices(key, context, signal));
}

/** What was missing of the quota this morning, spread over the cycle's working days from today on. */
async function dailyQuota({ definition, frame, scope, context, signal }: CardGoalInputs) {
  const { cycle, user } = scope;
  const today = todayLocalISODate();
  const isInCycle = cycle.configured && cycle.startDate <= today && today <= cycle.endDate;
  if (
    !isInCycle ||
    !isWorkingDay(toLocalNoon(today), frame.includeSaturdays, frame.excludedDates)
  ) {
    return 0;
  }
  const ofToday = {
    ...context,
    startDate: today,
    endDate: today,
    kpiPeriod: 'TODAY',
    kpiCustomStartDate: '',
    kpiCustomEndDate: '',
  };
  const assigned = await figureOf('meta_asignada', ofToday, signal);
  const quota = assigned > 0 || user ? assigned : toFiniteNumber(definition.targetValue);
  if (quota <= 0) return 0;
  const soldBefore = soldInPeriod(context, user, cycle.startDate, addDays(today, -1));
  const daysLeft = workingDaysOf({ ...frame, endDate: cycle.endDate }, today);
  return dailyTarget(quota, await runInSlices(soldBefore, signal), daysLeft);
}

async function cardTarget(input: CardGoalInputs): Promise<number> {
  const { definition, frame, scope, context, value, signal } = input;
  const { fieldKey, period } = definition;
  const stored = toFiniteNumber(definition.targetValue);
  if (frame.isCycleCard) return frame.workingDays;
  if (QUOTA_KEYS.includes(frame.metricKey)) {
    if (period === 'ALL_TIME') return stored;
    const isDaily = period === 'DAY' || period === 'HOY' || frame.metricKey === DAILY_SALES_KEY;
    if (isDaily) return dailyQuota(input);
    const assigned = await figureOf('meta_asignada', context, signal);
    return assigned > 0 ? assigned : stored;
  }
  if (fieldKey !== 'ven_top_vendedor' || stored > 0) return stored;
  return runInSlices(bestSellerQuota(String(value), context, scope.remuneracionRules), signal);
}

/** What a sales challenge asks of each working day that is left, by the sales up to yesterday. Only on a daily card. */
async function dailyShareOf(
  challenge: CardChallenge | null,
  { frame, context, signal }: CardGoalInputs,
): Promise<number> {
  const today = todayLocalISODate();
  if (
    frame.metricKey !== DAILY_SALES_KEY ||
    !challenge ||
    !SALES_KEYS.includes(challenge.fieldKey)
  ) {
    return 0;
  }
  if (today > challenge.endDate) return 0;
  if (today <= challenge.startDate) {
    return dailyTarget(challenge.targetValue, 0, workingDaysOf(challenge));
  }
  const upToYesterday = challengeContext(context, challenge, addDays(today, -1));
  const sold = await figureOf(challengeMetricKey(challenge), upToYesterday, signal);
  return dailyTarget(challenge.targetValue, sold, workingDaysOf(challenge, today));
}

/** The company's challenge is reached by all together, so a seller's card shows it with everybody's sales. */
async function commercialGoal(input: CardGoalInputs): Promise<CommercialChallengeGoal | undefined> {
  const { challenge } = input.scope.cycle;
  const context = companyContext(input.context);
  const targetValue = await dailyShareOf(challenge, { ...input, context });
  if (!challenge || targetValue <= 0) return undefined;
  const value = await figureOf(DAILY_SALES_KEY, context, input.signal);
  const { title, displayMode, colorMode, color, barHeight, textAlign } = challenge;
  const { showValues, showPercentage, showGap } = challenge;
  const look = { title, displayMode, colorMode, color, barHeight, textAlign };
  const shown = { showValues, showPercentage, showGap };
  return { label: challenge.fieldLabel, type: 'CURRENCY', value, targetValue, ...look, ...shown };
}

/** What a card's value stands against. Sums are made in slices; rejects once `signal` aborts. */
export async function resolveCardGoals(input: CardGoalInputs): Promise<CardGoals> {
  return {
    target: await cardTarget(input),
    challengeDailyTarget: await dailyShareOf(input.frame.challenge, input),
    commercialChallengeGoal: await commercialGoal(input),
  };
}
