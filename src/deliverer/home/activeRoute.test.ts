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
import { aManifest, anOrder } from '@/testing/sampleRecords';

const manifiesto = aManifest({ porcentajeRecaudo: 2, pagoBase: 10_000 });
const order = (fields: Partial<Pedido> = {}) =>
  anOrder({
    estado: 'EN RUTA',
    manifiestoId: manifiesto.id,
    total: 50_000,
    updatedAt: 1000,
    ...fields,
  });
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
  const delivered = withResult(load([order()]), toDeliveryStop(order(), new Map()), paid);
  expect(delivered.manifest.tarifaCantidad).toBe(0);
  const reloaded = load([order()], delivered);
  expect(stopsOf(reloaded)).toMatchObject([paid]);
  expect(reloaded.manifest).toMatchObject({ recaudoTotal: 40_000, tarifaCantidad: 800 });

  const voided = order({
    estado: 'ANULADO',
    updatedAt: 2000,
    registroEntrega: { recaudo: { monto: 40_000 } },
  });
  expect(load([voided], reloaded).manifest.recaudoTotal).toBe(0);
});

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
  const recaudo = { monto: 40_000, metodo: 'EFECTIVO', montoEfectivo: 0 };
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
  expect(computeDeliveryDayStats(stops, route.manifest)).toMatchObject({
    reenvios: 1,
    anulados: 1,
    recaudoEfectivo: 40_000,
    porcentajeEfectividad: 30,
    gananciaEstimada: 3240,
  });
});
