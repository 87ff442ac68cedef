/*
 * Checks the calculations behind the product screens on small handmade records: movements and
 * balance, forecast, scope by route or zone, and the rankings of buyers, companions and products.
 * The forecast cases feed the movements built from the same orders into the calculation, so they
 * cover both steps together. Most records differ from the plain case in a single trait, such as a
 * return or an unreadable date.
 */
import { describe, expect, test } from 'vitest';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { readZone } from '@/core/records/zoneRecords';
import { readRoute } from '@/routes/services/routeRecords';
import { aClient, anOrder, anOrderLine, aProduct } from '@/testing/sampleRecords';
import { computeProductForecast } from './forecast/productForecast';
import { buildKardexBalance, buildProductMovements } from './kardex/productMovements';
import { buildProductBuyers } from './sales/productBuyers';
import { buildProductPareto } from './sales/productPareto';
import { buildRelatedProducts } from './sales/relatedProducts';
import { routeChoicesOf, routeScope, zoneScope } from './scope/salesScope';

/**
 * At 1000 pesos a unit, amounts can be checked against units at a glance. `more` comes last and
 * can override any field.
 */
const line = (sku: string, qty: number, more: Partial<ItemPedido> = {}) =>
  anOrderLine({ sku, qty, precio: 1000, ...more });
const sale = (id: string, fecha: string, items: ItemPedido[], more: Partial<Pedido> = {}) =>
  anOrder({ id, fecha, items, ...more });
const RETURN = { tag: 'DEVOLUCIÓN' };

describe('the kardex', () => {
  const bought = (id: string, fechaCreacion: string, cantidad: number) => ({
    id,
    fechaCreacion,
    lineas: [{ sku: 'A', cantidad }],
  });
  // One record for each rule. The older purchase uses the alternative fields `items`, `qty` and
  // `precio`; one purchase wasn't received and one is voided in lower case. Among the sales, "same
  // day" must skip its returned line and read 5 from `unidades` because `qty` is 0, and the combo
  // holds 2 × 3 = 6 units.
  const movements = buildProductMovements(
    'A',
    [
      bought('first', '2025-06-01', 30),
      { id: 'older', fechaCreacion: '2025-06-05', items: [{ sku: 'A', qty: 10, precio: 700 }] },
      { ...bought('not received', '2025-06-09', 50), mercanciaRecibida: false },
      { ...bought('called off', '2025-06-09', 50), estado: 'cancelado' },
    ],
    [
      sale('undated', 'ayer', [line('A', 1)]),
      sale('two lines', '2025-06-03', [line('A', 12), line('A', 1)]),
      sale('same day', '2025-06-05', [line('A', 2, RETURN), line('A', 0, { unidades: 5 })]),
      sale('returned', '2025-06-10', [line('A', 4, RETURN)]),
      sale('in a combo', '2025-06-10', [line('COMBO', 2, { componentes: [{ sku: 'A', qty: 3 }] })]),
    ],
  );

  test('lists what came and left, on one day the purchase on top', () => {
    // "ayer" can't be read as a date, so that sale comes last. "two lines" counts 12 and not 13,
    // since a document enters with its first line of the SKU.
    expect(movements.map(({ id, cantidad }) => `${id} ${cantidad}`)).toEqual([
      'V-in a combo 6',
      'C-older 10',
      'V-same day 5',
      'V-two lines 12',
      'C-first 30',
      'V-undated 1',
    ]);
    expect(movements[1]?.precio).toBe(700);
  });

  test('ends on the present stock, on one day the sale on top', () => {
    const rows = buildKardexBalance(movements, 40);
    // Read downwards, each sale is added back and each purchase taken off: 40 + 6 = 46, + 5 = 51,
    // - 10 = 41, + 12 = 53, - 30 = 23.
    expect(rows.map(({ saldo }) => saldo)).toEqual([40, 46, 51, 41, 53, 23]);
    expect(rows[0]?.subtipo).toBe('VENTA');
  });
});

