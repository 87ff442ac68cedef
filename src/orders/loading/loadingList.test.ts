import { expect, test } from 'vitest';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { indexProductsBySku } from '@/orders/card/productSearch';
import { anOrder } from '@/testing/sampleRecords';
import {
  groupByCategory,
  listLoadingRows,
  listMunicipalities,
  listSellers,
  ordersOfRange,
  sortRows,
  summarizeLoading,
} from './loadingList';
import { detailRecords, totalRecords } from './loadingWorkbooks';

const line = (sku: string, nombre: string, unidades: number, more = {}) =>
  ({ sku, nombre, unidades, ...more }) as ItemPedido;
const order = (id: string, more: Partial<Pedido>) =>
  anOrder({ id, fecha: '2026-03-01', clienteId: 'C', ...more });

const products = indexProductsBySku([
  { id: '1', sku: 'A', nombre: 'Arroz', categoria: 'GRANOS', presentacion: 'BOLSA' },
]);
const orders = [
  order('1', {
    fecha: '2026-03-02T23:30:00',
    vendedorNombre: 'Ana',
    ciudad: ' ibagué ',
    items: [line('A', 'Arroz', 10), line('A', 'Arroz viejo', 2, { tag: 'Devolución' })],
  }),
  order('2', {
    creadoPor: 'Luis',
    items: [
      line('', 'Flete', 1),
      line('', 'Bolsa', 3, { unidad: 'Rollo' }),
      line('COMBO', 'Dúo', 1),
    ],
  }),
  order('3', { vendedorNombre: 'Ana', ciudad: 'IBAGUÉ', facturaNum: 'FV-3' }),
];

test('the days of a range are those that the orders name', () => {
  const ids = (start: string, end: string) =>
    ordersOfRange([...orders, order('4', { estado: 'Anulado' }), order('5', { fecha: '' })], {
      start,
      end,
    }).map(({ id }) => id);
  expect(ids('2026-03-01', '2026-03-02')).toEqual(['1', '2', '3']);
  expect(ids('2026-03-02', '')).toEqual(['1']);
  expect(ids('', '')).toEqual([]);
});

test('sellers and municipalities are counted', () => {
  expect(listSellers(orders)).toEqual([
    { valor: 'Ana', cantidadPedidos: 2, totalUnidades: 12 },
    { valor: 'Luis', cantidadPedidos: 1, totalUnidades: 5 },
  ]);
  expect(listMunicipalities(orders).map(({ valor }) => valor)).toEqual(['IBAGUÉ', 'SIN MUNICIPIO']);
});

test('lines are added up a product; those without a SKU stand by their names', () => {
  const rows = sortRows(listLoadingRows(orders, products), 'categoria');
  expect(groupByCategory(rows)).toMatchObject([
    {
      categoria: 'GRANOS',
      units: 12,
      rows: [{ sku: 'A', nombre: 'Arroz', presentacion: 'BOLSA', cantidad: 12, unidad: 'Und' }],
    },
    {
      categoria: 'Sin Categoría',
      rows: [
        { sku: 'S/C', nombre: 'Bolsa', presentacion: 'Rollo', unidad: 'Rollo' },
        { sku: 'COMBO', nombre: 'Dúo', presentacion: 'N/A' },
        { sku: 'S/C', nombre: 'Flete' },
      ],
    },
  ]);
  expect(summarizeLoading(3, rows.slice(0, 3), new Set(['A', 'S/C']))).toMatchObject({
    marked: 2,
    progress: 67,
  });
});

test('combos bear one SKU, but each is loaded and ticked off by itself', () => {
  const combos = [line('COMBO', 'Canasta', 2), line('COMBO', 'Aseo', 1), line('COMBO', 'Aseo', 1)];
  const content = {
    orders: [order('1', { items: combos })],
    products,
    range: { start: '2026-03-01', end: '' },
  };
  const rows = listLoadingRows(content.orders, products);
  expect(rows.map(({ nombre, cantidad }) => [nombre, cantidad])).toEqual([
    ['Canasta', 2],
    ['Aseo', 2],
  ]);
  expect(totalRecords(content)).toHaveLength(2);
  expect(summarizeLoading(1, rows, new Set(rows.slice(1).map(({ mark }) => mark)))).toMatchObject({
    marked: 1,
    progress: 50,
  });
});

test('the workbooks list every line by day, and every SKU once', () => {
  const content = { orders, products, range: { start: '2026-03-01', end: '' } };
  expect(
    detailRecords(content).map(({ Fecha, Factura, Cantidad }) => [Fecha, Factura, Cantidad]),
  ).toEqual([
    ['2026-03-01', '2', 1],
    ['2026-03-01', '2', 3],
    ['2026-03-01', '2', 1],
    ['2026-03-02', '1', 10],
    ['2026-03-02', '1', 2],
  ]);
  expect(totalRecords(content)).toMatchObject([
    { SKU: 'A', Cantidad: 12 },
    { SKU: 'COMBO' },
    { SKU: 'S/C', Nombre: 'Flete', Cantidad: 4 },
  ]);
});
