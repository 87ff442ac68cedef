import { expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { buildOrderClientIndex } from '@/orders/list/orderClientIndex';
import {
  buildOrderSearchRows,
  filterOrdersByDate,
  filterSearchRows,
  NO_FILTERS,
  type OrderFilters,
} from '@/orders/list/orderSearch';
import { anOrder } from '@/testing/sampleRecords';

const order = (facturaNum: string, fecha: string | undefined, more: Partial<Pedido> = {}) =>
  anOrder({ id: `id-${facturaNum}`, facturaNum, fecha, clienteId: '', ...more });

const orders = [
  order('FV-9', '2026-03-04', { clienteNombre: 'Rosa', municipio: 'Espinal' }),
  order('FV-120', '2026-03-06', { facturaElectronicaNumeroPrincipal: 'FE-7' }),
  order('FV-13', '2026-03-05T15:20', { clienteId: 'c-1' }),
  order('FV-10', '2026-03-05', { ciudad: 'Ibagué' }),
  order('A7', undefined),
];
const clients: Cliente[] = [
  { id: 'C-1', codigo: 'C-1', nombre: 'Ana', nombre_negocio: 'Tienda La 15', nit: '900123' },
];

const numbersOf = (found: Pedido[]) => found.map(({ facturaNum }) => facturaNum);

test.each<[string, Partial<OrderFilters>, string[]]>([
  ['numbers count as numbers, highest first', { search: ' FV-1 ' }, ['FV-120', 'FV-13', 'FV-10']],
  ['an electronic number', { search: 'fe-7' }, ['FV-120']],
  ['a seller', { search: 'laura fv' }, []],
  ['a client by NIT', { search: '900123' }, ['FV-13']],
  ['a client that the list lacks', { search: 'espinal' }, ['FV-9']],
  ['no accents are folded', { search: 'ibague' }, []],
  ['the number alone', { invoice: 'tienda' }, []],
  ['the client alone', { client: 'fv-13' }, []],
  ['client and days', { client: 'ana', start: '2026-03-05', end: '2026-03-05' }, ['FV-13']],
])('search: %s', async (_, filters, expected) => {
  const rows = await buildOrderSearchRows(orders, buildOrderClientIndex(clients), () => 'Laura');
  const { signal } = new AbortController();
  const found = await filterSearchRows(rows, { ...NO_FILTERS, ...filters }, signal);
  expect(numbersOf(found)).toEqual(expected);
});

test.each<[string, Partial<OrderFilters>, string[]]>([
  ['a start alone is one day, times included', { start: '2026-03-05' }, ['FV-13', 'FV-10']],
  ['the last day counts whole', { end: '2026-03-05' }, ['FV-9', 'FV-13', 'FV-10']],
])('dates keep the order of the list: %s', (_, filters, expected) => {
  const found = filterOrdersByDate(orders, { ...NO_FILTERS, ...filters });
  expect(numbersOf(found)).toEqual(expected);
});

test('live changes keep the rows whole and in their order', async () => {
  const clientIndex = buildOrderClientIndex(clients);
  const sellerOf = () => 'Laura';
  const renumbered = order('FV-200', '2026-03-05', { id: 'id-FV-13' });
  const lists = [
    orders,
    [order('FV-11', '2026-03-07'), ...orders],
    orders.with(2, renumbered),
    orders.slice(1, -1),
    [],
    orders,
  ];
  // Each is asked for before the one ahead of it is ready.
  const built = lists.map((list) => buildOrderSearchRows(list, clientIndex, sellerOf));
  const numbers = (await Promise.all(built)).map((rows) =>
    numbersOf(rows.map(({ pedido }) => pedido)).join(' '),
  );
  expect(numbers).toEqual([
    'FV-120 FV-13 FV-10 FV-9 A7',
    'FV-120 FV-13 FV-11 FV-10 FV-9 A7',
    'FV-200 FV-120 FV-10 FV-9 A7',
    'FV-120 FV-13 FV-10',
    '',
    'FV-120 FV-13 FV-10 FV-9 A7',
  ]);
});