describe('the forecast', () => {
  const now = Date.parse('2025-06-30T15:00:00Z');
  const forecast = (stock: number, orders: Pedido[]) =>
    computeProductForecast(
      { sku: 'A', stock },
      orders,
      buildProductMovements('A', [], orders),
      now,
    );
  // Ninety days, begun by another product: 20 units a month.
  const quarter = (recent: number) => [
    sale('other', '2025-04-01', [line('B', 1)]),
    sale('old', '2025-04-20', [line('A', 50 - recent), line('A', 5)]),
    sale('undated', '', [line('A', 5)]),
    sale('recent', '2025-06-30', [line('A', recent)]),
  ];

  // Product A sells 30 + 5 + 5 + 20 = 60 units in three months, the undated five included. That
  // makes 20 a month, 5 a week and 0.7 a day.
  test('spreads every line over the span of all dated orders', () => {
    expect(forecast(10, quarter(20))).toMatchObject({
      vSem: 5,
      vDia: 0.7,
      dias: 15,
      tend: 0,
      reorden: 20,
      sugerido: 10,
    });
  });

  // A single order spans no time, so the span is raised to one month and the rate is 1 unit a
  // month.
  const lastSold = (fecha: string) => [sale('only', fecha, [line('A', 1)])];
  const SLOW = 'Ventas lentas: -100% vs promedio histórico';
  // The cases sit on the limits: 15 days still count as low, and 30 idle days don't alert while 31
  // do. Negative stock reads as urgent with sales and as sold out without them.
  test.each([
    [10, quarter(20), ['Alerta - Inventario bajo (15 dias)', 'Alcanzo punto de reorden (20 uds)']],
    [100, quarter(30), ['Ventas aceleradas: +50% vs promedio histórico']],
    [0, quarter(15), ['AGOTADO - Stock en 0', 'Ventas lentas: -25% vs promedio histórico']],
    [-2, quarter(20), ['URGENTE - Quedan -3 dias de inventario']],
    [-2, [], ['AGOTADO - Stock en -2']],
    [5, [], []],
    [5, lastSold('2025-05-31'), [SLOW]],
    [5, lastSold('2025-05-30'), [SLOW, 'Sin ventas hace 31 dias']],
  ])('alerts, case %#: stock %i', (stock, orders, texts) => {
    expect(forecast(stock, orders).alertas.map(({ m }) => m)).toEqual(texts);
  });
});

describe('the scope', () => {
  // NAMED bears the route's name in other case, without its accent and with spaces around it.
  // INSIDE has a latitude written with a decimal comma. LISTED is found by its document id instead
  // of its code.
  const clients = [
    aClient({ codigo: 'NAMED', ruta: ' ruta ibague norte ' }),
    aClient({ codigo: 'INSIDE', lat: '4,5', lng: -75.5 }),
    aClient({ codigo: 'LISTED', id: 'doc-7' }),
  ];
  const orders = [
    ...['NAMED', 'INSIDE', 'LISTED', 'GONE'].map((id) => anOrder({ id, clienteId: id })),
    anOrder({ id: 'void', clienteId: 'NAMED', estado: 'Anulado' }),
  ];

  test('of a route takes its stops, clients or not, and those who bear its name', () => {
    // The stop "gone" has to match the order's "GONE" in spite of case, though no client has that
    // code.
    const route = readRoute('r', {
      nombre_ruta: 'Ruta Ibagué Norte',
      zona: 'Centro',
      clientes_ordenados: [{ codigo: 'gone' }],
    });
    const { validOrders, label, banner } = routeScope(route, clients, orders);
    expect(validOrders.map(({ id }) => id)).toEqual(['NAMED', 'GONE']);
    expect(label).toBe('Sin fecha · Ruta Ibagué Norte · Centro');
    expect(banner?.subtitle).toBe('1 clientes • 2 pedidos historicos • Centro');
  });

  test('of a zone takes the clients inside it and those it lists, but no unknown code', () => {
    // INSIDE, at 4.5 and -75.5, lies within this triangle. GONE is listed too, but stays out
    // because no client bears the code.
    const zone = readZone('z', {
      clientes_incluidos: ['DOC-7', 'GONE'],
      coordenadas: [
        { lat: 4, lng: -76 },
        { lat: 4, lng: -75 },
        { lat: 6, lng: -75.5 },
      ],
    });
    const { validOrders } = zoneScope(zone, clients, orders);
    expect(validOrders.map(({ id }) => id)).toEqual(['INSIDE', 'LISTED']);
  });

  test('offers the latest routes first, then by name, and none without a name', () => {
    // "éxito" ties with "Sur" only if `fecha_vigencia` goes before `fecha`; the name then decides,
    // with accent and case ignored. The blank name is dropped despite the latest date.
    const routes = [
      { nombre_ruta: 'Antigua' },
      { nombre_ruta: 'Sur', fecha: '2025-06-02' },
      { nombre_ruta: ' ', fecha: '2025-06-09' },
      { nombre_ruta: 'éxito', fecha: '2025-01-01', fecha_vigencia: '2025-06-02' },
    ].map((stored) => readRoute('r', stored));
    expect(routeChoicesOf(routes).map(({ nombre_ruta }) => nombre_ruta)).toEqual([
      'éxito',
      'Sur',
      'Antigua',
    ]);
  });
});

