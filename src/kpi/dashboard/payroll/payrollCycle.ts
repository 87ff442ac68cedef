import { monthAround, readPeriodKeyword } from '@/core/calendar/periods';
import type { PayrollCycle } from '@/kpi/dashboard/payroll/payCycle';
import { resolveCommercialCycle } from '@/kpi/engine/commercialCycle';

/** These keep their days until the next cycle; the days of all others change with today. */
const FIXED_PERIODS = ['MONTH', 'LAST_MONTH', 'CUSTOM'];

/**
 * The company's commercial cycle for the payroll; null without one. A payment is known by the days of its cycle, so
 * where those would change every day, it is the month.
 */
export function resolvePayrollCycle(
  definitions: Parameters<typeof resolveCommercialCycle>[0],
  today: string,
): PayrollCycle | null {
  const { kpi, startDate, endDate, label, includeSaturdays, excludedDates } =
    resolveCommercialCycle(definitions, today);
  if (!kpi) return null;
  const isFixed = FIXED_PERIODS.includes(readPeriodKeyword(kpi.period));
  const { start, end } = isFixed ? { start: startDate, end: endDate } : monthAround(today);
  return { start, end, label, includeSaturdays, excludedDates };
}
