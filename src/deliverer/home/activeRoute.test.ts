/*
 * Checks how a deliverer's route merges three sources: the orders of the last load, the results
 * recorded on the phone, and the app's own list of orders. Sample orders go through `loadedRoute`
 * and `routeStops`, and the resulting stops feed the pay and the day's figures. The order
 * versions, set through `updatedAt`, decide which copy wins.
 */
import { expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import { computeDeliveryDayStats, progressChip } from '@/deliverer/day/deliveryDayStats';
import {
  type ActiveRoute,
  loadedRoute,
  routeStops,
  type StopResult,
  withResult,
} from '@/deliverer/home/activeRoute';
import { toDeliveryStop } from '@/deliverer/home/deliveryStop';
import { withEarnedPay } from '@/deliverer/home/manifestFigures';
import { manifestPayTotal } from '@/dispatch/pay-schemes/payRules';
import { aManifest, anOrder } from '@/testing/sampleRecords';

/**
 * With 2 percent of the collected money, 40,000 pesos collected earn 800.
 */
const manifiesto = aManifest({ porcentajeRecaudo: 2, pagoBase: 10_000 });
/**
 * Pending and dispatched with this manifest at version 1000 unless a test overrides it, so 500 is
 * an older copy and 2000 a newer one.
 */
const order = (fields: Partial<Pedido> = {}) =>
  anOrder({
    estado: 'EN RUTA',
    manifiestoId: manifiesto.id,
    total: 50_000,
    updatedAt: 1000,
    ...fields,
  });
/**
 * Passing `before` keeps its recorded results, since the manifest id stays the same.
 */
const load = (pedidos: Pedido[], before: ActiveRoute | null = null) =>
  loadedRoute({ manifiesto, pedidos }, before);
const stopsOf = (route: ActiveRoute, listed: Pedido[] = []) => routeStops(route, listed, new Map());

const paid: StopResult = {
  estado: 'ENTREGADO',
  estadoDetallado: 'ENTREGADO_PARCIAL',
  total: 40_000,
  recaudoMetodo: 'EFECTIVO',
  montoRecaudado: 40_000,
  montoRecaudadoEfectivo: 40_000,
  montoRecaudadoTransferencia: 0,
};

test('a delivery outlasts a load with the old order, and gives way to a newer one', () => {
  // The result is stored with version 1000, taken from the stop it was recorded on.
  const delivered = withResult(load([order()]), toDeliveryStop(order(), new Map()), paid);
  // The reload brings version 1000 again, which isn't above the recorded 1000, so the phone's
  // result still covers the order.
  const reloaded = load([order()], delivered);
  expect(stopsOf(reloaded)).toMatchObject([paid]);
  const voided = order({ estado: 'ANULADO', updatedAt: 2000 });
  expect(stopsOf(load([voided], reloaded))).toMatchObject([{ estado: 'ANULADO' }]);
  // Only the list carries this copy. It wins over the recorded delivery because it is 'EN
  // TRANSITO' and 3000 is above both the loaded and the recorded version.
  const putBack = order({ estado: 'EN TRANSITO', updatedAt: 3000 });
  expect(stopsOf(reloaded, [putBack])).toMatchObject([{ estado: 'EN TRANSITO' }]);
});

test('the pay grows with the money that is collected', () => {
  // 1600 is the pay promised for everything: 2 percent of 50,000 + 30,000. `withEarnedPay` must
  // replace both fields, or the promise would show before any money is collected.
  const shareAlone = { ...manifiesto, pagoBase: 0, tarifaCantidad: 1600, tarifaBase: 1600 };
  const shareOf = (...orders: Pedido[]) =>
    manifestPayTotal(withEarnedPay(shareAlone, stopsOf(load(orders))));
  const [first, second] = [order({ id: 'a' }), order({ id: 'b', total: 30_000 })];
  expect(shareOf(first, second)).toBe(0);
  const registroEntrega = { recaudo: { monto: 40_000 } };
  const inPart = { estado: 'ENTREGADO', entregaInfo: { status: 'ENTREGADO_PARCIAL' } };
  // Only the first stop counts: 40,000 * 2 / 100 = 800. The second is still pending and adds 0.
  expect(shareOf({ ...first, ...inPart, registroEntrega }, second)).toBe(800);
  // A voided order earns nothing, even with 40,000 in its record.
  expect(shareOf({ ...first, estado: 'ANULADO', registroEntrega }, second)).toBe(0);
  // Sent out again: the money of its first trip is another run's.
  expect(shareOf({ ...first, registroEntrega })).toBe(0);
});

// Cases three and four leave no stop: one order has no manifest and is neither handled nor on the
// road, the other names a different manifest.
test.each<[string, Partial<Pedido>, number[]]>([
  ['an edit shows', { total: 30_000, updatedAt: 2000 }, [30_000]],
  ['an older copy does not', { total: 30_000, updatedAt: 500 }, [50_000]],
  ['taken back by the office', { estado: 'FACTURADO', manifiestoId: null, updatedAt: 2000 }, []],
  ['given to another run', { manifiestoId: 'm-2', updatedAt: 2000 }, []],
])('a pending stop follows the list: %s', (_, fields, totals) => {
  expect(stopsOf(load([order()]), [order(fields)]).map(({ total }) => total)).toEqual(totals);
});

test('the figures and chips of a day', () => {
  const outcome = (id: string, estado: string, status: string, fields: Partial<Pedido> = {}) =>
    order({ id, estado, entregaInfo: { status }, ...fields });
  // The 0 in `montoEfectivo` is a stored value, so `toDeliveryStop` keeps it instead of falling
  // back to `monto`. The day's cash is still expected to be 40,000.
  const recaudo = { monto: 40_000, metodo: 'EFECTIVO', montoEfectivo: 0 };
  // Order 'd' has lost its manifest but stays a stop because its outcome counts as handled. Order
  // 'e' has the same outcome, yet is pending because it travels again.
  const route = load([
    outcome('a', 'ENTREGADO', 'ENTREGADO_TOTAL', { registroEntrega: { recaudo } }),
    outcome('b', 'ENTREGADO', 'ENTREGADO_PARCIAL'),
    outcome('c', 'ENTREGADO', 'RECHAZADO'),
    outcome('d', 'FACTURADO', 'NO_ENTREGADO', { manifiestoId: null }),
    outcome('e', 'EN_RUTA', 'NO_ENTREGADO'),
  ]);
  const stops = stopsOf(route);
  expect(stops.map((stop) => progressChip(stop).label)).toEqual([
    'Entregado',
    'Entrega parcial',
    'Anulado',
    'Reenvío',
    'Pendiente',
  ]);
  // The share is 800, which with the base pay of 10,000 makes 10,800; the expected 3240 is 30
  // percent of that.
  expect(computeDeliveryDayStats(stops, withEarnedPay(route.manifest, stops))).toMatchObject({
    reenvios: 1,
    anulados: 1,
    recaudoEfectivo: 40_000,
    porcentajeEfectividad: 30,
    gananciaEstimada: 3240,
  });
});
