import { expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import type { PriceMap } from '@/core/records/producto';
import {
  buildSalesBySku,
  getMarginPercentVsCost,
  getPriceListStats,
} from '@/products/margins/priceArithmetic';

const priceLists = [
  { id: 'lp-1', nombre: 'GENERAL' },
  { id: 'lp-2', nombre: 'Región Sur' },
  { id: 'lp-3', nombre: 'VIEJA', activa: false },
  { id: '--', nombre: '¿?' },
];

test.each<[string, PriceMap | undefined, number, object]>([
  ['no price', undefined, 50, { averageUnitPrice: 0, marginPercentage: 0, listCount: 0 }],
  [
    'prices under the id and under another spelling of the name',
    { 'lp-1': { precio_base: 100 }, REGIONSUR: { precio_base: 200 }, vieja: { precio_base: 900 } },
    75,
    { averageUnitPrice: 150, marginPercentage: 50, listCount: 2, totalCost: 150 },
  ],
  [
    'a price in an inactive list only',
    { general: 0, 'lp-2': { precio_base: -5 }, vieja: { precio_base: 400 } },
    -1,
    { averageUnitPrice: 400, marginPercentage: 100, listCount: 1, totalCost: 0 },
  ],
])('over the active lists: %s', (_, precios, costo, stats) => {
  const product = { id: 'A', sku: 'A', nombre: 'Café', precios, costo };
  expect(getPriceListStats(product, priceLists)).toMatchObject(stats);
});

const line = (sku: string, units: number, subtotal?: number) => ({
  sku,
  qty: units,
  unidades: 9,
  precio: 10,
  subtotal,
});

test.each<[string, object, Record<string, [units: number, revenue: number]>]>([
  [
    'a discount on the whole order',
    { total: 180, items: [line('a ', 2, 150), line('A', 1, 30), line('b', 2)] },
    { A: [3, 162], B: [2, 18] },
  ],
  ['an order for nothing', { total: 0, items: [line('a', 2, 150)] }, { A: [2, 0] }],
  ['no total', { items: [line('a', 2)] }, { A: [2, 20] }],
  [
    'lines that sell nothing',
    { total: 100, items: [line('', 1, 50), line('b', 0, 50), line('a', 1, 50)] },
    { A: [1, 100] },
  ],
  ['a voided order', { estado: ' Anulado', total: 100, items: [line('a', 1, 100)] }, {}],
])('sales: %s', (_, order, expected) => {
  const sales = buildSalesBySku([order as Pedido]);
  const figures = [...sales].map(([sku, { units, revenue }]) => [sku, [units, revenue]]);
  expect(Object.fromEntries(figures)).toEqual(expected);
});

test.each([
  [100, 1, -20],
  [100, 0, null],
  [0, 3, null],
])('the margin of sales at %s on average, %s units', (averageUnitPrice, units, margin) => {
  const stats = { units, revenue: averageUnitPrice * units, averageUnitPrice };
  expect(getMarginPercentVsCost(stats, 120)).toBe(margin);
});
