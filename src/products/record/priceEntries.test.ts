/*
 * Checks that a new base price reaches each key of a list, in a copy that leaves the given map as
 * it was.
 */
import { expect, test } from 'vitest';
import type { PriceMap } from '@/core/records/producto';
import { setListBasePrice } from './priceEntries';

const MAYORISTA = { id: 'LP-2', nombre: 'AL MAYOR' };

test('a new price lands under every key of the list and keeps the rest of the entries', () => {
  const precios: PriceMap = {
    'al mayor': { precio_base: 10, margen: 20, costo: 8 },
    al_mayor: 12,
    general: 15,
  };
  // The plain 12 becomes an object, and the id gets entries as given and in lower case.
  expect(setListBasePrice(precios, MAYORISTA, 11)).toEqual({
    'al mayor': { precio_base: 11, margen: 20, costo: 8 },
    al_mayor: { precio_base: 11 },
    general: 15,
    'LP-2': { precio_base: 11 },
    'lp-2': { precio_base: 11 },
  });
  expect(precios.al_mayor).toBe(12);
});
