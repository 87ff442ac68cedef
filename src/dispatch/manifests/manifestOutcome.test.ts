import { expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import {
  computeManifestOutcome,
  type ManifestOutcome,
  readDeliveryAmount,
  takeBackToRun,
} from '@/dispatch/manifests/manifestOutcome';
import { anOrder, anOrderLine } from '@/testing/sampleRecords';

test.each([
  ['12.500', 12_500],
  ['12,500', 12_500],
  ['12.5', 12.5],
  ['$ 1.250,50', 1250.5],
  ['1,250.5', 1250.5],
  ['1.250,505', 1_250_505],
  ['1.234.567', 1_234_567],
  ['-3000', -3000],
  ['sin dato', 0],
  [undefined, 0],
  [Number.NaN, 0],
  [0.5, 0.5],
])('the amount %s is %d', (text, pesos) => {
  expect(readDeliveryAmount(text)).toBe(pesos);
});

const order = (estado: string, status: string, more: object = {}) =>
  anOrder({
    estado,
    total: 100,
    items: [anOrderLine({ qty: 3 })],
    entregaInfo: { status },
    ...more,
  });
const full = order('ENTREGADO', 'ENTREGADO_TOTAL');

type Case = [situation: string, orders: Pedido[], expected: Partial<ManifestOutcome>];

test.each<Case>([
  [
    'two in full, one in part, one to be delivered again',
    [full, full, order('ENTREGADO', 'ENTREGADO_PARCIAL'), order('No entregado', 'NO_ENTREGADO')],
    {
      ...{ entregadosTotal: 2, perfectasTotal: 2, entregadosParcial: 1, noEntregados: 1 },
      ...{ efectividadPct: 63, porcentajeEfectividad: 63, piezasTotalesEntregadas: 9 },
      ...{ devolucionesConteo: 1, devolucionesValor: 100, reenviosValor: 100 },
    },
  ],
  [
    'one of three delivered orders was late',
    [full, full, order('ENTREGADO', 'ENTREGADO_TOTAL', { entregaInfo: { reprogramado: true } })],
    { entregadosTotal: 3, puntualesTotal: 2, puntualidadPct: 67 },
  ],
  [
    'an order can stand in two classes, and is returned once',
    [order('Anulado', 'Reenvío'), order('Rechazado', 'RECHAZADO')],
    {
      noEntregados: 1,
      rechazados: 2,
      anuladosValor: 200,
      devolucionesConteo: 2,
      efectividadPct: 0,
    },
  ],
  [
    'money of both kinds, told in either form',
    [
      order('ENTREGADO', '', {
        registroEntrega: { recaudo: { montoEfectivo: 30, montoTransferencia: '70' } },
      }),
      order('ENTREGADO', '', {
        registroEntrega: {
          recaudo: { monto: 100, metodo: 'MIXTO', desglose: { efectivo: 60, transferencia: 40 } },
        },
      }),
      order('FACTURADO', '', {
        registroEntrega: { recaudo: { monto: '1.000', metodo: ' transferencia ' } },
      }),
      order('RECHAZADO', '', { registroEntrega: { recaudo: { monto: 5, metodo: 'EFECTIVO' } } }),
    ],
    { recaudoTotal: 1200, recaudoEfectivoTotal: 90, recaudoTransferenciaTotal: 1110 },
  ],
  [
    'what a partial delivery left undelivered, with its lines and without',
    [
      order('ENTREGADO', 'PARCIAL', {
        registroEntrega: {
          items: [{ cantidadSolicitada: 10, cantidadEntregada: 6, precio: 8 }],
          recaudo: { monto: 48 },
        },
      }),
      order('ENTREGADO', 'PARCIAL', { registroEntrega: { recaudo: { monto: 70 } } }),
    ],
    { parcialesConteo: 2, parcialesValor: 200, parcialesDescuento: 62, recaudoTotal: 118 },
  ],
])('%s', (_, orders, expected) => {
  expect(computeManifestOutcome(orders, orders.length)).toMatchObject(expected);
});

test('an order that went out again counts as this run left it, or not at all', () => {
  const now = order('ENTREGADO', 'ENTREGADO_TOTAL', {
    registroEntrega: { recaudo: { monto: 900 } },
  });
  const record = { estadoFinal: 'ENTREGADO_PARCIAL', recaudo: { monto: 40, metodo: 'EFECTIVO' } };
  const orders = [
    takeBackToRun(now, record as Pedido['registroEntrega']),
    takeBackToRun(now, undefined),
  ];
  expect(computeManifestOutcome(orders, 2)).toMatchObject({
    ...{ entregadosTotal: 0, entregadosParcial: 1, rechazados: 0, noEntregados: 0 },
    ...{ recaudoTotal: 40, efectividadPct: 25 },
  });
});
