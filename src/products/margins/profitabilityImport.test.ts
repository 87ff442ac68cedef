import { expect, test } from 'vitest';
import type { SheetRow } from '@/core/files/spreadsheet';
import type { PriceEntry } from '@/core/records/producto';
import { findProfitabilityColumns } from '@/products/margins/profitabilityColumns';
import { importRow } from '@/products/margins/profitabilityImport';

const priceLists = [{ id: 'lp-1', nombre: 'GENERAL' }];

test.each<[string, SheetRow, [sku: string, cost: string, price: string, margin: string]]>([
  [
    'as exported',
    { SKU: 1, Costo: 1, Precio_GENERAL: 1, 'Margen_%_GENERAL': 1 },
    ['SKU', 'Costo', 'Precio_GENERAL', 'Margen_%_GENERAL'],
  ],
  [
    'as people write them, the first that fits',
    { ref: 1, 'costo PRODUCTO': 1, Costó: 1, general: 1, '$ General': 1, 'MG % general': 1 },
    ['ref', 'costo PRODUCTO', 'general', 'MG % general'],
  ],
])('columns %s', (_, row, expected) => {
  const { sku, cost, lists } = findProfitabilityColumns([row], priceLists);
  expect([sku, cost, lists[0]?.price, lists[0]?.margin]).toEqual(expected);
});

const STORED: PriceEntry = { precio_base: 1000, margen: 40, costo: 600 };

interface Case {
  cells: SheetRow;
  mayImport?: 'prices' | 'costs';
  stored?: PriceEntry;
  /** Undefined when nothing changes. */
  entry: PriceEntry | undefined;
  newCost?: number;
}

test.each<[string, Case]>([
  ['what is already stored', { cells: { price: 1000, margin: 40, cost: 600 }, entry: undefined }],
  [
    'a price and a margin that is too high',
    { cells: { price: 1500.4, margin: 120 }, entry: { precio_base: 1500, margen: 99, costo: 650 } },
  ],
  [
    'a price without a margin, at the new cost',
    {
      cells: { price: '$ 2.000', cost: 500 },
      entry: { precio_base: 2000, margen: 75, costo: 500 },
      newCost: 500,
    },
  ],
  [
    'a cost that may not be imported',
    {
      cells: { price: 1000, margin: 40, cost: 500 },
      mayImport: 'prices',
      entry: { precio_base: 1000, margen: 40, costo: 650 },
    },
  ],
  [
    'prices that may not be imported',
    {
      cells: { price: 5, margin: 5, cost: 500 },
      mayImport: 'costs',
      entry: { precio_base: 1000, margen: 50, costo: 500 },
      newCost: 500,
    },
  ],
  [
    'a price that is a bare number and was exported as 0',
    {
      cells: { price: 0, margin: 0, cost: 650 },
      stored: 1300,
      entry: { precio_base: 1300, margen: 0, costo: 650 },
      newCost: 650,
    },
  ],
])('importing %s', (_, { cells, mayImport, stored = STORED, entry, newCost }) => {
  const product = { id: 'A', sku: 'A', nombre: 'Café', costo: 600, precios: { 'lp-1': stored } };
  const [list] = priceLists;
  const imported = importRow(product, cells, {
    columns: {
      sku: 'sku',
      cost: 'cost',
      lists: list ? [{ list, price: 'price', margin: 'margin' }] : [],
    },
    costOf: () => 650,
    mayImportPrices: mayImport !== 'costs',
    mayImportCosts: mayImport !== 'prices',
  });
  expect(imported.newCost).toBe(newCost);
  expect(imported.priceEntries).toBe(entry ? 1 : 0);
  if (entry) expect(imported.product.precios).toEqual({ 'lp-1': entry });
  else expect(imported.product).toBe(product);
});
