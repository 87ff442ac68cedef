import { expect, test } from 'vitest';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { orderValue } from '@/kpi/engine/metrics/deliveries/deliveryOutcome';
import { summarizeManifest } from '@/kpi/engine/metrics/deliveries/manifestSummary';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { aManifest, anOrder, anOrderLine } from '@/testing/sampleRecords';

const order = (id: string, estado: string, precio: number, fields: Partial<Pedido> = {}) =>
  anOrder({ id, estado, fecha: '2025-03-10', items: [anOrderLine({ qty: 2, precio })], ...fields });

const peds = [
  order('whole', 'ENTREGADO', 1),
  order('late', 'Facturado', 1, { entregaInfo: { reprogramado: true } }),
  order('part', 'EN RUTA', 50, { entregaInfo: { status: 'Entregado parcial' } }),
  order('again', 'ENTREGADO', 500, { entregaInfo: { status: 'Reenvío' } }),
  order('void', 'Anulado', 5000),
  order('waiting', 'PENDIENTE', 1, { registroEntrega: { estadoFinal: 'NO_ENTREGADO' } }),
];

const finished = (fields: Partial<ManifiestoEntrega>) =>
  aManifest({ estado: 'FINALIZADO', fecha: '2025-03-10', ...fields });

const withoutData = [
  finished({}),
  finished({ estado: 'EN_CURSO', totalPedidosRuta: 7 }),
  finished({ fecha: '2025-04-01', totalPedidosRuta: 7 }),
];

const withData = [
  ...withoutData,
  finished({ totalPedidosRuta: 2, pedidosIds: ['whole', 'again'] }),
  finished({
    fecha: { seconds: Date.parse('2025-03-31T23:00') / 1000 },
    totalPedidosRuta: 8,
    entregadosTotal: 5,
    entregadosParcial: 2,
    parcialesValor: 900,
    reenviosConteo: 1,
    puntualesTotal: 5,
    piezasTotalesEntregadas: 40,
  }),
];

test.each([
  ['des_total_pedidos_manifiesto', 0, 10],
  ['des_pedidos_entregados', 3, 8],
  ['des_conteo_perfectas', 2, 6],
  ['des_entrega_perfecta', 40, 60],
  ['des_conteo_puntuales', 2, 6],
  ['des_puntualidad', 200 / 3, 75],
  ['des_reenvio_count', 2, 2],
  ['des_reenvio_pct', 20, 20],
  ['des_parciales_count', 1, 2],
  ['des_parciales_pct', 20, 20],
  ['des_parciales_valor', 100, 900],
  ['des_bultos_promedio', 2, 5],
  ['des_tasa_rechazo', 20, 20],
  ['des_total_devoluciones', 1, 1],
  ['des_valor_devoluciones', 10_000, 10_000],
])('%s is %s by the orders and %s with manifests', (key, byOrders, byManifests) => {
  const march = { startDate: '2025-03-01', endDate: '2025-03-31' };
  expect(kpiEngine.calculate(key, march)).toBe(0);
  expect(kpiEngine.calculate(key, { ...march, peds, manifiestos: withoutData })).toBe(byOrders);
  expect(kpiEngine.calculate(key, { ...march, peds, manifiestos: withData })).toBe(byManifests);
});

test.each<[string, Partial<ManifiestoEntrega>, object]>([
  [
    'counters alone',
    { totalPedidosRuta: 11, entregadosTotal: 8, entregadosParcial: 2, noEntregados: 1 },
    { total: 11, delivered: 10, failed: 1, perfect: 8, punctual: 10, parcialesConteo: 2 },
  ],
  [
    'the larger of stored and counted, figure by figure',
    {
      pedidosIds: ['again', 'waiting', 'void', 'not loaded'],
      reenviosConteo: 1,
      reenviosValor: 7000,
      anuladosConteo: 3,
    },
    {
      total: 4,
      failed: 5,
      reenviosConteo: 2,
      reenviosValor: 7000,
      anuladosConteo: 3,
      anuladosValor: 10_000,
      devolucionesValor: 11_002,
    },
  ],
  [
    'an embedded order goes before the one of the list',
    { pedidos: [{ id: 'whole', estado: 'RECHAZADO', total: '12.500' }, { pedidoId: 'late' }] },
    { total: 2, delivered: 0, failed: 1, anuladosValor: 12_500 },
  ],
  [
    'only a percentage is stored',
    { pedidosTotales: 10, porcentajeEfectividad: 75 },
    { delivered: 8, failed: 2, perfect: 0, punctual: 8 },
  ],
  [
    'a stored 0 ends the search, a text without a number doesn’t',
    { anuladosConteo: 0, rechazados: 4, valorAnulados: 'N/A', valorRechazado: '$ 3.000' },
    { total: 4, failed: 4, anuladosConteo: 0, anuladosValor: 3000 },
  ],
])('a manifest’s summary: %s', (_, manifest, expected) => {
  const byId = new Map(peds.map((listed) => [listed.id, listed]));
  expect(summarizeManifest(manifest, byId)).toMatchObject(expected);
});

test('an order is worth its lines, else its first total above 0', () => {
  const items = [
    anOrderLine({ subtotal: 900 }),
    anOrderLine({ subtotal: 0, cantidad: 3, precio: 20 }),
  ];
  expect(orderValue({ items, total: 1 })).toBe(960);
  expect(orderValue({ items: [], total: 0, valorTotal: '1.234,5', montoTotal: 9 })).toBe(1234.5);
});
