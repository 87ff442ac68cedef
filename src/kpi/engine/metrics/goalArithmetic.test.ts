/*
 * Tables of inputs and expected figures hold the goal arithmetic to its edge cases: rounding,
 * unreadable numbers, goals of 0, quota changes and periods longer than a month. The functions
 * keep no state between these cases, so each row stands alone and a new rule needs only a new row.
 */
import { expect, test } from 'vitest';
import {
  dailyTarget,
  isValidOrderStatus,
  monthDaysOf,
  percentOfGoal,
  quotaAtDate,
} from '@/kpi/engine/metrics/goalArithmetic';

// 1 of 8 is 12.5 and goes up to 13. 29 of 200 is exactly 14.5 only when 2900 is divided by 200.
test.each([
  ['a half goes up', 1, 8, false, 13],
  ['also a half that dividing first would lose', 29, 200, false, 15],
  ['numeric texts are read', '50', '200', false, 25],
  ['never below 0', -10, 100, false, 0],
  ['no goal', 500, 0, false, 0],
  ['no goal because it is met', 500, 0, true, 100],
  ['met, but nothing sold', 0, 0, true, 0],
  ['unreadable', 'mucho', 100, true, 0],
])('per cent of the goal: %s', (_, value, goal, isMet, expected) => {
  expect(percentOfGoal(value, goal, isMet)).toBe(expected);
});

// 15,000,000 over 13 days is 1,153,846.15, rounded to whole pesos. An achieved -50 counts as 0, so
// 1000 / 4 gives 250 and not 263.
test.each([
  ['what is missing, by day', 22_000_000, 7_000_000, 13, 1_153_846],
  ['the goal is passed', 1000, 1200, 4, 0],
  ['returns don’t raise the goal', 1000, -50, 4, 250],
  ['no day is left', 1000, 0, 0, 0],
  ['no number', 1000, Number.NaN, 4, 0],
])('daily target: %s', (_, goal, achieved, days, expected) => {
  expect(dailyTarget(goal, achieved, days)).toBe(expected);
});

test('a changed quota holds from the day of the change on, in whatever order the history stands', () => {
  // Each `val` held until the day before its `until`. Two entries end on the 10th once the time is
  // cut off; the first in the list wins, so the 9th gives 3 and not 9.
  const history = [
    { val: 4, until: '2025-03-20' },
    { val: 3, until: '2025-03-10T05:00:00Z' },
    { val: 9, until: '2025-03-10' },
  ];
  const days = ['2025-03-09', '2025-03-10', '2025-03-19', '2025-03-20', ''];
  // The empty day skips the history and takes the current quota, 5.
  expect(days.map((day) => quotaAtDate(5, history, day))).toEqual([3, 4, 4, 5, 5]);
  expect(quotaAtDate('sin cuota', undefined, '2025-03-09')).toBe(0);
});

// Five weeks from 1 March: a month before 4 April is 4 March, not later than 8 March (start plus 7
// days), so no second day is added.
test.each([
  ['a month', '2025-03-01', '2025-03-31', ['2025-03-31']],
  ['one from the 26th on', '2025-02-26', '2025-03-25', ['2025-03-25']],
  ['half a month', '2025-03-16', '2025-03-31', ['2025-03-31']],
  ['five weeks', '2025-03-01', '2025-04-04', ['2025-04-04']],
  ['two months', '2025-02-01', '2025-03-31', ['2025-03-31', '2025-02-28']],
  ['a period that begins on no day', 'pronto', '2025-03-31', ['2025-03-31']],
])('%s stands against the quota of %s to %s', (_, start, end, days) => {
  expect(monthDaysOf(start, end)).toEqual(days);
});

test('only the whole word takes an order out of the sales', () => {
  const states = [' Anulada', 'rechazado', 'CANCELADO', 'ANULADO_PARCIAL', 'FACTURADO', undefined];
  expect(states.filter(isValidOrderStatus)).toEqual(['ANULADO_PARCIAL', 'FACTURADO', undefined]);
});
