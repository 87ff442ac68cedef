import { expect, test } from 'vitest';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { computeManifestCardFigures } from '@/dispatch/history/manifestCardFigures';
import { anOrder } from '@/testing/sampleRecords';

const orderOf = (id: string, total: number, more: object = {}) =>
  anOrder({ id, estado: 'EN RUTA', manifiestoId: 'M1', total, ...more });

const outcome = (status: string, more: object = {}) => ({
  entregaInfo: { status, manifiestoId: 'M1' },
  ...more,
});
const line = (asked: number, given: number) => ({
  items: [{ precio: 5000, cantidadSolicitada: asked, cantidadEntregada: given }],
  recaudo: { monto: '30.000,00' },
});

const orders = [
  orderOf('road', 100_000),
  orderOf('paid', 80_000, {
    estado: 'ENTREGADO',
    ...outcome('ENTREGADO_TOTAL', { registroEntrega: { recaudo: { monto: 75_000 } } }),
  }),
  orderOf('part', 50_000, {
    estado: 'ENTREGADO',
    ...outcome('ENTREGADO_PARCIAL', { registroEntrega: line(10, 6) }),
  }),
  orderOf('again', 40_000, { estado: 'EN RUTA', manifiestoId: 'M2', ...outcome('REENVIO') }),
  orderOf('invoiced again', 40_000, {
    estado: 'FACTURADO',
    manifiestoId: '',
    ...outcome('REENVIO'),
  }),
  orderOf('refused', 20_000, { estado: 'RECHAZADO', ...outcome('RECHAZADO') }),
  orderOf('moved', 999_000, { manifiestoId: 'M2' }),
];
const ordersById = new Map(orders.map((order) => [order.id, order]));
const manifestOf = (more: Partial<ManifiestoEntrega>) =>
  ({
    id: 'M1',
    estado: 'EN_CURSO',
    pedidosIds: [...ordersById.keys(), 'unknown'],
    gastoGasolina: 9000,
    costoPeajes: 7000,
    ...more,
  }) as ManifiestoEntrega;

test('an open run is told by its orders', () => {
  expect(computeManifestCardFigures(manifestOf({ recaudoTotal: 5 }), ordersById)).toMatchObject({
    traza: 8,
    counted: 7,
    delivered: 2,
    resent: { count: 2, value: 80_000 },
    annulled: { count: 1, value: 20_000 },
    partial: { count: 1, value: 20_000 },
    recaudo: 100_000 + 75_000 + 30_000,
    gasolina: 9000,
  });
});

test('a closed run is told by what the close has stored, and by the expenses in the books', () => {
  const closed = manifestOf({
    estado: 'FINALIZADO',
    recaudoTotal: 0,
    reenviosConteo: 3,
    reenviosValor: 60_000,
    pagoBase: 20_000,
    tarifaCantidad: 4200,
    tarifaKm: 8000,
    tarifaBase: 1,
  });
  const booked = { gasolina: 8000, peajes: 0 };
  expect(computeManifestCardFigures(closed, ordersById, booked)).toMatchObject({
    recaudo: 0,
    resent: { count: 3, value: 60_000 },
    annulled: { count: 1, value: 20_000 },
    pago: 32_200,
    ...booked,
  });
});

test('a run whose orders are not loaded shows what it has stored', () => {
  const figures = computeManifestCardFigures(manifestOf({ recaudoTotal: 500 }), new Map());
  expect(figures).toMatchObject({ recaudo: 500, counted: 8, delivered: 0 });
});
