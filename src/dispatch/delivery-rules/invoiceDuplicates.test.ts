import { expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import {
  dedupeOrdersByInvoice,
  getOrderOutcomeRank,
} from '@/dispatch/delivery-rules/invoiceDuplicates';
import { anOrder } from '@/testing/sampleRecords';

const order = (id: string, more: object) => anOrder({ id, facturaNum: 'F-10', ...more });
const early = { updatedAt: new Date(1000) };
const late = { updatedAt: new Date(2000) };

test.each<[situation: string, orders: Pedido[], manifest: string | undefined, stays: string]>([
  [
    'the one on the manifest',
    [order('a', { ...early, manifiestoId: 'M1' }), order('b', late)],
    ' M1 ',
    'a',
  ],
  [
    'the latest activity',
    [order('a', late), order('b', { ...early, manifiestoId: 'M1' })],
    undefined,
    'a',
  ],
  [
    'the graver outcome',
    [order('a', { ...late, estado: 'ANULADO' }), order('b', { ...late, estado: 'ENTREGADO' })],
    'M1',
    'a',
  ],
  ['the later record on a full tie', [order('a', late), order('b', late)], undefined, 'b'],
])('of two records of one invoice stays %s', (_, orders, manifest, stays) => {
  expect(dedupeOrdersByInvoice(orders, manifest).map(({ id }) => id)).toEqual([stays]);
});

test('the list keeps its order, and entries without a key go', () => {
  const other = { id: ' x ', facturaNum: ' ' } as Pedido;
  const orders = [
    order('a', early),
    undefined,
    other,
    order('b', { ...late, facturaNum: 'f-10 ' }),
  ];
  expect(dedupeOrdersByInvoice([...orders, { id: '' } as Pedido]).map(({ id }) => id)).toEqual([
    'b',
    ' x ',
  ]);
});

test.each([
  ['ANULADO', 'REENVIO', 4],
  ['RECHAZADO', 'ENTREGADO_PARCIAL', 3],
  ['ENTREGADO', 'ENTREGADO-PARCIAL', 2],
  ['FACTURADO', '', 1],
  ['EN RUTA', 'NO_ENTREGADO', 0],
])('%s with %s ranks %i', (estado, status, rank) => {
  expect(getOrderOutcomeRank(order('a', { estado, entregaInfo: { status } }))).toBe(rank);
});
