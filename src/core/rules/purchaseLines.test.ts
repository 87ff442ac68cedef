import { expect, test } from 'vitest';
import { haveSameGoods, normalizePurchaseLines } from '@/core/rules/purchaseLines';
import { buildMovementKey, fnv1aHex } from '@/purchasing/services/movementKey';
import { pricesWithCost } from '@/purchasing/services/priceListCosts';

test.each<[string, object, [qty: number, unitCost: number] | undefined]>([
  ['older names, VAT 19 when absent', { qty: '3', precio: 1000, descuento: 10 }, [3, 1071]],
  ['a VAT of 0 stays', { cantidad: 1, precioUnitario: 100, ivaPorcentaje: 0 }, [1, 100]],
  ['an unreadable VAT', { cantidad: 1, precioUnitario: 100, ivaPorcentaje: 'x' }, [1, 119]],
  ['a discount above 100', { cantidad: 1, precioUnitario: 100, descuento: 150 }, [1, 0]],
  ['an empty quantity does not fall through', { cantidad: '', qty: 2 }, undefined],
])('a line with %s', (_, line, expected) => {
  const [read] = normalizePurchaseLines([null, { sku: ' a ', ...line }]);
  expect(read && [read.qty, Math.round(read.unitCost)]).toEqual(expected);
});

test('order and texts of the lines are no change, a cent is', () => {
  const a = { sku: 'A', cantidad: 1, precioUnitario: 100, ivaPorcentaje: 0 };
  const b = { ...a, sku: 'B' };
  expect(haveSameGoods([a, b], [{ ...b, descripcion: 'x' }, a])).toBe(true);
  expect(haveSameGoods([a], [{ ...a, precioUnitario: 100.01 }])).toBe(false);
});

test('movement keys and their ids keep the stored form', () => {
  const key = buildMovementKey(
    buildMovementKey('ANULACION_COMPRA', 'FC-1', 'fv 12/a'),
    ['sku1', 'SALIDA'],
    5,
  );
  expect(key).toBe('ANULACION_COMPRA_FC-1_FV_12_A|SKU1|SALIDA|5');
  expect(fnv1aHex(key)).toBe('a2bd4a18');
  expect(buildMovementKey('Fáctura nº 12', 0, '0')).toBe('FACTURA_N_12|0');
});

test('a new cost keeps sale prices of every form', () => {
  expect(pricesWithCost({ A: 200, B: { precio: 100 }, C: null }, 150)).toEqual({
    A: { precio_base: 200, costo: 150, margen: 25 },
    B: { precio: 100, costo: 150, margen: -50 },
    C: { costo: 150, margen: 0 },
  });
});
