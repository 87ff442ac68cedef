import { expect, test } from 'vitest';
import { keptLinesOf } from '@/core/rules/deliveredGoods';

const line = (precio: number, qty: number, sku = 'A') => ({ sku, nombre: 'Panela', precio, qty });
const report = (precio: number, asked: number, taken: number) => ({
  ...{ sku: 'a', nombre: 'Panela', precio },
  ...{ cantidadSolicitada: asked, cantidadEntregada: taken },
});

test.each<[string, ReturnType<typeof line>[], ReturnType<typeof report>[], number[]]>([
  [
    'a sale and its gift',
    [line(1000, 12), line(0, 2)],
    [report(900, 12, 9), report(0, 2, 2)],
    [3, 0],
  ],
  [
    'a sale was added before the missing gift',
    [line(1000, 7), line(0, 2)],
    [report(0, 2, 0)],
    [0, 2],
  ],
  ['the sale was struck off', [line(0, 2)], [report(1000, 12, 12), report(0, 2, 0)], [2]],
  ['a price of 0 was put right', [line(1000, 10)], [report(0, 10, 6)], [4]],
  [
    'a return stays with the client',
    [line(1000, 5), line(-1000, 2)],
    [report(-1000, 2, 0)],
    [0, 2],
  ],
  ['fewer were invoiced since', [line(1000, 7)], [report(1000, 10, 6)], [1]],
])('what was not delivered: %s', (_, lines, delivered, units) => {
  const kept = keptLinesOf(lines, delivered);
  expect(kept.map(({ line: each, units: had }) => (each.qty ?? 0) - had)).toEqual(units);
});
