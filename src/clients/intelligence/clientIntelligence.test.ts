/*
 * Pins the calculations behind client intelligence without rendering anything: alerts and rhythm,
 * product rankings, order units, the rows of the status workbook, and the money and date formats.
 * Orders are dated relative to one fixed moment, which is also passed to the rhythm and workbook
 * code, so day counts don't depend on when the tests run.
 */
import { expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { anOrder } from '@/testing/sampleRecords';
import { orderUnits } from './clientAnalysis';
import { ordersOfClient } from './clientOrders';
import { favouriteProducts, suggestProducts } from './clientProducts';
import { readRhythm } from './clientRhythm';
import { clientStatusRows } from './clientStatusWorkbook';
import { formatLongDate, formatPesos, formatShortDate } from './intelligenceFormats';

const now = Date.parse('2026-06-10T15:00:00Z');
/**
 * Cuts the UTC timestamp down to its day: 6 days before June 10 gives "2026-06-04".
 */
const daysAgo = (days: number) => new Date(now - days * 86_400_000).toISOString().slice(0, 10);
let count = 0;
/**
 * The running number keeps ids distinct when day and total are the same. Fields in `more` are
 * spread last, so they override the defaults.
 */
const order = (days: number, total = 0, more: object = {}) => {
  count += 1;
  return anOrder({ id: `o-${count}`, fecha: daysAgo(days), total, ...more });
};
const rhythmOf = (orders: Pedido[]) => readRhythm(ordersOfClient(orders, 'C-1'), now);

// Cases sit on either side of the limits: 31 days of silence ask for a follow-up, 30 don't. Orders
// 36, 26 and 16 days ago have a usual gap of 10 days, and a silence of 16 is late where 15 isn't.
// For the trend, 120,000 after 100,000 is +20%.
test.each<[string, Pedido[], string[]]>([
  ['silent for 61 days', [order(61)], ['Cliente inactivo - 61 dias sin comprar']],
  ['silent for 31 days', [order(31)], ['31 dias sin comprar - Hacer seguimiento']],
  ['silent for 30 days', [order(30)], []],
  [
    'later than usual',
    [order(36), order(26), order(16)],
    ['Compra atrasada - Frecuencia habitual: cada 10 dias'],
  ],
  ['still within the usual time', [order(35), order(25), order(15)], []],
  [
    'buying more',
    [order(40, 100_000), order(2, 120_000)],
    ['Tendencia positiva: +20% vs mes anterior'],
  ],
  ['buying less', [order(40, 100_000), order(2, 70_000)], ['Compras bajaron 30% vs mes anterior']],
  ['nothing before to compare with', [order(2, 70_000)], []],
  [
    'ten orders of one day, two voided',
    [...Array.from({ length: 10 }, () => order(1)), order(1, 0, { estado: 'Cancelado' })],
    ['Cliente frecuente - 10 pedidos realizados'],
  ],
])('%s', (_, orders, alerts) => {
  // Comparing the whole list makes an unexpected extra alert fail the case too.
  expect(rhythmOf(orders)?.alertas.map(({ text }) => text)).toEqual(alerts);
});

test('the rhythm counts standing orders only, by their UTC day', () => {
  // Unsorted on purpose. Days 50, 40, 20 and 6 leave gaps of 10, 20 and 14, on average 14.67,
  // rounded to 15; 15 days after June 4 is June 19. The last four weeks hold 30,000 + 180,000 =
  // 210,000, or 52,500 a week, and against the earlier 150,000 that is +40%. The large orders of
  // day 1 would upset these figures if they counted.
  const orders = [
    order(6, 30_000),
    order(50, 80_000),
    order(20, 180_000),
    order(40, 70_000),
    order(1, 900_000, { estado: 'ANULADO' }),
    order(1, 900_000, { eliminado: true }),
  ];
  expect(rhythmOf(orders)).toMatchObject({
    total4sem: 210_000,
    frecuenciaPromedio: 15,
    diasSinCompra: 6,
    tend: 40,
    comprasSem: 52_500,
    proximaCompra: '2026-06-19T00:00:00.000Z',
  });
  // Orders of a single day have no gap between them, so there is no interval and no next date to
  // predict.
  expect(rhythmOf([order(1), order(1), order(1)])).toMatchObject({
    frecuenciaPromedio: 0,
    proximaCompra: null,
  });
  expect(rhythmOf([order(1, 0, { deleted: true })])).toBeNull();
});

/**
 * The discount is there to show that it isn't subtracted: three units at 100 must total 300.
 */
const line = (sku: string, qty: number, more: object = {}) => ({
  sku,
  nombre: `Producto ${sku}`,
  precio: 100,
  descuento: 50,
  qty,
  ...more,
});

test('favourites and suggestions rank by units and lines, whole-number codes first among equals', async () => {
  const own = [
    order(1, 0, { items: [line('B', 2), line('A', 3), line('20', 2)] }),
    order(2, 0, { items: [line('B', 1, { qty: undefined, unidades: 1 }), line('7', 2)] }),
    // Returned units weren't bought.
    order(3, 0, { items: [line('7', 1, { precio: -100, tag: 'Devolución' })] }),
  ];
  const catalogue = [{ sku: 'A', presentacion: 'CAJA' }] as Producto[];
  const favourites = favouriteProducts(ordersOfClient(own, 'C-1'), catalogue);
  // B reaches 3 units as 2 + 1, the last one read from `unidades` because `qty` is missing. B and
  // A tie and stay in the order first met, while 7 comes before 20 although 20 was met first:
  // JavaScript objects list whole-number keys in ascending order.
  expect(favourites.map(({ sku, qty }) => `${sku}:${qty}`)).toEqual(['B:3', 'A:3', '7:2', '20:2']);
  expect(own.map(orderUnits)).toEqual([7, 3, 0]);
  expect(favourites[0]).toMatchObject({ total: 300, pedidos: 2 });
  expect(favourites[1]).toMatchObject({ presentacion: 'CAJA' });

  // Only the first of these orders yields suggestions: the second shares no product with the
  // favourites and the third is voided. N stands on two lines and scores 2; A is left out because
  // the client already buys it.
  const others = [
    { items: [line('A', 1), line('N', 1), line('N', 1), line('M', 1), line('3', 1)] },
    { items: [line('X', 1), line('Y', 1)] },
    { items: [line('A', 1), line('Z', 1)], estado: 'ANULADO' },
  ].map((more) => order(1, 0, { ...more, clienteId: 'C-2' }));
  const suggestions = await suggestProducts([...own, ...others], 'C-1', favourites);
  expect(suggestions.map(({ sku, cnt }) => `${sku}:${cnt}`)).toEqual(['N:2', '3:1', 'M:1']);
});

test('the workbook begins with the clients that need attention', async () => {
  const clientes = ['active', 'never', 'at risk', 'lost', 'voided'].map(
    (codigo) => ({ id: codigo, codigo, nombre: codigo, zona: 'Centro' }) as Cliente,
  );
  const orders = [
    order(70, 100, { clienteId: 'active' }),
    order(2, 101, { clienteId: 'active' }),
    order(31, 50, { clienteId: 'at risk' }),
    order(61, 50, { clienteId: 'lost' }),
    order(1, 50, { clienteId: 'voided', estado: 'anulado' }),
  ];
  const rows = await clientStatusRows(clientes, orders, now);
  // The two clients without a standing order tie and keep the order in which they were given. The
  // client "active" also has an order from 70 days ago, but the newest one decides.
  expect(rows.map(({ Codigo, ALERTA }) => `${Codigo}: ${ALERTA}`)).toEqual([
    'lost: INACTIVO',
    'at risk: EN RIESGO',
    'never: SIN COMPRAS',
    'voided: SIN COMPRAS',
    'active: ACTIVO',
  ]);
  // Totals of 100 and 101 average 100.5, which becomes 101. Only the order from 2 days ago falls
  // within the last four weeks.
  expect(rows[4]).toMatchObject({
    Zona: 'Centro',
    'Total Compras': 201,
    'Ticket Prom': 101,
    'Ult. Compra': daysAgo(2),
    'Dias Sin Compra': 2,
    'Compras 4Sem': 101,
  });
  expect(rows[2]).toMatchObject({ 'Ult. Compra': 'Nunca', 'Dias Sin Compra': 'N/A' });
});

test('an average keeps two decimals, and a day stays that day in any time zone', () => {
  // The escape is a no-break space, which an ordinary space in the expected text wouldn't match.
  expect(formatPesos(100_000 / 3)).toBe('$\u00a033.333,33');
  // A date without a time is read as UTC midnight, which is still the evening before in zones west
  // of Greenwich, so the 4th could turn into the 3rd. Text that isn't a date comes back unchanged.
  expect(formatLongDate('2026-06-04')).toMatch(/^4 .*2026$/);
  expect(formatShortDate('2026-06-04T00:00:00.000Z')).toMatch(/^4 de jun/);
  expect(formatLongDate('pronto')).toBe('pronto');
});
