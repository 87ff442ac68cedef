/*
 * Works out how far a commercial cycle has run, in working days. The total is settled first, since
 * the days left are limited by it, and the share consumed, the colour and the word then follow
 * from those two numbers.
 */
import { toLocalNoon } from '@/core/calendar/calendarDates';
import { getPeriodRange } from '@/core/calendar/periods';
import { countWorkingDays } from '@/core/calendar/workingDays';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { clamp } from '@/core/functions/clamp';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { SIGNAL } from '@/kpi/engine/card/cardColors';
import { percentOf } from '@/kpi/engine/card/cardFigures';
import type { CardCycleConfig } from '@/kpi/engine/card/cardTypes';
import { readDaysOff } from '@/kpi/engine/commercialCycle';
import type { MetricResult } from '@/kpi/engine/metrics/kpiContext';

/** Where today stands in the commercial cycle, in working days. */
export interface CycleDayProgress {
  totalWorkingDays: number;
  /** Today included. */
  daysLeft: number;
  daysElapsed: number;
  percentConsumed: number;
  color: string;
  statusText: 'Inicio' | 'Avanzado' | 'Cierre';
}

function ownWorkingDays(kpi: SysKpiDefinition, today: string): number {
  const { start, end } = getPeriodRange(kpi.period, today, kpi.customStartDate, kpi.customEndDate);
  const daysOff = readDaysOff(kpi.excludedDates);
  return countWorkingDays(toLocalNoon(start), toLocalNoon(end), kpi.includeSaturdays, daysOff);
}

const hasThreeParts = (date: unknown) => String(date).split('-').length === 3;

/** null when the cycle has no two dates to count between. */
function countDaysLeft(cycle: CardCycleConfig, total: number, today: string): number | null {
  const { startDate = '', endDate = '', includeSaturdays, excludedDates } = cycle;
  // Checks only that there are two dashes, not that the parts form a real date.
  if (!hasThreeParts(startDate) || !hasThreeParts(endDate)) return null;
  // Before the cycle begins nothing has been consumed, so all of the total is left.
  if (toLocalNoon(today) < toLocalNoon(startDate)) return total;
  return countWorkingDays(
    toLocalNoon(today),
    toLocalNoon(endDate),
    includeSaturdays,
    excludedDates,
  );
}

/** The colour warns earlier than the word does. */
function stageOf(percent: number): Pick<CycleDayProgress, 'color' | 'statusText'> {
  // At 75 per cent the colour is already red while the word is still "Avanzado"; "Cierre" starts
  // above 80.
  if (percent <= 40) return { color: SIGNAL.green, statusText: 'Inicio' };
  return {
    color: percent <= 70 ? SIGNAL.amber : SIGNAL.red,
    statusText: percent <= 80 ? 'Avanzado' : 'Cierre',
  };
}

export function cycleDayProgress(
  kpi: SysKpiDefinition,
  val: MetricResult,
  target: number,
  today: string,
  cycleConfig: CardCycleConfig = {},
): CycleDayProgress {
  // In order of precedence: the configured working days, then the card's target. Figures of 0 or
  // less are passed over, and the kpi's own period is counted only when neither serves.
  const given = [toFiniteNumber(cycleConfig.workingDays), toFiniteNumber(target)];
  const total = given.find((days) => days > 0) ?? ownWorkingDays(kpi, today);
  // Without two dates the metric's value itself is taken as the days left. The limits matter
  // because total and count can come from different sources: 22 days counted against a total of 20
  // become 20, so the elapsed days never turn negative.
  const daysLeft = clamp(countDaysLeft(cycleConfig, total, today) ?? toFiniteNumber(val), 0, total);
  const percentConsumed = percentOf(total - daysLeft, total);
  return {
    totalWorkingDays: total,
    daysLeft,
    daysElapsed: total - daysLeft,
    percentConsumed,
    ...stageOf(percentConsumed),
  };
}
