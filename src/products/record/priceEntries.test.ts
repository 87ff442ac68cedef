import { describe, expect, test } from 'vitest';
import type { PriceMap } from '@/core/records/producto';
import { findListPriceEntry, findPriceEntryKeys, setListBasePrice } from './priceEntries';

const MAYORISTA = { id: 'LP-2', nombre: 'AL MAYOR' };

describe('the keys of a price list in a product', () => {
  test.each<[string, PriceMap | undefined, string[]]>([
    ['no prices', undefined, []],
    [
      'the id comes before the name, whatever the order',
      { 'AL MAYOR': 1, 'LP-2': 2 },
      ['LP-2', 'AL MAYOR'],
    ],
    [
      'an empty entry under the id gives way to the name',
      { 'LP-2': 0, 'al mayor': 9 },
      ['al mayor', 'LP-2'],
    ],
    ['a column of a spreadsheet', { general: 5, al_mayor: 7 }, ['al_mayor']],
    ['another list', { 'LP-21': 5 }, []],
  ])('%s', (_, precios, keys) => {
    expect(findPriceEntryKeys(precios, MAYORISTA)).toEqual(keys);
  });

  test('an accented letter is dropped, and names of built-in properties are no prices', () => {
    expect(findPriceEntryKeys({ pblico: 1, publico: 2 }, { id: 'x', nombre: 'PÚBLICO' })).toEqual([
      'pblico',
    ]);
    expect(findListPriceEntry({ precios: {} }, { id: 'x', nombre: 'CONSTRUCTOR' })).toBeUndefined();
  });
});

test('a new price lands under every key of the list and keeps the rest of the entries', () => {
  const precios: PriceMap = {
    'al mayor': { precio_base: 10, margen: 20, costo: 8 },
    al_mayor: 12,
    general: 15,
  };
  expect(setListBasePrice(precios, MAYORISTA, 11)).toEqual({
    'al mayor': { precio_base: 11, margen: 20, costo: 8 },
    al_mayor: { precio_base: 11 },
    general: 15,
    'LP-2': { precio_base: 11 },
    'lp-2': { precio_base: 11 },
  });
  expect(precios.al_mayor).toBe(12);
});
