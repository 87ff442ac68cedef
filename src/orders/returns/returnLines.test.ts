/*
 * Checks the rules for exchanges and returns as pure functions, without rendering the panel.
 * Tables of cases cover reading the limits, staging a product and checking the whole list, and
 * most of them sit right at a limit of 3 units or 20 percent. The staging and checking cases run a
 * second time without limits, to show which refusals depend on them.
 */
import { expect, test } from 'vitest';
import {
  checkStagedLines,
  type Refusal,
  readReturnLimits,
  type StagedLine,
  stageProduct,
  toOrderLines,
} from '@/orders/returns/returnLines';
import { aProduct } from '@/testing/sampleRecords';

const product = (sku: string) => aProduct({ sku });
/**
 * At the default price of 7000, three units are worth 21,000, just over a fifth of an order of
 * 100,000, and two are worth 14,000, well under it.
 */
const staged = (sku: string, unidades: number, precio_base = 7000): StagedLine => ({
  ...{ sku, nombre: `Producto ${sku}`, unidades, precio_base },
  ...{ empaque: 'UNIDAD', presentacion: '', reintegrarInventario: true },
});
const limits = readReturnLimits(false, 20, 3);
const unlimited = readReturnLimits(true, 20, 3);

// Zero and NaN fall back to 20 and 3, while 0.5 counts as given: it is raised to 1 percent, and
// its units are cut to 0 and then raised to 1.
test.each([
  [0, 0, 20, 3],
  [Number.NaN, Number.NaN, 20, 3],
  [0.5, 0.5, 1, 1],
  [150, 1500, 100, 999],
  [12.5, 2.7, 12.5, 2],
])('Limits of %d %% and %d units count as %d %% and %d', (percent, units, ...expected) => {
  const read = readReturnLimits(false, percent, units);
  expect([read.percent, read.units]).toEqual(expected);
});

test.each<
  [what: string, present: StagedLine[], sku: string, units: number, outcome: string | number]
>([
  ['a first product', [], 'A', 3, 3],
  ['too many units at once', [], 'A', 4, 'Límite excedido'],
  ['too many units by and by', [staged('A', 2)], 'A', 2, 'Límite excedido'],
  ['more of a staged product beside another', [staged('A', 1), staged('B', 1)], 'A', 2, 3],
  ['a third product', [staged('A', 1), staged('B', 1)], 'C', 1, 'Límite de productos'],
])('Staging %s', (_, present, sku, units, outcome) => {
  const added = { product: product(sku), units, price: 7000, kind: 'Cambio' } as const;
  const result = stageProduct(present, added, limits);
  // Either the product's units after staging or the refusal's title, so that one table column can
  // hold both outcomes.
  const reached = Array.isArray(result)
    ? result.find((line) => line.sku === sku)?.unidades
    : result.title;
  expect(reached).toBe(outcome);
  expect(Array.isArray(stageProduct(present, added, unlimited))).toBe(true);
});

test.each<[what: string, lines: StagedLine[], total: number, outcome: Partial<Refusal> | null]>([
  ['nothing', [], 100_000, { title: 'Lista vacía' }],
  [
    'four units of two products',
    [staged('A', 2), staged('B', 2)],
    1e9,
    { title: 'Límite total excedido' },
  ],
  [
    'more than a fifth of the order',
    [staged('A', 3)],
    100_000,
    {
      kind: 'error',
      title: 'Límite de valor excedido',
      details: ['Valor operación: $\u00a021.000', 'Límite (20%): $\u00a020.000'],
    },
  ],
  ['less than a fifth', [staged('A', 2)], 100_000, null],
  ['anything with an order worth nothing', [staged('A', 3)], 0, null],
])('Processing %s', (_, lines, total, outcome) => {
  const result = checkStagedLines(lines, total, limits);
  if (outcome) expect(result).toMatchObject(outcome);
  else expect(result).toBeNull();
  // An empty list is refused even without limits, so there the result stays the same; the other
  // refusals vanish.
  expect(checkStagedLines(lines, total, unlimited)).toEqual(lines.length ? null : result);
});

test('Exchanges cost nothing, returns take their value off the order', () => {
  // The line priced 0 is there for the sign: `toEqual` tells 0 from -0, so a plain negation of the
  // price would fail below.
  const lines = [staged('A', 2), { ...staged('B', 1, 0), reintegrarInventario: false }];
  const common = { empaque: 'UNIDAD', presentacion: '' };
  expect(toOrderLines(lines, 'Cambio')[0]).toEqual({
    ...common,
    ...{ sku: 'A', nombre: 'Producto A', unidades: 2, precio: 0, subtotal: 0, tag: 'Cambio' },
  });
  expect(toOrderLines(lines, 'Devolucion')).toEqual([
    {
      ...common,
      ...{ sku: 'A', nombre: 'Producto A', unidades: 2, precio: -7000, subtotal: -14_000 },
      ...{ tag: 'Devolución', reintegrarInventario: true },
    },
    expect.objectContaining({ precio: 0, subtotal: 0, reintegrarInventario: false }),
  ]);
});
