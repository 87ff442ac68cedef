import { readCalendarDate, toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import { getPeriodRange } from '@/core/calendar/periods';
import { countWorkingDays, isWorkingDay } from '@/core/calendar/workingDays';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import {
  listCommercialCycleKpis,
  pickCommercialCycleKpi,
  readDaysOff,
} from '@/kpi/engine/commercialCycle';
import { dailyTarget, quotaAtDate } from '@/kpi/engine/metrics/goalArithmetic';
import { normalizeClientKey } from '@/seller/identity/clientIdentity';
import type { SignedInSeller } from '@/seller/identity/signedInSeller';
import type { IndexedOrder } from '@/seller/index/vendorDataIndex';

// Days are `YYYY-MM-DD`, amounts pesos.

/** The days in which a quota is to be sold. */
export interface CycleWindow {
  start: string;
  end: string;
  includeSaturdays: boolean;
  excludedDates: string[];
}

/** All that a seller's goals follow from. */
export interface GoalBasis {
  /** The working date; the cycles are those that hold on it. */
  today: string;
  rule?: RemuneracionRule;
  /** The company's present cycle. */
  primary?: CycleWindow;
  /** Every defined cycle: active ones first, then the latest. */
  windows: CycleWindow[];
  /** The seller's valid sales. */
  salesByDay: ReadonlyMap<string, number>;
}

/** The seller's own rule, else that of the role. */
export function findPayRule(rules: readonly RemuneracionRule[], seller: SignedInSeller) {
  const role = normalizeClientKey(seller.roleId);
  return (
    rules.find(({ userId }) => seller.goesBy(userId)) ??
    rules.find(({ userId, roleId }) => !userId && normalizeClientKey(roleId) === role)
  );
}

function toWindow(
  cycle: SysKpiDefinition,
  today: string,
  rule: RemuneracionRule | undefined,
): CycleWindow[] {
  const { period, customStartDate, customEndDate } = cycle;
  const { start, end } = getPeriodRange(period, today, customStartDate, customEndDate);
  if (!start || !end || start > end) return [];
  const daysOff = [cycle.excludedDates, rule?.excludedDates].flatMap(readDaysOff);
  const includeSaturdays = (rule?.includeSaturdays ?? cycle.includeSaturdays) === true;
  return [{ start, end, includeSaturdays, excludedDates: daysOff.map(readCalendarDate) }];
}

export function buildGoalBasis(
  today: string,
  kpis: readonly SysKpiDefinition[],
  rule: RemuneracionRule | undefined,
  ownOrders: readonly IndexedOrder[],
): GoalBasis {
  const salesByDay = new Map<string, number>();
  for (const { validSale, date, total } of ownOrders) {
    if (validSale) salesByDay.set(date, (salesByDay.get(date) ?? 0) + total);
  }
  const cycles = listCommercialCycleKpis(kpis);
  const latestFirst = (isActive: boolean) =>
    cycles
      .filter(({ active }) => (active !== false) === isActive)
      .flatMap((cycle) => toWindow(cycle, today, rule))
      .sort((a, b) => b.start.localeCompare(a.start));
  const present = pickCommercialCycleKpi(kpis);
  const [primary] = present ? toWindow(present, today, rule) : [];
  return {
    today,
    rule,
    primary,
    windows: [...latestFirst(true), ...latestFirst(false)],
    salesByDay,
  };
}

function nextDay(day: string): string {
  const date = toLocalNoon(day);
  date.setDate(date.getDate() + 1);
  return toISODateString(date);
}

const monthNumber = (day: string) => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7));

/** That day of the month so many months on, or the last one of a shorter month. */
function monthsOn(day: string, months: number, dayOfMonth = Number(day.slice(8, 10))): string {
  const from = toLocalNoon(day);
  const date = new Date(from.getFullYear(), from.getMonth() + months + 1, 0, 12);
  date.setDate(Math.min(dayOfMonth, date.getDate()));
  return toISODateString(date);
}

const holding = (day: string) => (window: CycleWindow) => window.start <= day && day <= window.end;

/** A defined cycle, else the present one moved by whole months, else the calendar month. */
export function windowOfDay(day: string, { windows, primary }: GoalBasis): CycleWindow | undefined {
  const defined = windows.find(holding(day));
  if (defined || !primary) return defined;
  const apart = monthNumber(day) - monthNumber(primary.start);
  const moved = [apart, apart - 1, apart + 1].map((months) => ({
    ...primary,
    start: monthsOn(primary.start, months),
    end: monthsOn(primary.end, months),
  }));
  return (
    moved.find(holding(day)) ?? {
      ...primary,
      start: monthsOn(day, 0, 1),
      end: monthsOn(day, 0, 31),
    }
  );
}

function soldFrom(start: string, isTaken: (day: string) => boolean, basis: GoalBasis): number {
  let sold = 0;
  for (const [day, total] of basis.salesByDay) if (day >= start && isTaken(day)) sold += total;
  return sold;
}

const soldBefore = (day: string, { start }: CycleWindow, basis: GoalBasis) =>
  soldFrom(start, (soldOn) => soldOn < day, basis);

export function cycleSales(basis: GoalBasis): number {
  const { primary } = basis;
  return primary ? soldFrom(primary.start, (day) => day <= primary.end, basis) : 0;
}

const quotaOn = (day: string, { rule }: GoalBasis) =>
  quotaAtDate(rule?.salesQuota, rule?.quotaHistory, day);

/** The quota was sold before that day began: its goal of 0 is a goal reached. */
export function isQuotaMet(
  day: string,
  window: CycleWindow | undefined,
  basis: GoalBasis,
): boolean {
  const quota = quotaOn(day, basis);
  return !!window && quota > 0 && soldBefore(day, window, basis) >= quota;
}

const isWorked = (day: string, { includeSaturdays, excludedDates }: CycleWindow) =>
  isWorkingDay(toLocalNoon(day), includeSaturdays, excludedDates);

const daysLeft = (day: string, { end, includeSaturdays, excludedDates }: CycleWindow) =>
  countWorkingDays(toLocalNoon(day), toLocalNoon(end), includeSaturdays, excludedDates);

/** What is missing of the quota, spread over the working days left in the present cycle; 0 on any other day. */
export function goalOfToday(basis: GoalBasis): number {
  const { today: day, primary } = basis;
  if (!primary || !holding(day)(primary) || !isWorked(day, primary)) return 0;
  return dailyTarget(quotaOn(day, basis), soldBefore(day, primary, basis), daysLeft(day, primary));
}

/** The sum of the days' goals, each in its own cycle. Null when a day has no cycle or no working day has a quota. */
export function goalOfPeriod(start: string, end: string, basis: GoalBasis): number | null {
  let goal = 0;
  let hasQuota = false;
  let running = { cycle: '', sold: 0, remaining: 0 };
  for (let day = start; day && day <= end; day = nextDay(day)) {
    const window = windowOfDay(day, basis);
    if (!window) return null;
    const cycle = `${window.start} ${window.end}`;
    if (cycle !== running.cycle) {
      running = { cycle, sold: soldBefore(day, window, basis), remaining: daysLeft(day, window) };
    }
    if (isWorked(day, window)) {
      const quota = quotaOn(day, basis);
      hasQuota ||= quota > 0;
      goal += dailyTarget(quota, running.sold, running.remaining);
      running.remaining -= 1;
    }
    running.sold += basis.salesByDay.get(day) ?? 0;
  }
  return hasQuota ? goal : null;
}
