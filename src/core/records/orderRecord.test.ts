import { expect, test } from 'vitest';
import { getLineUnits } from '@/core/records/orderReadings';
import { getOrderVersion } from './orderRecord';
import { getInventoryTransition, normalizeOrderState } from './orderStates';

test.each([
  ['Facturado', 'ANULADO', 'ADD'],
  ['FACTURADO', 'En espera', 'ADD'],
  ['EN TRÁNSITO', 'REVISIÓN', 'ADD'],
  ['EN ESPERA', 'facturado', 'SUBTRACT'],
  ['ANULADO', 'PENDIENTE', 'NONE'],
  ['en_ruta', ' EN  RUTA ', 'NONE'],
  // A state in neither set never moves stock.
  ['RECHAZADO', 'FACTURADO', 'NONE'],
  ['NO_ENTREGADO', 'ANULADO', 'NONE'],
  ['', 'FACTURADO', 'NONE'],
  [undefined, 'ANULADO', 'NONE'],
])('%s to %s: %s', (from, to, expected) => {
  expect(getInventoryTransition(from, to)).toBe(expected);
});

test('States compare without accents, underscores, case and runs of blanks', () => {
  expect(normalizeOrderState('  En_tránsito ')).toBe('EN TRANSITO');
});

test('A line keeps the quantity it has, an order the version of its last change', () => {
  expect(getLineUnits({ qty: 3, unidades: 0 })).toBe(3);
  expect(getLineUnits({ unidades: 4 })).toBe(4);
  expect(getLineUnits({})).toBe(0);
  const createdAt = { seconds: 10, nanoseconds: 0 };
  expect(getOrderVersion({ createdAt, updatedAt: { seconds: 12, nanoseconds: 345_678_000 } })).toBe(
    12_345,
  );
  expect(getOrderVersion({ createdAt })).toBe(10_000);
  expect(getOrderVersion({})).toBe(0);
});
