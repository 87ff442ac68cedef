import { addDays, daysBetween } from '@/core/calendar/calendarDates';
import { type DateRange, GLOBAL_START } from '@/core/calendar/periods';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import { filterSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

/** "2.500" is 2500, "1.234,5" is 1234.5, "12.5" is 125; 0 when unreadable. */
export function parseExpenseAmount(value: unknown): number {
  if (typeof value === 'number') return toFiniteNumber(value);
  return toFiniteNumber(
    String(value ?? '')
      .replace(/[^\d,-]/g, '')
      .replace(',', '.'),
  );
}

export const expenseAmount = ({ monto }: GastoGeneral): number => parseExpenseAmount(monto);

export const expenseDay = ({ fecha }: GastoGeneral): string => String(fecha ?? '').slice(0, 10);

/** For comparing names: without accents, case and repeated blanks. */
export const comparableName = rememberByText((name) => foldText(name).replace(/\s+/g, ' '));

const selectExpenses = rememberSliced(
  (expenses: readonly GastoGeneral[], id: string, name: string, start: string, end: string) => {
    const isOfProvider = ({ beneficiarioContactoId, beneficiario }: GastoGeneral) =>
      (!id && !name) ||
      (id && toTrimmedText(beneficiarioContactoId) === id) ||
      (name && comparableName(beneficiario) === name);
    return filterSliced(expenses, (expense) => {
      const day = expenseDay(expense);
      return (
        day &&
        (start === GLOBAL_START || day >= start) &&
        (!end || day <= end) &&
        isOfProvider(expense)
      );
    });
  },
);

/** The provider's, known by id or by name; everybody's without a provider. An empty bound sets none. */
export function providerExpenses(
  { gastos, providerId, providerName }: KpiContext,
  { start, end }: DateRange,
): Sliced<readonly GastoGeneral[]> {
  return selectExpenses(
    compactRecords(gastos),
    toTrimmedText(providerId),
    comparableName(providerName),
    start,
    end,
  );
}

/** As many days as the period has, up to the day before it; null for a period without both dates. */
export function previousPeriod(period: DateRange): DateRange | null {
  const start = period.start.slice(0, 10);
  const days = daysBetween(start, period.end.slice(0, 10)) + 1;
  return days > 0 ? { start: addDays(start, -days), end: addDays(start, -1) } : null;
}
