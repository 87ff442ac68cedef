/*
 * Checks the calendar helpers from single dates up to holidays, periods, working days and
 * projections, mostly as seen from Wednesday 10 June 2026. Moments are written without an offset
 * and so read as local time. The later tables build on the earlier rules: a count of working days
 * depends on the period's bounds and on the holidays within them.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  addMonths,
  isDateInRange,
  todayLocalISODate,
  toISODateString,
} from '@/core/calendar/calendarDates';
import { COLOMBIA_HOLIDAYS, isColombianHoliday } from '@/core/calendar/colombiaHolidays';
import { getPeriodRange, projectToPeriodEnd } from '@/core/calendar/periods';
import { countWorkingDays, isWorkingDay, workingDaysInPeriod } from '@/core/calendar/workingDays';

/** Wednesday. */
const TODAY = new Date('2026-06-10T10:00:00');

beforeEach(() => vi.useFakeTimers({ now: TODAY }));
afterEach(() => vi.useRealTimers());

/**
 * The hour doesn't matter, as the count moves both ends to noon. "x" gives an invalid date, which
 * fails the loop's first comparison and so counts 0.
 */
const day = (date: string) => new Date(`${date}T08:00:00`);

describe('toISODateString', () => {
  // A text that begins like YYYY-MM-DD is cut to ten characters without a check of its ranges,
  // hence month 13 passes. Numbers and `{ seconds }` have no `toDate` and give "".
  test.each([
    [new Date('2026-06-10T23:30:00'), '2026-06-10'],
    [{ toDate: () => new Date('2026-06-10T23:30:00') }, '2026-06-10'],
    [' 2025-13-45 10:00', '2025-13-45'],
    ['31/01/2025', '2025-01-31'],
    ['June 3, 2026 21:00', '2026-06-03'],
    ['N/A', ''],
    ['', ''],
    [null, ''],
    [new Date('x'), ''],
    [TODAY.getTime(), ''],
    [{ seconds: 1_781_103_600 }, ''],
  ])('%j gives "%s"', (value, expected) => {
    expect(toISODateString(value)).toBe(expected);
  });

  test('the evening belongs to the same day, though it is the next one in UTC', () => {
    // Five hours behind UTC, 19:00 is already midnight of the 11th there.
    expect(todayLocalISODate(new Date('2026-06-10T19:00:00'))).toBe('2026-06-10');
  });
});

test('a day that the other month lacks becomes its last one', () => {
  // The target month's last day caps the day: 31 January less two months is 30 November, not 1
  // December.
  const moved = [1, -1, -2, 12].map((months) => addMonths('2026-01-31', months));
  expect(moved).toEqual(['2026-02-28', '2025-12-31', '2025-11-30', '2027-01-31']);
});

// Only `GLOBAL_START` allows an empty end, and an unreadable date is outside even a range without
// bounds.
test.each([
  ['2026-06-10', '2026-06-10', '2026-06-10', true],
  ['2026-06-11', '2026-06-10', '2026-06-10', false],
  ['2026-06-11', '2026-06-10', '', false],
  ['1999-01-01', 'GLOBAL_START', '', true],
  ['2026-06-11', 'GLOBAL_START', '2026-06-10', false],
  ['N/A', 'GLOBAL_START', '', false],
])('%s from %s to "%s": %s', (date, start, end, expected) => {
  expect(isDateInRange(date, start, end)).toBe(expected);
});

describe('holidays', () => {
  test('the known years', () => {
    const dates = (year: string) =>
      COLOMBIA_HOLIDAYS.filter((date) => date.startsWith(year)).map((date) => date.slice(5));
    expect(dates('2024').join(' ')).toBe('12-08 12-25');
    // These are 17 dates from 18 rules: 29 June, a Sunday, moves to Monday the 30th, which is also
    // 71 days after Easter, 20 April. The set keeps one of them.
    expect(dates('2025').join(' ')).toBe(
      '01-01 01-06 03-24 04-17 04-18 05-01 06-02 06-23 06-30 07-20 08-07 08-18 10-13 11-03 11-17 12-08 12-25',
    );
    expect(dates('2026').join(' ')).toBe(
      '01-01 01-12 03-23 04-02 04-03 05-01 05-18 06-08 06-15 06-29 07-20 08-07 08-17 10-12 11-02 11-16 12-08 12-25',
    );
  });

  // Years outside the list are worked out when first asked for. 2024 is answered from the list's
  // two December dates, so its 1 May is no holiday while that of 2023 is.
  test.each([
    ['2027-03-22', true],
    ['2027-03-26', true],
    ['2038-04-23', true],
    ['2038-04-25', false],
    ['2024-05-01', false],
    ['2023-05-01', true],
  ])('%s: %s', (date, expected) => {
    expect(isColombianHoliday(date)).toBe(expected);
  });
});

