import { afterEach, expect, test, vi } from 'vitest';
import { formatCOP } from '@/core/formatting/money';
import { formatCompactNumber, formatDecimal } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { formatRelativeTime } from '@/core/formatting/relativeTime';

afterEach(() => vi.useRealTimers());

test.each([
  [1_234_567.8, '$\u00a01.234.568'],
  [1234, '$\u00a01.234'],
  [-1234, '- $\u00a01.234'],
  [undefined, '$\u00a00'],
  [Number.NaN, '$\u00a00'],
])('%s pesos', (amount, expected) => {
  expect(formatCOP(amount)).toBe(expected);
});

test.each([
  [999_999, '1000k'],
  [1000, '1k'],
  [1500, '1.5k'],
  [2e6, '2M'],
  [1.04e9, '1B'],
  [3.25e12, '3.3T'],
  [999.5, '999.5'],
  [-5000, '-5000'],
])('%s in short', (value, expected) => {
  expect(formatCompactNumber(value)).toBe(expected);
});

test('decimals as written in Colombia', () => {
  expect(formatDecimal(1234.56)).toBe('1.234,6');
});

test.each([
  ['x', 7, 7],
  ['', 7, 0],
  ['12.5', 7, 12.5],
  [Number.POSITIVE_INFINITY, undefined, 0],
])('%j as a number, else %s: %s', (value, fallback, expected) => {
  expect(toFiniteNumber(value, fallback)).toBe(expected);
});

test.each([
  [-5, 'Ahora'],
  [59, 'Hace 59 min'],
  [23 * 60, 'Hace 23h'],
  [25 * 60, 'Ayer'],
  [47 * 60, 'Ayer'],
  [49 * 60, 'Hace 2 días'],
  [7 * 24 * 60, '03/06/2026'],
])('%s minutes ago', (minutes, expected) => {
  const now = new Date('2026-06-10T10:00:00');
  expect(formatRelativeTime(new Date(now.getTime() - minutes * 60_000), now)).toBe(expected);
});
