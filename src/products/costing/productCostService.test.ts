import { Timestamp } from 'firebase/firestore';
import { expect, test } from 'vitest';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra, PurchaseLine } from '@/core/records/purchaseRecords';
import {
  buildLatestPurchaseCostIndex,
  buildManualCostIndex,
  resolveProductCost,
} from '@/products/costing/productCostService';
import { aProduct } from '@/testing/sampleRecords';

const product = (more: Partial<Producto>) =>
  aProduct({ id: 'a-1', sku: 'a-1 ', nombre: 'Café', ...more });

const invoice = (millis: number, line: Partial<PurchaseLine>, more: Partial<FacturaCompra> = {}) =>
  ({
    estado: 'PENDIENTE',
    updatedAt: Timestamp.fromMillis(millis),
    lineas: [{ sku: 'A-1', ...line }],
    ...more,
  }) as FacturaCompra;

test.each<[string, Partial<Producto>, object | undefined]>([
  ['its own cost', { costoManualActual: 7, costoManualActualizadoMs: 5 }, { value: 7, millis: 5 }],
  [
    'the time as a timestamp',
    {
      costoManualActual: 7,
      costoManualActualizadoMs: 0,
      costoManualActualizadoAt: Timestamp.fromMillis(9),
    },
    { value: 7, millis: 9 },
  ],
  ['a time without a cost', { costoManualActualizadoMs: 5 }, undefined],
])('the manual cost of a product with %s', (_, fields, cost) => {
  const { costs, hasLegacyProducts } = buildManualCostIndex([product(fields)]);
  expect(costs.get('A-1')).toEqual(cost);
  expect(hasLegacyProducts).toBe(!cost);
});

const free = { sku: 'A-1', precioUnitario: 9, descuentoPorcentaje: 100 };

test.each<[string, FacturaCompra[], object | undefined]>([
  [
    'VAT of 19 % when there is none',
    [invoice(1, { precioUnitario: 1000, descuentoPorcentaje: 10 })],
    { value: 1071, millis: 1 },
  ],
  [
    'an old invoice that was paid later',
    [
      { ...invoice(9, { precio: 5 }), guardadoAt: Timestamp.fromMillis(1) },
      invoice(2, { precio: 100 }),
    ],
    { value: 119, millis: 2 },
  ],
  [
    'whole cents',
    [invoice(1, { precioUnitario: 333.33, ivaPorcentaje: 19 })],
    { value: 396.66, millis: 1 },
  ],
  [
    'an invoice without a price leaves it to an older one',
    [invoice(2, { precio: 0 }), invoice(1, { precio: 1000, ivaPorcentaje: 0 })],
    { value: 1000, millis: 1 },
  ],
  [
    'goods for nothing, before those of a price',
    [invoice(2, {}, { lineas: [free, { sku: 'A-1', precio: 100 }] }), invoice(1, { precio: 5 })],
    { value: 119, millis: 2 },
  ],
  [
    'goods that are still to come',
    [invoice(2, { precio: 9 }, { mercanciaRecibida: false }), invoice(1, { precio: 100 })],
    { value: 119, millis: 1 },
  ],
  ['a voided invoice', [invoice(1, { precio: 5 }, { estado: 'anulado' as 'ANULADO' })], undefined],
  [
    'the day counts when the moment is a text',
    [
      invoice(
        0,
        { precio: 5, ivaPorcentaje: 0 },
        { updatedAt: '2026-05-05', fechaCreacion: '2026-03-01' },
      ),
    ],
    { value: 5, millis: new Date(2026, 2, 1).getTime() },
  ],
])('the purchase cost: %s', (_, invoices, cost) => {
  expect(buildLatestPurchaseCostIndex(invoices).get('A-1')).toEqual(cost);
});

test.each([
  ['the later manual one', 2, 1, 20],
  ['the purchase at the same time', 1, 1, 10],
  ['the manual one alone', 1, 0, 20],
  ['the purchase alone', 0, 1, 10],
  ['the stored one when there is no other', 0, 0, 30],
])('the cost in effect is %s', (_, manualMillis, purchaseMillis, expected) => {
  const index = (value: number, millis: number) =>
    new Map(millis ? [['A-1', { value, millis }]] : []);
  expect(
    resolveProductCost(product({ costo: 30 }), index(10, purchaseMillis), index(20, manualMillis)),
  ).toBe(expected);
});
