import { expect, test } from 'vitest';
import { getPriceForList } from '@/core/rules/priceLists';

const precios = {
  General: 1500,
  'Mayorista-Norte': { precio_base: 2000 },
  Rebaja: -10,
  Vacía: {},
};

test.each([
  [' mayorista norte ', 2000],
  ['GENERAL', 1500],
  ['Otra', 1500],
  ['Rebaja', 0],
  ['vacía', 0],
  ['', 0],
  [undefined, 0],
])('list "%s": %s', (name, expected) => {
  expect(getPriceForList({ precios }, name)).toBe(expected);
});

test('a price under the name of its list is found when there is none under its id', () => {
  expect(getPriceForList({ precios }, 'prc-2', 'MAYORISTA NORTE')).toBe(2000);
  expect(
    getPriceForList({ precios: { ...precios, 'prc-2': 2100 } }, 'prc-2', 'MAYORISTA NORTE'),
  ).toBe(2100);
});

test('a product without prices costs nothing', () => {
  expect(getPriceForList({}, 'General')).toBe(0);
  expect(getPriceForList({ precios: {} }, 'General')).toBe(0);
});
