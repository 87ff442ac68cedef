/*
 * Checks the figures of a manifest's movement for an open run, a closed one and one without
 * orders. A shared set of orders covers a mixed payment, a partial delivery, a resend, a move to
 * another run and a repeated invoice, and goes through the real order lookup before the
 * calculation.
 */
import { expect, test } from 'vitest';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { getManifestOrders } from '@/dispatch/history/manifestOrders';
import { computeManifestMovement } from '@/dispatch/movement/manifestMovement';
import { anOrder } from '@/testing/sampleRecords';

/**
 * The last argument replaces whole fields and doesn't merge them: an entregaInfo given there also
 * drops the default delivery date.
 */
const delivered = (id: string, total: number, recaudo: object, more: object = {}) =>
  anOrder({
    id,
    estado: 'ENTREGADO',
    manifiestoId: 'M1',
    total,
    entregaInfo: {
      status: 'ENTREGADO_TOTAL',
      manifiestoId: 'M1',
      fechaEntrega: '2026-06-02T15:00:00Z',
    },
    registroEntrega: { recaudo },
    ...more,
  });

/**
 * The last two share an invoice number that differs in case alone. The lookup keeps the one that
 * still belongs to M1.
 */
const orders = [
  delivered('mixed', 100_000, { monto: 100_000, metodo: 'MIXTO', montoEfectivo: 60_000 }),
  delivered(
    'part',
    50_000,
    { monto: 30_000, metodo: 'transferencia ' },
    { entregaInfo: { status: 'ENTREGADO_PARCIAL', manifiestoId: 'M1' } },
  ),
  delivered(
    'resent',
    40_000,
    {},
    { manifiestoId: 'M2', entregaInfo: { status: 'REENVIO', manifiestoId: 'M1' } },
  ),
  // Taken off without an incident, and delivered on another run.
  delivered(
    'moved',
    70_000,
    { monto: 70_000, metodo: 'EFECTIVO' },
    {
      manifiestoId: 'M2',
      entregaInfo: { status: 'ENTREGADO_TOTAL', manifiestoId: 'M2' },
    },
  ),
  delivered('copy', 100_000, {}, { facturaNum: 'FV-1', manifiestoId: 'M2' }),
  delivered('original', 20_000, { metodo: 'EFECTIVO' }, { facturaNum: 'fv-1' }),
];
/**
 * Asked for 10 × 5000 = 50,000 and handed over 6 × 5000 = 30,000, which leaves a discount of
 * 20,000.
 */
const details = {
  part: {
    id: 'r',
    items: [{ precio: 5000, cantidadSolicitada: 10, cantidadEntregada: 6 }],
  },
} as unknown as Parameters<typeof computeManifestMovement>[2];

/**
 * Adds an id without a record, so that every run with the default list has one missing order.
 */
function follow(more: Partial<ManifiestoEntrega>) {
  const manifest = {
    id: 'M1',
    estado: 'EN_CURSO',
    pedidosIds: [...orders.map(({ id }) => id), 'deleted'],
    totalValorDeclarado: 280_000,
    ...more,
  } as ManifiestoEntrega;
  const found = getManifestOrders(manifest, new Map(orders.map((order) => [order.id, order])));
  return { found, movement: computeManifestMovement(manifest, found, details) };
}

test('the figures of an open run follow its orders', () => {
  const { found, movement } = follow({});
  expect(found.found.map(({ id }) => id)).toEqual(['mixed', 'part', 'resent', 'moved', 'original']);
  expect(found.own.map(({ id }) => id)).toEqual(['mixed', 'part', 'resent', 'original']);
  expect(found.missingIds).toEqual(['deleted']);
  // Seven ids are listed and four orders completed, "moved" among them: 4 / 7 gives 57 percent.
  // The money leaves "moved" out: 100,000 + 30,000 + 20,000 = 150,000. Cash is 60,000 of the mixed
  // payment plus 20,000; transfers are its other 40,000 plus 30,000.
  expect(movement).toMatchObject({
    listed: 7,
    completed: 4,
    progress: 57,
    recaudo: 150_000,
    efectivo: 80_000,
    transferencia: 70_000,
    delivered: { count: 3, value: 150_000 },
    resent: { count: 1, value: 40_000 },
    partial: { count: 1, value: 20_000 },
    valorOriginal: 280_000,
    descuentos: 60_000,
    ordersValue: 210_000,
  });
});

test('a closed run keeps the figures of its close', () => {
  const closed = {
    estado: 'FINALIZADO' as const,
    entregadosTotal: 5,
    anuladosConteo: 2,
    anuladosValor: 9000,
    recaudoTotal: 120_000,
    recaudoEfectivoTotal: 120_000,
  };
  // A single stored count is enough to make the stored incidents count, so the resends fall to 0
  // though an order tells of one. The partial value has no stored discount and still comes from
  // the orders.
  expect(follow(closed).movement).toMatchObject({
    recaudo: 120_000,
    efectivo: 120_000,
    transferencia: 0,
    delivered: { count: 5, value: 120_000 },
    annulled: { count: 2, value: 9000 },
    resent: { count: 0, value: 0 },
    partial: { count: 0, value: 20_000 },
  });
});

test('a run without orders', () => {
  // Guards the division by the number of listed orders, which would otherwise give NaN.
  expect(follow({ pedidosIds: [] }).movement).toMatchObject({ listed: 0, progress: 0, recaudo: 0 });
});
