/*
 * Pins how amounts, stored moments and cause codes are read, unreadable input included.
 */
import { expect, test } from 'vitest';
import {
  getIncidentCauseLabel,
  parseAmount,
  toLocalDateKey,
} from '@/dispatch/delivery-rules/deliveryValues';

// Without a comma, a dot is the decimal mark.
test.each([
  ['$ 12.500,50', 12_500.5],
  ['1,5', 1.5],
  ['12.500', 12.5],
  ['1.234.567', 0],
  ['', 0],
  [null, 0],
  [-3, -3],
])('the amount %s is %d', (value, amount) => {
  expect(parseAmount(value)).toBe(amount);
});

// Both moments are 02:00 UTC on 1 March, so the expected day needs a zone more than two hours
// behind UTC.
test.each([
  [' 2025-03-01 ', '2025-03-01'],
  ['2025-03-01T02:00:00Z', '2025-02-28'],
  [{ seconds: 1_740_794_400 }, '2025-02-28'],
  ['ayer', ''],
  [undefined, ''],
])('%o was on %s', (value, day) => {
  expect(toLocalDateKey(value)).toBe(day);
});

test('a cause that nobody knows names itself', () => {
  const codes = ['AVERIA_RUTA', 'ROTURA', '', undefined];
  expect(codes.map(getIncidentCauseLabel)).toEqual(['Avería', 'ROTURA', '-', '-']);
});
