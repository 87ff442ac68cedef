/*
 * Small lists with sums that can be checked by hand show how rows are grouped, ranked and worded,
 * how the gaps between orders are averaged and how units become packages. The rows mix number
 * texts, blank keys and absent values on purpose, since the functions must read all of these
 * without failing.
 */
import { expect, test } from 'vitest';
import {
  aggregateByKey,
  averageDaysBetweenOrders,
  countPackages,
} from '@/kpi/engine/metrics/indicatorAggregates';

/**
 * The sums are S 50, E 30 (the text '20' plus 10), N 15, N/A 5 and O 0, in all 100. 50 + 30
 * reaches the 80 that PARETO_COUNT needs, hence 2.
 */
const rows = [
  { ruta: 'N', total: 15 },
  { ruta: 'S', total: 50, nombre: 'Sur' },
  { ruta: 'E', total: '20' },
  { ruta: '', total: 5 },
  { ruta: 'E', total: 10 },
  { ruta: 'O' },
];

test.each([
  ['BEST_KEY', 'Sur - $\u00a050'],
  ['WORST_KEY', 'O - $\u00a00'],
  ['PARETO_COUNT', 2],
  [
    'RANKING_LIST',
    '1. Sur ($\u00a050)\n2. E ($\u00a030)\n3. N ($\u00a015)\n4. N/A ($\u00a05)\n5. O ($\u00a00)',
  ],
  ['OTRO', 0],
])('%s', (mode, expected) => {
  expect(aggregateByKey(rows, 'ruta', 'total', mode, 'nombre')).toBe(expected);
});

test('no rows', () => {
  expect(aggregateByKey([], 'ruta', 'total', 'BEST_KEY')).toBe('Sin datos');
  expect(aggregateByKey([], 'ruta', 'total', 'MAX_VAL')).toBe(0);
});

test('days between orders, in any order and without unreadable dates', () => {
  // 1, 5 and 11 June remain: 10 days over 2 gaps give 5. The slice keeps one readable date, so
  // there is no gap to average.
  const orders = [
    { fecha: '2026-06-11' },
    { fecha: '2026-06-01' },
    { fecha: '2026-13-45' },
    { createdAt: { seconds: Date.parse('2026-06-05T20:00:00') / 1000 } },
  ];
  expect(averageDaysBetweenOrders(orders)).toBe(5);
  expect(averageDaysBetweenOrders(orders.slice(1, 3))).toBe(0);
});

// 13 / 12 rounds up to 2; 6/12 + 6/12 + 3 is 4, as rounding comes after adding. A SKU outside the
// catalogue counts as packages of one.
test.each([
  [[{ sku: 'caja', qty: 13 }], 2],
  [
    [
      { sku: 'caja', unidades: 6 },
      { sku: 'caja', qty: 6 },
      { sku: 'suelto', qty: 3 },
    ],
    4,
  ],
  [[1, 2, 3, 6].map((qty) => ({ sku: 'caja', qty })), 1],
  [[{ sku: 'nuevo', qty: 2 }], 2],
])('packages of %j: %s', (lines, expected) => {
  const products = [
    { sku: 'caja', presentacion: 'Caja x 12 (500 g)' },
    { sku: 'suelto', presentacion: 'Unidad' },
  ];
  expect(countPackages(lines, products)).toBe(expected);
});
