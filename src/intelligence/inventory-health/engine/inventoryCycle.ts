import { addDays, toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import { monthAround } from '@/core/calendar/periods';
import { countWorkingDays } from '@/core/calendar/workingDays';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { resolveCommercialCycle } from '@/kpi/engine/commercialCycle';

export interface InventoryCycle {
  /** YYYY-MM-DD. */
  startStr: string;
  /** YYYY-MM-DD. */
  endStr: string;
  /** At 12:00 local time. */
  startDate: Date;
  /** At 12:00 local time. */
  endDate: Date;
  includeSaturdays: boolean;
  /** YYYY-MM-DD. */
  excludedDates: string[];
}

/** Working days of the cycle; today counts as remaining. */
export interface CycleBusinessDays {
  totalBusinessDays: number;
  elapsedBusinessDays: number;
  remainingBusinessDays: number;
  /** At least 1. */
  elapsedBusinessDaysForCalc: number;
  /** At least 1. */
  remainingBusinessDaysForCalc: number;
  config: InventoryCycle;
}

export const DAYS_IN_A_MONTH = 30;

/** A month's units over the cycle's working days; over a plain month when it has none. */
export const perWorkingDay = (monthlyUnits: number, totalBusinessDays: number): number =>
  monthlyUnits / (totalBusinessDays || DAYS_IN_A_MONTH);

/** A cycle without a first day has nothing before it to compare with: the current month stands in. */
export function resolveInventoryCycle(
  kpis: readonly SysKpiDefinition[] | undefined,
  today: string,
): InventoryCycle {
  const { startDate, endDate, includeSaturdays, excludedDates } = resolveCommercialCycle(
    kpis,
    today,
  );
  const defined = { start: toISODateString(startDate), end: toISODateString(endDate) };
  const { start, end } = defined.start && defined.end ? defined : monthAround(today);
  return {
    startStr: start,
    endStr: end,
    startDate: toLocalNoon(start),
    endDate: toLocalNoon(end),
    includeSaturdays,
    excludedDates,
  };
}

/** Working days of the cycle between two calendar dates, both included. */
export function countCycleDays(cycle: InventoryCycle, from: string, to: string): number {
  return countWorkingDays(
    from > cycle.startStr ? toLocalNoon(from) : cycle.startDate,
    to < cycle.endStr ? toLocalNoon(to) : cycle.endDate,
    cycle.includeSaturdays,
    cycle.excludedDates,
  );
}

export function countCycleBusinessDays(cycle: InventoryCycle, today: string): CycleBusinessDays {
  const elapsed = countCycleDays(cycle, cycle.startStr, addDays(today, -1));
  const remaining = countCycleDays(cycle, today, cycle.endStr);
  return {
    totalBusinessDays: elapsed + remaining,
    elapsedBusinessDays: elapsed,
    remainingBusinessDays: remaining,
    elapsedBusinessDaysForCalc: Math.max(1, elapsed),
    remainingBusinessDaysForCalc: Math.max(1, remaining),
    config: cycle,
  };
}
