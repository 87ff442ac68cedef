/*
 * Checks the way from sheet cells to orders: first single dates and hours, then rows turned into
 * lines with a verdict, then lines gathered into orders. The order tests go through
 * `parseOrderImportRows` as well, so `buildImportedOrders` gets lines just as the parser makes
 * them. `catalogo` is shared by the parser and order tests, so a changed price there moves
 * expected values in both. The last test begins with the text of a file and covers `readSheetRows`
 * too.
 */
import { expect, test, vi } from 'vitest';
import { readSheetRows, type SheetRow } from '@/core/files/spreadsheet';
import type { Cliente } from '@/core/records/cliente';
import type { Producto } from '@/core/records/producto';
import type { AdminUser } from '@/core/users/adminUsers';
import { buildImportedOrders, type OrderImportContext } from './orderImportBatch';
import { parseOrderImportRows, readImportDate, readImportHour } from './orderImportSheet';

// An empty module is enough here: `buildImportedOrders` uses nothing of it at run time. A test of
// `processOrderImportBatch` would need a mock with `importarPedidosMasivos` and
// `OrderImportError`.
vi.mock('@/core/services/orderServices', () => ({}));

/**
 * Noon in UTC, because the fallback is the local day: it is March 4 in every zone from UTC-12 to
 * just below UTC+12.
 */
const now = new Date('2026-03-04T12:00:00Z');

// Day 45000 is 45000 - 25569 = 19431 days after 1970-01-01, which is 2023-03-15. The cells
// expecting 2026-03-04 are those that can't be read and fall back to `now`.
test.each([
  [45000, '2023-03-15'],
  [45000.9, '2023-03-15'],
  [' 2026-01-05 ', '2026-01-05'],
  ['2023-03-15 18:30', '2023-03-15'],
  ['15/03/2023', '2026-03-04'],
  [0, '2026-03-04'],
  [1e15, '2026-03-04'],
  [undefined, '2026-03-04'],
])('Date %s: %s', (cell, expected) => {
  expect(readImportDate(cell, now)).toBe(expected);
});

// The fraction of a number is the time: 0.75 of 24 hours is 18:00. A whole number holds a day
// without a time, so it gets the default hour.
test.each([
  [0.5, '12:00'],
  [45000.75, '18:00'],
  // 14:30 as spreadsheets store it together with a day.
  [45000.604166666664, '14:30'],
  [45000, '08:00'],
  [0, '08:00'],
  ['9:05', '09:05'],
  ['2026-01-05 14:30:20', '14:30'],
  ['2:30 p. m.', '14:30'],
  ['12:10 AM', '00:10'],
  ['mañana', '08:00'],
  ['25:10', '08:00'],
])('Hour %s: %s', (cell, expected) => {
  expect(readImportHour(cell)).toBe(expected);
});

/**
 * 'A' has a general price of 0 and so falls through to its cost, 1200; its `precio` of 900 plays
 * no part in parsing. The second product has no SKU and is found by its id.
 */
const catalogo: Producto[] = [
  { id: 'A', sku: 'A', nombre: 'Arroz', precio: 900, precio_general: 0, costo: 1200 },
  { id: 'b-9', sku: '', nombre: 'Aceite', precio_general: 5000 },
];

test('A row without a price sells at the general list, not at cost', () => {
  const listed = { id: 'S', sku: 'S', nombre: 'Sal', costo: 500, precios: { general: 1000 } };
  expect(parseOrderImportRows([{ sku: 'S' }], [listed])).toMatchObject([{ precio_unitario: 1000 }]);
});

// Ten rows give nine lines, since the row with nothing but a client is skipped. The faulty rows
// follow the sequence of the checks in `faultOf`, each one passing the checks before its own.
test('Columns are found by any of their names, and each line gets its verdict', () => {
  const rows: SheetRow[] = [
    {
      ' Pedido ': 77,
      Cliente: 'C-1',
      VENDEDOR: 'ana',
      Sku: ' a ',
      Cantidad: '3',
      Situación: 'en ruta',
    },
    // Another column holds this row's number; its own state isn't known.
    {
      ' Pedido ': ' ',
      Factura: 'F-2',
      Cliente: 'C-1',
      VENDEDOR: 'ana',
      Sku: 'B-9',
      Cantidad: 1,
      Estado: 'EN_RUTA',
    },
    { Sku: 'A', Cantidad: 1 },
    { Cliente: 'C-1' },
    { ' Pedido ': 'P', VENDEDOR: 'ana', Sku: 'A' },
    { ' Pedido ': 'P', Cliente: 'C-1', Sku: 'A' },
    { ' Pedido ': 'P', Cliente: 'C-1', VENDEDOR: 'ana' },
    { ' Pedido ': 'P', Cliente: 'C-1', VENDEDOR: 'ana', Sku: '__proto__', Cantidad: 1 },
    { ' Pedido ': 'P', Cliente: 'C-1', VENDEDOR: 'ana', Sku: 'A', Cantidad: 'dos', Precio: 'x' },
    { ' Pedido ': 'P', Cliente: 'C-1', VENDEDOR: 'ana', Sku: 'A', Cantidad: 1, Precio: -5 },
  ];
  const lines = parseOrderImportRows(rows, catalogo);
  expect(
    lines.map(({ numero_pedido, estado, precio_unitario, _error }) => [
      ...[numero_pedido, estado, precio_unitario, _error],
    ]),
  ).toEqual([
    ['77', 'EN RUTA', 1200, ''],
    ['F-2', 'PENDIENTE', 5000, ''],
    ['', 'PENDIENTE', 1200, 'Sin pedido'],
    ['P', 'PENDIENTE', 1200, 'Sin cliente'],
    ['P', 'PENDIENTE', 1200, 'Sin vendedor'],
    ['P', 'PENDIENTE', 0, 'Sin SKU'],
    ['P', 'PENDIENTE', 0, 'Producto no existe'],
    ['P', 'PENDIENTE', 0, 'Cantidad 0'],
    ['P', 'PENDIENTE', -5, 'Precio negativo'],
  ]);
  expect(parseOrderImportRows(rows, [])[0]?._error).toBe('DB Vacía');
});