describe('who buys what', () => {
  // The lower-case "c-1" must join the buyer C-1 of the first order.
  const orders = [
    sale('1', '2025-06-09', [line('A', 5), line('A', 1), line('B', 2, { subtotal: 0 })]),
    sale('2', '2025-06-02', [line('A', 3)], { clienteId: 'c-1' }),
    sale('3', '2025-06-03', [line('A', 9)], { clienteId: 'C-2' }),
    sale('4', '2025-06-12', [line('A', 30, RETURN)], { clienteId: 'C-3' }),
  ];

  test('buyers count with the first line of each order, and a return makes none', () => {
    const route = readRoute('r', { clientes_ordenados: [{ codigo: 'C-2', ciudad: 'Ibagué' }] });
    // C-1 has 5 + 3 = 8 units; the second line of order 1 isn't added. The zone comes from the
    // route's stop for C-2 and from the client record for C-1.
    expect(buildProductBuyers('A', orders, [aClient({ ruta: 'Norte' })], route)).toMatchObject([
      { id: 'C-2', qty: 9, zona: 'Ibagué' },
      { id: 'C-1', qty: 8, total: 8000, pedidos: 2, ultima: '2025-06-09', zona: 'Norte' },
    ]);
  });

  test('a companion needs a rounded tenth of the orders', () => {
    // B is in 2 of 21 orders, 9.5 percent, which rounds to the 10 it needs. Each RARE product is
    // in one, about 5 percent.
    const many = Array.from({ length: 21 }, (_, place) =>
      sale(`${place}`, '', [line('A', 1), line(place < 2 ? 'B' : `RARE-${place}`, 1)]),
    );
    expect(buildRelatedProducts('A', many)).toMatchObject([{ sku: 'B', cnt: 2, pct: 10 }]);
  });

  test('the Pareto counts every sold line, and values one without a subtotal by its price', async () => {
    const { rows, summary } = await buildProductPareto(
      orders,
      [aProduct({ presentacion: 'Caja' })],
      new AbortController().signal,
    );
    // A sells 5 + 1 + 3 + 9 = 18 units. B has a subtotal of 0, so 2 × 1000 = 2000 stands in, a
    // tenth of the 20,000 sold.
    expect(rows).toMatchObject([
      { sku: 'A', presentacion: 'Caja', totalUnidades: 18, pedidosCount: 3, acumuladoPct: 90 },
      { sku: 'B', totalVenta: 2000, participacionPct: 10, acumuladoPct: 100 },
    ]);
    // The return of 12 June doesn't count as the last sale, though its order is among the four
    // considered.
    expect(rows[0]?.ultimaVenta).toBe('2025-06-09');
    expect(summary).toMatchObject({ totalVenta: 20_000, pedidosConsiderados: 4 });
  });
});
