import { addDays, toLocalNoon } from '@/core/calendar/calendarDates';
import type { Pedido } from '@/core/records/orderRecord';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { CicloComercial } from '@/kpi/engine/commercialCycle';
import { cappedPercent, selectOwnSales, sumTotals } from './ownSales';

/** Where the user stands in the commercial cycle; amounts in pesos. */
export interface CycleFigures {
  /** Today included, at least 1; absent without a cycle. */
  remainingWorkingDays?: number;
  cycleSales: number;
  salesQuota: number;
  /** What is missing of the quota, spread over the remaining days. */
  dailyGoal: number;
  /** Whole percent, at most 100. */
  cycleProgress: number;
}

const DAYS_WITHOUT_CYCLE = 22;

export const findOwnRule = (rules: readonly RemuneracionRule[], userId: string) =>
  rules.find((rule) => toTrimmedText(rule.userId) === userId.trim());

/** A public holiday is worked unless the cycle excludes it. */
function countDaysLeft(
  { endDate, includeSaturdays, excludedDates }: CicloComercial,
  today: string,
): number {
  let count = 0;
  for (let day = today; day <= endDate; day = addDays(day, 1)) {
    const weekday = toLocalNoon(day).getDay();
    const isFree = weekday === 0 || (weekday === 6 && !includeSaturdays);
    if (!isFree && !excludedDates.includes(day)) count += 1;
    // A cycle "until further notice" may end in the year 9999.
    if (day === endDate) break;
  }
  return Math.max(1, count);
}

export function computeCycleFigures(
  cycle: CicloComercial,
  orders: readonly Pedido[],
  rules: readonly RemuneracionRule[],
  userId: string,
  today: string,
): CycleFigures {
  const { startDate, endDate } = cycle;
  const hasCycle = Boolean(startDate && endDate);
  const start = startDate === 'GLOBAL_START' ? '' : startDate;
  const cycleSales = hasCycle
    ? sumTotals(
        selectOwnSales(
          orders,
          userId,
          (date) => date !== '' && date >= start && date.slice(0, 10) <= endDate,
        ),
      )
    : 0;
  const remainingWorkingDays = hasCycle ? countDaysLeft(cycle, today) : undefined;
  const salesQuota = findOwnRule(rules, userId)?.salesQuota ?? 0;
  return {
    remainingWorkingDays,
    cycleSales,
    salesQuota,
    dailyGoal: Math.round(
      Math.max(0, salesQuota - cycleSales) / (remainingWorkingDays ?? DAYS_WITHOUT_CYCLE),
    ),
    cycleProgress: cappedPercent(cycleSales, salesQuota),
  };
}