const user = (id: string, more: Partial<AdminUser> = {}) =>
  ({ id, username: id, displayName: id, activo: true, ...more }) as AdminUser;

/**
 * Two users share the name 'Ana Ruiz', but one is inactive, so the name stays unique. 'Luis' and
 * 'LUIS' belong to two active users and make that name ambiguous.
 */
const context: OrderImportContext = {
  catalogo,
  currentUser: user('jefe', { displayName: 'La Jefa' }),
  adminUsers: [
    user('u-1', { displayName: 'Ana Ruiz' }),
    user('u-2', { displayName: 'Ana Ruiz', activo: false }),
    user('u-3', { nombre: 'Luis' }),
    user('u-4', { username: 'LUIS' }),
  ],
  clientes: [
    { id: 'C-1', codigo: 'C-1', nombre: 'Rosa', nombre_negocio: 'Tienda Rosa', ciudad: 'Ibagué' },
    { id: 'C-2', codigo: 'C-2', nombre: 'Paco' },
  ] as Cliente[],
  formasDePago: [
    { id: 'fp-1', nombre: 'EFECTIVO' },
    { id: 'fp-7', nombre: 'CRÉDITO 15 DÍAS' },
  ],
};

/**
 * Each row overrides a complete default row, so a test names only the cells that it is about.
 */
const build = (...rows: SheetRow[]) =>
  buildImportedOrders(
    parseOrderImportRows(
      rows.map((row) => ({
        pedido: 'P-1',
        cliente: 'C-1',
        vendedor: 'ana ruiz',
        sku: 'A',
        cantidad: 2,
        ...row,
      })),
      catalogo,
    ),
    context,
  );

// The first and third rows share P-1: 2 × 1000 + 3 × 500 = 3500, with date and hour from the
// first. 'constructor' would find an inherited value if orders were kept in a plain object.
// 'trueque' matches no payment term and gets the default one.
test('Lines of one number become one order of the active seller', () => {
  const orders = build(
    { precio: 1000, pago: '15 d', fecha: '2026-01-05', hora: 0.5, notas: 5 },
    { pedido: 'constructor', cliente: 'C-2', pago: 'trueque' },
    { precio: 500, cantidad: 3, fecha: '2025-12-31' },
  );
  expect(orders).toHaveLength(2);
  expect(orders[0]).toMatchObject({
    facturaNum: 'P-1',
    clienteNombre: 'Tienda Rosa',
    ciudad: 'Ibagué',
    fecha: '2026-01-05',
    hora: '12:00',
    formaDePago: 'fp-7',
    vendedorId: 'u-1',
    vendedorNombre: 'Ana Ruiz',
    creadoPorNombre: 'La Jefa',
    notas: '5',
    total: 3500,
    items: [
      { sku: 'A', nombre: 'Arroz', qty: 2, unidades: 2, precio: 1000, subtotal: 2000 },
      { qty: 3, subtotal: 1500 },
    ],
  });
  expect(orders[1]).toMatchObject({
    ciudad: 'N/A',
    formaDePago: 'fp-1',
    formaDePagoNombre: 'Efectivo',
  });
});

// The first line is valid on its own, so each error comes from the second one, and it must stop
// the whole import.
test.each([
  [{ vendedor: 'Eva' }, 'El vendedor "Eva" del pedido P-1 no existe en Usuarios.'],
  [{ vendedor: 'luis' }, 'El vendedor "luis" del pedido P-1 es ambiguo en Usuarios.'],
  [{ vendedor: 'u-3' }, 'El pedido P-1 contiene más de un vendedor.'],
  [{ cliente: 'C-2' }, 'El pedido P-1 contiene más de un cliente.'],
  [{ pedido: 'P-2', cliente: 'C-9' }, 'El cliente C-9 del pedido P-2 no existe en el sistema.'],
])('Nothing is built with %o in a second line', (second, message) => {
  expect(() => build({}, second)).toThrow(message);
});

test('Codes, dates and amounts of a text file arrive as they were written', async () => {
  const rows = await readSheetRows(
    new Blob([
      'pedido;fecha;hora;cliente;sku;cantidad;precio\n\n0012;2026-01-05;14:30;007;A;2,5;1.600\n',
    ]),
  );
  expect(parseOrderImportRows(rows, catalogo)[0]).toMatchObject({
    // Empty rows count.
    fila: 3,
    numero_pedido: '0012',
    cliente_codigo: '007',
    fecha: '2026-01-05',
    hora: '14:30',
    cantidad: 2.5,
    precio_unitario: 1600,
  });
});
