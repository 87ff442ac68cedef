import type { PeriodoContable } from '@/accounting/services/accountingRecords';

export const holdsDay = ({ startDate, endDate }: PeriodoContable, day: string): boolean =>
  startDate <= day && day <= endDate;

/** The chosen period while it exists, else the one of today, else the first of the list. */
export function findShownPeriod(
  chosenId: string,
  periods: PeriodoContable[],
  today: string,
): PeriodoContable | undefined {
  return (
    periods.find(({ id }) => id === chosenId) ??
    periods.find((period) => holdsDay(period, today)) ??
    periods[0]
  );
}
