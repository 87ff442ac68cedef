import { expect, test } from 'vitest';
import {
  changeTypedNumber,
  type NumberKind,
  readTypedNumber,
  writeFieldNumber,
} from '@/core/formatting/typedNumbers';

/** As pesos, with decimals, and as percentage; null is refused. */
test.each<[string, string | null, string | null, string | null]>([
  ['1600', '1600', '1600', '1600'],
  // A point before exactly three digits groups thousands, save in a percentage.
  ['1.600', '1600', '1600', '1.6'],
  ['12.500', '12500', '12500', '12.5'],
  ['0.125', '0', '0.125', '0.125'],
  ['2.5', '3', '2.5', '2.5'],
  ['2,5', '3', '2.5', '2.5'],
  // A comma is the decimal mark, and fields show it so; only where there are no decimals can it group.
  ['34761,904', '34762', '34761.904', '34761.904'],
  ['1,750', '1750', '1.75', '1.75'],
  ['34761.904', '34762', '34761.904', '34761.904'],
  ['1.750.000,00', '1750000', '1750000', '1750000'],
  ['1,750,000.00', '1750000', '1750000', '1750000'],
  ['1.750.000', '1750000', '1750000', '1750000'],
  ['1,750,000', '1750000', '1750000', '1750000'],
  ['1.500.00', '1500', '1500', '1500'],
  ['80000.00', '80000', '80000', '80000'],
  ['1.250.000,5', '1250001', '1250000.5', '1250000.5'],
  ['$\u00a01.234.568', '1234568', '1234568', '1234568'],
  [' COP 1 750 000 ', '1750000', '1750000', '1750000'],
  ["1'750.000", '1750000', '1750000', '1750000'],
  ['19 %', '19', '19', '19'],
  ['- $\u00a01.234', '-1234', '-1234', '-1.234'],
  ['007', '7', '7', '7'],
  ['1500,', '1500', '1500', '1500'],
  [',5', '1', '0.5', '0.5'],
  ['', '', '', ''],
  ['-', '', '', ''],
  ['doce', null, null, null],
  ['12 cajas', null, null, null],
  ['12/05/2026', null, null, null],
  ['12.05.2026', null, null, null],
  ['1e5', null, null, null],
  ['1200\t3400', null, null, null],
  ['3-4', null, null, null],
  ['1.2,3.4', null, null, null],
  ['1234567890123', null, null, null],
])('%j is typed for %s, with decimals %s, as percentage %s', (text, ...expected) => {
  const kinds: NumberKind[] = ['pesos', 'decimals', 'percent'];
  expect(kinds.map((kind) => readTypedNumber(text, kind))).toEqual(expected);
});

test('units that were only begun are left out, cents are rounded', () => {
  const typed = ['12.500', '12,9', '-2,9'];
  expect(typed.map((text) => readTypedNumber(text, 'units'))).toEqual(['12500', '12', '-2']);
  expect(typed.map((text) => readTypedNumber(text, 'pesos'))).toEqual(['12500', '13', '-3']);
});

test.each<[NumberKind, number, string]>([
  ['pesos', 1_750_000, '1.750.000'],
  ['pesos', 1999.6, '2.000'],
  ['pesos', -1234, '-1.234'],
  ['units', 12_500, '12.500'],
  ['decimals', 34_761.904, '34761,904'],
  ['decimals', 1.125, '1,125'],
  ['percent', 0.07 * 100, '7'],
  ['percent', 12.345, '12,345'],
])('a field for %s shows %d as %s and reads it back', (kind, number, shown) => {
  expect(writeFieldNumber(number, kind)).toBe(shown);
  const readBack = Number(readTypedNumber(shown, kind));
  expect(readBack).toBeCloseTo(kind === 'pesos' ? Math.round(number) : number, 9);
});

/** Key by key: "<" takes the last character away. */
const press = (keys: string, kind: NumberKind, start = '') => {
  let field = { text: start, number: readTypedNumber(start, kind) };
  for (const key of keys) {
    const text = key === '<' ? field.text.slice(0, -1) : field.text + key;
    field = changeTypedNumber(field.text, text, kind) ?? field;
  }
  return [field.text, field.number];
};

test.each<[NumberKind, string, string, string]>([
  ['pesos', '1500000', '1.500.000', '1500000'],
  ['pesos', '1.500.000,00', '1.500.000,00', '1500000'],
  ['pesos', '1500000,00', '1.500.000,00', '1500000'],
  ['pesos', '1500.00', '1.500.00', '1500'],
  ['pesos', '1.500.000', '1.500.000', '1500000'],
  ['pesos', '1500000<', '150.000', '150000'],
  ['pesos', '1500,00<<<0', '15.000', '15000'],
  ['pesos', '05x0', '50', '50'],
  ['decimals', '12.500', '12.500', '12500'],
  ['decimals', '0,05', '0,05', '0.05'],
  ['decimals', '2,5,', '2,5', '2.5'],
  ['percent', '2.5', '2.5', '2.5'],
])('a field for %s: the keys %s leave %s', (kind, keys, text, number) => {
  expect(press(keys, kind)).toEqual([text, number]);
});

test('what is changed inside a number is still that number', () => {
  expect(changeTypedNumber('1.500.000', '1.5700.000', 'pesos')?.text).toBe('15.700.000');
  expect(changeTypedNumber('1.500.000', '1.500.5', 'pesos')?.text).toBe('15.005');
  expect(changeTypedNumber('1.500.000', '80000.00', 'pesos')?.number).toBe('80000');
  expect(changeTypedNumber('1.500.00', '1.50.00', 'pesos')?.number).toBe('15000');
});
