import { expect, test } from 'vitest';
import { buildVendorCommercialIndex } from '@/seller/index/buildVendorCommercialIndex';
import { projectUser, SOURCE_PROJECTIONS } from '@/seller/index/sourceProjection';

const CLIENTS = [
  { id: 'doc-1', codigo: 'C-001', nit: '900.1-2', nombre_negocio: 'Tienda Doña Ana' },
  { id: 'C-2', nombre_negocio: 'La Esquina' },
  { id: 'C-3', nombre_negocio: 'LA ESQUINA', nit: 'C-2' },
];
const PRODUCTS = [{ sku: 'A', nombre: 'Arroz', precios: { a: 9, b: { precio_base: 30_000 } } }];

/** Through the projection, so that a field which doesn't reach the worker shows. */
const build = (orders: unknown[], visits: unknown[] = []) =>
  buildVendorCommercialIndex({
    userId: 'ven-01',
    currentUser: projectUser({ email: 'carlos@quorvel.example', nombre: 'Carlos Ruiz' }),
    userIds: ['ven-01', 'ven-02'],
    orders: orders.map(SOURCE_PROJECTIONS.orders),
    visits: visits.map(SOURCE_PROJECTIONS.visits),
    clients: CLIENTS.map(SOURCE_PROJECTIONS.clients),
    products: PRODUCTS.map(SOURCE_PROJECTIONS.products),
  });

const sale = (fields: object = {}) => ({
  ...{ clienteId: 'C-001', fecha: '2026-06-10', total: 50_000 },
  ...fields,
});

test.each([
  ['Facturado', 1, 1, 1],
  ['Anulado', 0, 0, 0],
  ['cancelada', 0, 1, 0],
  ['devolución', 1, 1, 0],
  ['sin_venta', 1, 1, 0],
])('an order in state "%s": %i sale, %i offer line, %i in Pareto', (estado, ...expected) => {
  const items = [
    { sku: 'A', qty: 1, tag: 'Base' },
    { sku: 'A', qty: 1, oferta_aplicada_id: 'o' },
  ];
  const index = build([sale({ estado, items })]);
  const sales = index.commercialStatsByClient['C-001']?.count ?? 0;
  expect([sales, index.offerLines.length, index.paretoSales.length]).toEqual(expected);
  expect(Object.keys(index.latestInteractionsByClient)).toHaveLength(sales);
  expect(index.allOrders).toHaveLength(1);
});

test.each([
  ['its code without the hyphen', { codigo_cliente: 'c001' }, 'C-001'],
  ['its document', { cliente: { id: 'doc-1' } }, 'C-001'],
  ['its tax number', { nit_cliente: '90012' }, 'C-001'],
  ['its name, under an unknown code', { clienteId: 'X', negocio: 'tienda dona  ana' }, 'C-001'],
  ['a name that two share', { clienteNombre: 'La esquina' }, 'LA ESQUINA'],
  ["a code that is another's tax number", { clienteId: 'C-2' }, 'C-2'],
  ['a word of the language', { clienteId: '__proto__' }, '__PROTO__'],
  ['nothing', {}, ''],
])('an order names its client by %s', (_, fields, clientId) => {
  const index = build([{ total: 1, ...fields }]);
  expect(index.allOrders[0]).toMatchObject({ id: 'pedido-0', clientId });
  expect(Object.keys(index.commercialStatsByClient)).toEqual(clientId ? [clientId] : []);
});

test("a client's day sums its orders, each by the larger of lines and total", () => {
  const gift = { sku: 'A', qty: 1, precio: 0, subtotal: 0, tag: 'Regalo: Arroz' };
  const index = build([
    sale({ items: [{ nombre: 'Sin código' }], lineas: [{ sku: 'a', cantidad: 2 }] }),
    sale({ total: 30_000, items: 'ninguno' }),
    sale({ total: 1000, items: [{ sku: 'A', qty: 1, subtotal: 1000 }, gift, null] }),
    sale({ total: -500, fecha: '2026-06-01' }),
    null,
  ]);
  expect(index.paretoSales).toMatchObject([
    {
      ...{ clientName: 'Tienda Doña Ana', total: 91_000, orderCount: 3, ordersWithoutDetail: 1 },
      products: [{ sku: 'A', name: 'Arroz', quantity: 4, subtotal: 61_000 }],
    },
  ]);
  expect(index.commercialStatsByClient).toEqual({
    'C-001': { total: 80_500, count: 4, lastDate: '2026-06-10' },
  });
});

test.each([
  ['at the same minute', { hora: '10:15' }, { type: 'PEDIDO', time: '10:15' }],
  ['earlier, by one digit', { hora: '9:30' }, { type: 'PEDIDO' }],
  ['later but cancelled', { hora: '11:00', estado: 'Cancelada' }, { type: 'PEDIDO' }],
  [
    'in the evening, by its stamp',
    { fecha: '', createdAt: { _seconds: Date.parse('2026-06-11T01:05:00Z') / 1000 } },
    { type: 'NO VENTA', reason: 'Cerrado', date: '2026-06-10', time: '20:05' },
  ],
])('a no-sale %s', (_, fields, latest) => {
  const noSale = sale({ tipo: 'NO_VENTA', razon: ' Cerrado', ...fields });
  const index = build([sale({ hora: '10:15' })], [noSale]);
  expect(index.latestInteractionsByClient['C-001']).toMatchObject(latest);
});

test("the seller's own records, without the merchandisers that the seller booked", () => {
  const index = build(
    [
      { id: 'name', vendedor: 'carlos ruiz' },
      { id: 'mail', creado_por: 'carlos' },
      { id: 'an older id', vendedorId: 'c-7', creadoPor: 'Carlos Ruiz' },
      { id: 'given away by the office', vendedorId: 'ven-02', creadoPorId: 'ven-01' },
      { id: 'none' },
    ],
    [
      { id: 'booked', tipo: 'Mercaderista', creadoPorId: 'ven-01' },
      { id: 'made', tipo: 'Cobro', creadoPorId: 'ven-01' },
      { id: 'finished', tipo: 'Mercaderista', completedById: 'ven-01' },
    ],
  );
  expect(index.vendorOrders.map(({ id }) => id)).toEqual(['name', 'mail', 'an older id']);
  expect(index.vendorVisits).toMatchObject([
    { id: 'made', completed: false },
    { id: 'finished', completed: true },
  ]);
});
