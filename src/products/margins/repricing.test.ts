import { expect, test } from 'vitest';
import type { PriceMap, Producto } from '@/core/records/producto';
import { marginOnPrice, priceForMargin } from '@/products/margins/listPriceRules';
import { rankProducts } from '@/products/margins/productRankings';
import { repriceProduct } from '@/products/margins/repricing';
import { aProduct } from '@/testing/sampleRecords';

test.each([
  [1000, 801, 20],
  [1000, 805, 20],
  [1000, 806, 19],
  [500, 700, -40],
  [0, 700, 0],
])('a price of %s at a cost of %s earns %s %%', (price, cost, margin) => {
  expect(marginOnPrice(price, cost)).toBe(margin);
});

test.each([
  [700, 30, 1000],
  [700, 0, 700],
  [700, 100, 0],
  [0, 30, 0],
])('a cost of %s with a margin of %s %% asks for %s', (cost, margin, price) => {
  expect(priceForMargin(cost, margin)).toBe(price);
});

const priceLists = [
  { id: 'LP-1', nombre: 'GENERAL', margen_default: 50 },
  { id: 'LP-2', nombre: 'Sur', activa: false },
];
const product = (precios: PriceMap, more: Partial<Producto> = {}) =>
  aProduct({ nombre: 'Café', precios, ...more });
const entry = (precio_base: number, margen: number) => ({ precio_base, margen, costo: 700 });

test.each<[string, boolean, PriceMap, PriceMap]>([
  [
    'a published price stays under all its names',
    true,
    { general: { precio_base: 1400 }, otra: 5 },
    { general: entry(1400, 50), 'LP-1': entry(1400, 50), 'LP-2': entry(1000, 30), otra: 5 },
  ],
  [
    // That is how the bulk import stores prices.
    'a published price that is a bare number stays, too',
    true,
    { 'LP-1': 875 },
    { 'LP-1': entry(875, 20), 'LP-2': entry(1000, 30) },
  ],
  [
    'prices follow the margins',
    false,
    { 'LP-1': { precio_base: 9 } },
    { 'LP-1': entry(778, 10), 'LP-2': entry(1000, 30) },
  ],
])('repricing: %s', (_, keepsPrices, before, after) => {
  const margins = { 'lp-1': 10 };
  const repricing = { priceLists, margins, keepsPrices, costOf: () => 700 };
  expect(repriceProduct(product(before), repricing).precios).toEqual(after);
});

test('a product without a cost is left alone', () => {
  const free = product({});
  const repricing = { priceLists, margins: {}, keepsPrices: false, costOf: () => 0 };
  expect(repriceProduct(free, repricing)).toBe(free);
});

test('rankings go by what was really paid, else by the price in the first active list', () => {
  const products = [
    product({ sur: { precio_base: 9999 }, general: { precio_base: 200 } }, { stock_disponible: 5 }),
    product({}, { id: 'B', sku: 'b ', stock_disponible: 1 }),
    product({}, { id: 'C', sku: 'C', stock_disponible: 5 }),
  ];
  const sales = new Map([['B', { units: 3, revenue: 900, averageUnitPrice: 300 }]]);
  const rankings = rankProducts({
    products,
    priceLists: [...priceLists].reverse(),
    sales,
    costOf: ({ id }) => (id === 'C' ? 0 : 100),
  });
  const shown = Object.values(rankings).map((ranked) =>
    ranked.map(({ product: { id }, value }: (typeof ranked)[number]) => `${id} ${value}`),
  );
  expect(shown).toEqual([
    ['A 500', 'B 200', 'C 0'],
    ['B 66.7', 'A 50', 'C 0'],
    ['A 5', 'C 5', 'B 1'],
  ]);
});
