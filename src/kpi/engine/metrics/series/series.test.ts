/*
 * Checks the chart series of the KPI engine by calculating them on small sets of orders and
 * comparing the text that comes out. A series is one string with a line per point, "label::value",
 * followed by JSON detail in the richer charts; `linesOf` splits it and `pointsOf` parses it. A
 * point's detail can carry a `lazyDetailRef`, which `open` exchanges for the records behind the
 * point. The expected figures depend on the order dates and on a present day in mid-October 2025,
 * so moving either changes many of them at once.
 */
import { describe, expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import type { ChartPointDetail } from '@/kpi/engine/chart/chartPoint';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { getChartDrilldown, registerDrilldown } from '@/kpi/engine/metrics/series/chartDrilldown';
import { seriesLine } from '@/kpi/engine/metrics/series/chartSeriesText';
import { aSale, aSeller, october, standInMidOctober } from '@/testing/sampleIndicators';
import { aClient, anOrderLine, aProduct, aVisit } from '@/testing/sampleRecords';

standInMidOctober();

const linesOf = (key: string, context: KpiContext) =>
  String(kpiEngine.calculate(key, context)).split('\n');

/** Each point as "label=value" with its detail. */
function pointsOf(key: string, context: KpiContext): (ChartPointDetail & { point: string })[] {
  return linesOf(key, context).map((line) => {
    // The detail is JSON and may itself contain "::", so everything after the second separator is
    // joined again before parsing. A point without detail is read as an empty object.
    const [label, value, ...detail] = line.split('::');
    return { point: `${label}=${value}`, ...JSON.parse(detail.join('::') || '{}') };
  });
}

const open = (point: ChartPointDetail | undefined) => getChartDrilldown(point?.lazyDetailRef ?? '');

const line = (sku: string, qty: number, precio: number) => anOrderLine({ sku, qty, precio });

// A label must not produce a separator of its own. "Ruta:" gets a space, because "Ruta:::-0.5"
// would split into "Ruta" and ":-0.5". The value 1e-7 is written out as a plain decimal.
test.each([
  ['Arroz::Premium\nx 12', 1234, 'Arroz - Premium x 12::1234'],
  ['Ruta:', -0.5, 'Ruta: ::-0.5'],
  ['Resto', 1e-7, 'Resto::0.0000001'],
])('the line of %j can be read back', (label, value, text) => {
  expect(seriesLine(label, value)).toBe(text);
});

describe('series of the calendar and top lists', () => {
  // The cancelled 4000 must appear in no figure, while the rejected 20 still counts as a sale and
  // also as October's one return. October is therefore 1 + 20 + 300 = 321.
  const peds = [
    aSale('10-15', 1, {
      ruta: 'Vieja',
      clienteNombre: 'Supermercado La Gran Esquina',
      items: [line('A', 2, 5)],
    }),
    aSale('10-09', 20, {
      clienteId: 'B',
      ruta: 'Sur',
      estado: 'RECHAZADO',
      items: [line('Z', 1, 3)],
    }),
    aSale('10-08', 300, { clienteId: 'B', vendedorNombre: 'María Fernanda Rojas' }),
    aSale('10-08', 4000, { estado: 'ANULADO' }),
    aSale('09-30', 50),
  ];
  const context = october(peds, {
    clientes: [aClient({ ruta: 'Norte', nombre_negocio: 'Supermercado La Gran Esquina' })],
    catalogo: [aProduct({ categoria: 'Granos' })],
    adminUsers: [aSeller('Ana', { salesQuota: 100 })],
  });

  // Weeks are counted back from 15 October, so 9 to 15 October holds 20 + 1 = 21 and the 300 of 8
  // October falls into the week before. Attainment against the quota of 100 is 50 for September;
  // October's 321 is expected as 150. Norte comes from the client record and outranks the order's
  // own route, Vieja.
  test.each([
    ['chart_ventas_semanal', 8, ['Semana 2 Oct::300', 'Semana 9 Oct::21']],
    ['ven_historico_semanal', 8, ['S7::300', 'S8::21']],
    ['chart_ventas_mensual', 12, ['Ago 2025::0', 'Sep 2025::50', 'Oct 2025::321']],
    ['chart_ventas_diario', 30, ['11 Oct::0', '14 Oct::0', '15 Oct::1']],
    ['chart_devoluciones_historico', 6, ['Sep::0', 'Oct::1']],
    ['chart_cumplimiento_historico', 6, ['Sep::50', 'Oct::150']],
    ['chart_rutas_comparativo', 3, ['Sin Ruta::300', 'Sur::20', 'Norte::1']],
    ['chart_clientes_top', 2, ['B::320', 'Supermercado La Gran...::1']],
    ['ven_historico_clientes', 2, ['Sin Nombre::320', 'Supermercado La Gr...::1']],
    ['ven_historico_vendedores', 2, ['María Fernanda ...::300', 'Sin Asignar::21']],
    ['chart_categorias_venta', 2, ['Granos::10', 'Sin Categoría::3']],
    [
      'chart_frecuencia_compra',
      5,
      ['2-3 compras::1', '4-6 compras::0', '7-10 compras::0', '+10 compras::0'],
    ],
  ])('%s', (key, count, lastLines) => {
    const lines = linesOf(key, context);
    expect(lines).toHaveLength(count);
    // Only the tail is compared, while the length check above covers the whole series. The
    // purchase bands, for instance, have five lines, of which the last four are listed.
    expect(lines.slice(-lastLines.length)).toEqual(lastLines);
  });

  test("the month's products go by units, less their returns", () => {
    // "a " and "A" are one product: 10 - 4 = 6 units and 1000 - 400 = 600. B has more returned
    // than sold and drops out. C has no quantity, so its units come from the subtotal: 50,000 /
    // 12,500 = 4.
    const sold = [
      line('a ', 10, 100),
      line('B', 1, 9),
      anOrderLine({ sku: 'C', qty: 0, precio: 12_500, subtotal: 50_000 }),
    ];
    const returned = [line('A', 4, 100), line('B', 2, 9)];
    const month = [
      aSale('10-01', 0, { items: sold }),
      aSale('10-02', 0, { items: returned, estado: 'DEVOLUCION' }),
    ];
    expect(
      pointsOf('chart_productos_top_mes', october(month, { catalogo: [aProduct()] })),
    ).toMatchObject([
      { point: 'Producto A=600', sku: 'A', unidades: 6, presentacion: 'Estandar' },
      { point: 'Producto C=50000', unidades: 4 },
    ]);
  });
});

describe('detailed series', () => {
  // The mix covers a client last seen in August (C-2), one who bought in September (the default
  // client), a first order in October (C-3), a return and a cancelled order. Ana is given
  // sometimes by id and sometimes by name in capitals, and both must lead to one seller.
  const peds = [
    aSale('08-05', 70, { clienteId: 'C-2', vendedorId: 'ana' }),
    aSale('09-20', 500, { vendedorId: 'ana', items: [line('A', 5, 100)] }),
    aSale('10-01', 800, {
      clienteId: 'C-3',
      vendedorNombre: 'ANA',
      items: [line('A', 2, 100), line('B', 1, 600)],
    }),
    aSale('10-02', 300, { vendedorId: 'ana', items: [line('A', 3, 100)] }),
    aSale('10-02', 100, {
      clienteId: 'C-2',
      vendedorNombre: 'Luis',
      estado: 'DEVOLUCION',
      items: [line('A', 1, 100)],
    }),
    aSale('10-03', 9000, { vendedorId: 'ana', estado: 'ANULADO', items: [line('B', 15, 600)] }),
  ];
  const company = (fields: KpiContext = {}) =>
    october(peds, {
      adminUsers: [aSeller('Ana', { salesQuota: 2200 })],
      catalogo: [aProduct({ categoria: 'Granos', costo: 70, stock_disponible: 12 })],
      clientes: [
        aClient({ segmento: 'Tiendas', zona: 'Norte' }),
        aClient({ codigo: 'C-3', nombre: 'Nueva', segmento: 'Hoteles' }),
      ],
      ...fields,
    });

  test("a seller's figures hold the period, its dates and lines everything", () => {
    const [ana, luis] = pointsOf('chart_historico_vendedores', company());
    // 800 + 300 = 1100 is half of the quota of 2200, and 1100 / 2 orders gives the average of 550.
    // Product B leads with 600 against 500 for A, yet the top category is that of A, as B has no
    // catalogue entry.
    expect(ana).toMatchObject({
      point: 'Ana=1100',
      cumplimiento: 50,
      pedidos: 2,
      clientesNuevos: 1,
      topCliente: 'Nueva',
      topProducto: 'Producto B',
      topCategoria: 'Granos',
      topSegmento: 'Hoteles',
      ticketPromedio: 550,
    });
    // August and September are included here although the point's value covers October alone. The
    // list opened below reaches back just as far, and the August order without lines still gets a
    // row.
    expect(ana?.seriesByDate?.map(({ amount }) => amount)).toEqual([70, 500, 800, 300]);
    expect(open(ana).map(({ productName }) => productName)).toEqual([
      'Pedido sin detalle',
      'Producto A',
      'Producto A',
      'Producto B',
      'Producto A',
    ]);
    expect(luis).toMatchObject({ point: 'Luis=100', meta: 0, zona: 'Sin Zona' });
    // Against the quotas of August to October.
    const [ofYear] = pointsOf('chart_historico_vendedores', company({ kpiPeriod: 'YEAR' }));
    // 70 + 500 + 800 + 300 = 1670 against three monthly quotas of 2200, which is 25% after
    // rounding.
    expect(ofYear).toMatchObject({ point: 'Ana=1670', meta: 6600, cumplimiento: 25 });
  });

  test('of two clients with one key, name and channel outweigh the id', () => {
    // Both clients answer to the order's client key, the first by its id regardless of case, the
    // second by its code. Without further hints the id wins; a matching name, compared without
    // accents or case, together with the channel turns the choice round.
    const clientes = [
      aClient({ id: 'c-1', codigo: 'X', segmento: 'Por id' }),
      aClient({ id: 'Y', nombre: 'Doña Ana', canal: 'TAT', segmento: 'Por código' }),
    ];
    const segmentFor = (order: Partial<Pedido>) =>
      pointsOf('chart_vendedores_ranking', october([aSale('10-01', 1, order)], { clientes }))[0]
        ?.topSegmento;
    expect(segmentFor({})).toBe('Por id');
    expect(segmentFor({ clienteNombre: 'Tienda DONA ANA', canal: 'tat' })).toBe('Por código');
  });

  test("the sales history is a client's own only on a client's card", () => {
    const visits = Array.from({ length: 12 }, () => aVisit({ fecha: '2025-10-03' }));
    const [ofSeller] = pointsOf(
      'chart_historico_ventas',
      company({ visits, forcedContextId: 'ana', forcedContextType: 'USER' }),
    );
    // Three orders over twelve visits give 25%. The mix goes by lines: three of the four are
    // product A, whereas in money A and B are equal at 600. Thursday has two of the three orders,
    // though Wednesday's single one is worth more.
    expect(ofSeller).toMatchObject({
      point: 'Oct 25=1200',
      strikeRate: '25% (3/12)',
      mixProductos: '75% Rentables / 25% Tráfico',
      diaMayorVenta: 'Jue',
      topVendedor: 'Ana',
    });
    expect(ofSeller?.transactions).toBeUndefined();
    expect(open(ofSeller)).toHaveLength(4);

    // The context is handed orders already narrowed to the client; `forcedContextId` names the
    // scope. The cancelled 9000 is among them and must stay out of October's transactions.
    const own = peds.filter(({ clienteId }) => clienteId === 'C-1');
    const catalogo = [aProduct({ presentacion: '500 g' })];
    expect(
      pointsOf(
        'chart_historico_ventas',
        company({ peds: own, catalogo, forcedContextId: 'C-1', kpiPeriod: 'YEAR' }),
      ),
    ).toMatchObject([
      { point: 'Sep 2025=500' },
      {
        point: 'Oct 2025=300',
        topProducto: 'Producto A - 500 g',
        unidades: 3,
        transactions: [{ amount: 300, orderId: 'p-10-02' }],
      },
    ]);
  });

  test('clients are new, kept or won back against the last month with orders', () => {
    const [month, ...others] = pointsOf('chart_historico_clientes', company());
    expect(others).toEqual([]);
    // C-3 is new, and C-2 bought in August but not in September, so it is won back. September's
    // only client bought again, hence 100% retention.
    expect(month).toMatchObject({
      point: 'Oct 25=3',
      clientesNuevos: 1,
      clientesRecuperados: 1,
      tasaRetencion: '100%',
      clienteTop: 'Nueva',
      clienteBajo: 'C-2',
      numericValue: 1200,
    });
    expect(open(month)).toHaveLength(3);
    // With September gone, August becomes the month to compare with. C-2 now counts as kept
    // instead of won back, and the default client joins C-3 as new.
    const withoutSeptember = october(peds.filter(({ fecha }) => !fecha?.startsWith('2025-09')));
    expect(pointsOf('chart_clientes_activos', withoutSeptember)).toMatchObject([
      { clientesNuevos: 2, clientesRecuperados: 0, tasaRetencion: '100%' },
    ]);
  });

  test('segments have new clients only in a period with a start', () => {
    const points = pointsOf('chart_segmentos', company());
    expect(points).toMatchObject([
      { point: 'Hoteles=800', clientesNuevos: 1 },
      { point: 'Tiendas=300', clientesNuevos: 0, zona: 'Norte' },
      { point: 'Sin Segmento=100' },
    ]);
    expect(open(points[1])).toMatchObject([{ clientName: 'Tienda', amount: 300 }]);
    // A client is new when nothing was bought before the period began. All time has no beginning,
    // so each segment must show 0.
    expect(
      pointsOf('chart_segmentos', company({ kpiPeriod: 'ALL_TIME' })).map(
        (point) => point.clientesNuevos,
      ),
    ).toEqual([0, 0, 0]);
  });

  test("a product's returns count with a minus, and it shows its stock", () => {
    const [first, second] = pointsOf('chart_historico_productos', company());
    expect(first).toMatchObject({
      point: 'B=600',
      categoria: 'Sin categoría',
      totalHistoricoProductos: 2,
    });
    // 2 + 3 - 1 = 4 units and 200 + 300 - 100 = 400. Opening the point also lists the 5 units of
    // September, which the value leaves out.
    expect(second).toMatchObject({
      point: 'Producto A=400',
      unidades: 4,
      stock: 12,
      topVendedor: 'Ana',
      topCliente: 'Tienda',
      topMes: 'Oct',
    });
    expect(open(second).map(({ units }) => units)).toEqual([5, 2, 3, -1]);
  });

  test('deliveries go by day up to 45 days, and an unlikely delivery time is not averaged', () => {
    // The first delivery takes 12 hours, from 18:00 to 06:00 the next day. The second arrives two
    // months later and would swamp the average, so it must not enter it. The returned and the
    // cancelled order make 2 of 6, or 33%.
    const deliveries = [
      aSale('10-01', 0, {
        hora: '18:00',
        entregaInfo: { fechaEntrega: '2025-10-02T06:00:00', entregadorId: 'jorge' },
      }),
      aSale('10-01', 0, {
        entregaInfo: { fechaEntrega: '2025-12-02T06:00:00', reprogramado: true },
      }),
      ...['Despachado', 'Devolución', 'ANULADO', 'EN RUTA'].map((estado) =>
        aSale('10-01', 0, { estado }),
      ),
    ];
    // 1 October to 14 November is exactly 45 days counting both ends (31 + 14), so points are
    // still days. One day more, below, switches to months.
    expect(
      pointsOf('chart_entregas_tendencia', october(deliveries, { endDate: '2025-11-14' })),
    ).toMatchObject([
      {
        point: '01 Oct=3',
        pedidos: 6,
        pedidosATiempo: 1,
        tasaRechazo: '33%',
        tiempoPromedio: '12.0h',
        topRepartidor: 'jorge',
        topMotivosDevolucion: 'Sin Motivo',
      },
    ]);
    expect(
      pointsOf('chart_historico_entregas', october(deliveries, { endDate: '2025-11-15' })),
    ).toMatchObject([{ point: 'Oct 25=3' }]);
  });

  test.each([
    'historico_vendedores',
    'historico_ventas',
    'historico_clientes',
    'segmentos',
    'historico_productos',
    'historico_entregas',
    'productos_top_mes',
  ])('%s without orders is one empty point', (name) => {
    expect(linesOf(`chart_${name}`, october([]))).toEqual(['Sin datos::0']);
  });
});

describe('opening a point', () => {
  test('finds the best of 300 products, in the scope that was shown last', async () => {
    // With 300 products there are more points than the 240 single keys that the drilldown store
    // keeps, yet the best one must still open.
    const others = Array.from({ length: 299 }, (_, place) => line(`P-${place}`, 1, 1));
    const own = aSale('10-01', 0, { vendedorNombre: 'Ana', items: [line('A', 1, 50), ...others] });
    const global = october([
      own,
      aSale('10-02', 0, { vendedorNombre: 'Luis', items: [line('A', 1, 50)] }),
    ]);
    const ofAna = { ...global, peds: [own], forcedContextId: 'ana' };
    const sellersShown = (context: KpiContext) =>
      open(pointsOf('chart_historico_productos', context)[0]).map(
        ({ salespersonName }) => salespersonName,
      );

    // Both scopes are calculated side by side in slices, so their work may interleave. Afterwards,
    // showing a scope again must make its points open that scope's records, not those of whichever
    // finished last.
    await Promise.all(
      [ofAna, global].map((context) =>
        kpiEngine.calculateInSlices('chart_historico_productos', context),
      ),
    );
    expect([ofAna, global, ofAna].map(sellersShown)).toEqual([['Ana'], ['Ana', 'Luis'], ['Ana']]);
  });

  test('runs a resolver once, and single keys give way to the next 240', () => {
    const records = () => [{ date: '2025-10-01', amount: 1, units: 1 }];
    registerDrilldown('first', records);
    // `records` builds a new array on every call, so the same reference twice proves that the
    // resolver ran once.
    expect(getChartDrilldown('first')).toBe(getChartDrilldown('first'));
    // Keys "0" to "239" fill the 240 places and push out "first", the earliest; "0" survives
    // because only one had to go.
    for (let key = 0; key < 240; key += 1) registerDrilldown(String(key), records);
    expect(getChartDrilldown('first')).toEqual([]);
    expect(getChartDrilldown('0')).toHaveLength(1);
  });
});
