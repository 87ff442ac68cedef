import { describe, expect, test } from 'vitest';
import type { PriceMap } from '@/core/records/producto';
import {
  findPriceEntryKeys,
  getPriceForList,
  getPriceInList,
  type PriceListKeys,
} from '@/core/rules/priceLists';

const MAYORISTA = { id: 'LP-2', nombre: 'AL MAYOR' };

describe('the keys of a price list', () => {
  test.each<[string, PriceMap | undefined, PriceListKeys, string[]]>([
    ['no prices', undefined, MAYORISTA, []],
    [
      'the id comes before the name, whatever the order',
      { 'AL MAYOR': 1, 'LP-2': 2 },
      MAYORISTA,
      ['LP-2', 'AL MAYOR'],
    ],
    [
      'an empty entry under the id gives way to the name',
      { 'LP-2': 0, 'al mayor': 9 },
      MAYORISTA,
      ['al mayor', 'LP-2'],
    ],
    ['a column of a spreadsheet', { general: 5, al_mayor: 7 }, MAYORISTA, ['al_mayor']],
    ['accents', { Basica: 5, otra: 7 }, { nombre: 'BÁSICA' }, ['Basica']],
    ['another list', { 'LP-21': 5 }, MAYORISTA, []],
    ['a list without a name', { '-': 5 }, { id: '', nombre: ' ' }, []],
    ['a name of signs alone', { '-': 5, '+': 6 }, { nombre: '+' }, ['+']],
    ['built-in properties are no prices', {}, { nombre: 'constructor' }, []],
  ])('%s', (_, precios, list, keys) => {
    expect(findPriceEntryKeys(precios, list)).toEqual(keys);
  });
});

test.each<[string, PriceMap, inList: number, sold: number]>([
  ['in the list', { general: 5, 'LP-2': { precio_base: 7 } }, 7, 7],
  ['of an older record', { 'LP-2': { precio: 7 } }, 7, 7],
  ['in another list only', { antes: 0, general: 5 }, 0, 5],
  ['left empty in the list', { 'AL MAYOR': 0, general: 5 }, 0, 5],
  ['below zero', { 'LP-2': -7 }, -7, 0],
  ['nowhere', {}, 0, 0],
])('a price %s', (_, precios, inList, sold) => {
  expect(getPriceInList({ precios }, MAYORISTA)).toBe(inList);
  expect(getPriceForList({ precios }, MAYORISTA.id, MAYORISTA.nombre)).toBe(sold);
});

test('a company without price lists sells at the first price', () => {
  expect(getPriceForList({ precios: { general: 5 } }, '', '')).toBe(5);
});
