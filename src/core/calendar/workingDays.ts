import { toISODateString, toLocalNoon } from '@/core/calendar/calendarDates';
import { isColombianHoliday } from '@/core/calendar/colombiaHolidays';
import { getPeriodRange, monthAround, readPeriodKeyword } from '@/core/calendar/periods';

// Sundays and public holidays are days off, Saturdays unless `includeSaturdays`, and the given extra dates
// (YYYY-MM-DD).

const SUNDAY = 0;
const SATURDAY = 6;

export function isWorkingDay(
  date: Date,
  includeSaturdays = false,
  extraDates: readonly string[] = [],
): boolean {
  const weekday = date.getDay();
  if (weekday === SUNDAY || (weekday === SATURDAY && !includeSaturdays)) return false;
  const dateText = toISODateString(date);
  return !isColombianHoliday(dateText) && !extraDates.includes(dateText);
}

/** Both days included; 0 when `from` is after `to` or a date is invalid. */
export function countWorkingDays(
  from: Date,
  to: Date,
  includeSaturdays = false,
  extraDates: readonly string[] = [],
): number {
  const day = new Date(from);
  day.setHours(12, 0, 0, 0);
  const lastDay = new Date(to);
  lastDay.setHours(12, 0, 0, 0);
  let count = 0;
  for (; day <= lastDay; day.setDate(day.getDate() + 1)) {
    if (isWorkingDay(day, includeSaturdays, extraDates)) count += 1;
  }
  return count;
}

/** MONTH counts the whole month, WEEK and YEAR count up to today. */
export function workingDaysInPeriod(
  keyword: string | undefined,
  today: string,
  customStart?: string,
  customEnd?: string,
  includeSaturdays = false,
  extraDates: readonly string[] = [],
): number {
  const { start, end } = daysToCount(readPeriodKeyword(keyword), today, customStart, customEnd);
  return countWorkingDays(toLocalNoon(start), toLocalNoon(end), includeSaturdays, extraDates);
}

/** Unlike a period's range, this knows no yesterday, last week or last year: they count the current month. */
function daysToCount(keyword: string, today: string, customStart?: string, customEnd?: string) {
  switch (keyword) {
    case 'TODAY':
    case 'WEEK':
    case 'MONTH':
    case 'LAST_MONTH':
    case 'YEAR':
      return getPeriodRange(keyword, today, customStart, customEnd);
    case 'ALL_TIME':
      return { start: '2000-01-01', end: today };
    default:
      return keyword === 'CUSTOM' && customStart && customEnd
        ? { start: customStart, end: customEnd }
        : monthAround(today);
  }
}
