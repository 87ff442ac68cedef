import { toLocalNoon } from '@/core/calendar/calendarDates';
import { countWorkingDays } from '@/core/calendar/workingDays';

/** Both days included; 0 without one of them. */
export function countCycleWorkingDays(
  start: string | undefined,
  end: string | undefined,
  includeSaturdays: boolean,
  excludedDates: readonly string[],
): number {
  if (!start || !end) return 0;
  return countWorkingDays(toLocalNoon(start), toLocalNoon(end), includeSaturdays, excludedDates);
}
