/*
 * Pins down how purchase invoices are read whatever their age: which list of lines wins, how much
 * counts as paid and when goods count as received.
 */
import { expect, test } from 'vitest';
import {
  type FacturaCompra,
  isGoodsReceived,
  readPaidAmount,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';

test('lines of an invoice of any age', () => {
  const older = [{ sku: 'A' }];
  const present = [{ sku: 'B' }];
  expect(readPurchaseLines({ lineas: present, items: older })).toBe(present);
  // An empty present list still wins over the older one, while null in its place lets `items`
  // through.
  expect(readPurchaseLines({ lineas: [], items: older })).toEqual([]);
  expect(readPurchaseLines({ lineas: null, items: older })).toBe(older);
  expect(readPurchaseLines({ items: { sku: 'A' } })).toEqual([]);
  expect(readPurchaseLines(null)).toEqual([]);
});

// With PAGADO, a missing or unreadable amount means the whole total, but a stored null means 0. An
// amount in text is rounded to whole pesos, so '1000.5' gives 1001.
test.each([
  [{ estado: 'PAGADO', total: 300_000 }, 300_000],
  [{ estado: 'PAGADO', total: 300_000, montoPagado: null }, 0],
  [{ estado: 'PAGADO', total: 300_000, montoPagado: 'todo' }, 300_000],
  [{ estado: 'PARCIAL', total: 300_000 }, 0],
  [{ estado: 'PARCIAL', total: 300_000, montoPagado: '1000.5' }, 1001],
  [undefined, 0],
])('%j has paid %d', (invoice, paid) => {
  expect(readPaidAmount(invoice as Partial<FacturaCompra> | undefined)).toBe(paid);
});

test('goods count as received until the invoice says otherwise', () => {
  for (const mercanciaRecibida of [false, 'false', 0, '0']) {
    expect(isGoodsReceived({ mercanciaRecibida })).toBe(false);
  }
  for (const mercanciaRecibida of [true, 'true', 1, '1', undefined]) {
    expect(isGoodsReceived({ mercanciaRecibida })).toBe(true);
  }
});