describe('working days', () => {
  // The first week loses Thursday 17 and Friday 18 April, which leaves three days, or four with
  // Saturday. March 2027 has 23 weekdays less the holidays on the 22nd, 25th and 26th: 20.
  test.each([
    ['2025-04-14', '2025-04-20', false, 3],
    ['2025-04-14', '2025-04-20', true, 4],
    ['2026-03-30', '2026-04-05', false, 3],
    ['2026-03-30', '2026-04-05', true, 4],
    ['2027-03-01', '2027-03-31', false, 20],
    ['2026-06-09', '2026-06-09', false, 1],
    ['2026-06-08', '2026-06-08', false, 0],
    ['2026-06-10', '2026-06-09', false, 0],
    ['x', '2026-06-09', false, 0],
  ])('%s to %s, Saturdays %s: %s', (from, to, saturdays, expected) => {
    expect(countWorkingDays(day(from), day(to), saturdays)).toBe(expected);
  });

  test('days that a cycle leaves out', () => {
    expect(isWorkingDay(TODAY)).toBe(true);
    expect(isWorkingDay(TODAY, false, ['2026-06-10'])).toBe(false);
  });

  // WEEK runs from Monday the 8th, a holiday, to the 10th: 2. June has 22 weekdays less three
  // holidays, May 21 less two, so both give 19. YESTERDAY and a CUSTOM without its end fall back
  // to the current month.
  test.each([
    ['HOY', '', '', 1],
    ['WEEK', '', '', 2],
    ['month', '', '', 19],
    ['MONTH', '2026-06-01', '2026-06-05', 5],
    ['LAST_MONTH', '', '', 19],
    ['CUSTOM', '2026-06-01', '2026-06-05', 5],
    ['CUSTOM', '2026-06-01', '', 19],
    ['YESTERDAY', '', '', 19],
    [undefined, '', '', 19],
  ])('%s "%s" "%s": %s', (keyword, start, end, expected) => {
    expect(workingDaysInPeriod(keyword, '2026-06-10', start, end)).toBe(expected);
  });
});

describe('periods', () => {
  // Custom dates pass through unread, as "a b" shows. MONTH ends on the month's last day, while
  // WEEK and YEAR stop at today.
  test.each([
    ['DAY', '', '', '2026-06-10 2026-06-10'],
    ['YESTERDAY', '', '', '2026-06-09 2026-06-09'],
    ['WEEK', '', '', '2026-06-08 2026-06-10'],
    ['LAST_WEEK', '', '', '2026-06-01 2026-06-07'],
    ['THIS_MONTH', '', '', '2026-06-01 2026-06-30'],
    ['LAST_MONTH', '', '', '2026-05-01 2026-05-31'],
    ['LAST_MONTH', 'a', 'b', 'a b'],
    ['YEAR', '', '', '2026-01-01 2026-06-10'],
    ['LAST_YEAR', '', '', '2025-01-01 2025-12-31'],
    ['ALL_TIME', '', '', 'GLOBAL_START 2026-06-10'],
    ['CUSTOM', '', '2026-02-01', 'GLOBAL_START 2026-02-01'],
    ['NUNCA', '', '', '2026-06-01 2026-06-30'],
  ])('%s "%s" "%s": %s', (keyword, customStart, customEnd, expected) => {
    const { start, end } = getPeriodRange(keyword, '2026-06-10', customStart, customEnd);
    expect(`${start} ${end}`).toBe(expected);
  });

  test('a Sunday belongs to the week that began six days before', () => {
    // Sunday is weekday 0, and (0 + 6) % 7 goes back six days, to 1 June.
    expect(getPeriodRange('WEEK', '2026-06-07')).toEqual({
      start: '2026-06-01',
      end: '2026-06-07',
    });
    expect(getPeriodRange('LAST_WEEK', '2026-06-07')).toEqual({
      start: '2026-05-25',
      end: '2026-05-31',
    });
  });

  test('the last day of a long month', () => {
    // The month is built from its number and not by moving the 31st back, which would overflow
    // February into March.
    expect(getPeriodRange('LAST_MONTH', '2026-03-31')).toEqual({
      start: '2026-02-01',
      end: '2026-02-28',
    });
  });
});

// Today isn't counted as gone: from 1 June nine days are, so 4,150,000 / 9 × 30 gives 13,833,333.
// A period that begins today divides by 1 instead of 0, one that begins tomorrow gives 0, and one
// that ends today or has no lower bound keeps its value.
test.each([
  [4_150_000, '2026-06-01', '2026-06-30', 13_833_333],
  [100, '2026-06-08', '2026-07-07', 1500],
  [100, '2026-06-09', '2026-07-08', 3000],
  [100, '2026-06-10', '2026-07-09', 3000],
  [100, '2026-06-11', '2026-07-10', 0],
  [100, '2026-06-01', '2026-06-10', 100],
  [100, 'GLOBAL_START', '2026-06-30', 100],
])('%s from %s to %s runs up to %s', (value, start, end, expected) => {
  expect(Math.round(projectToPeriodEnd(value, start, end, '2026-06-10'))).toBe(expected);
});
