/*
 * Runs buildStateActions over one settled order with varying audit entries, then feeds the
 * resulting rows to getTimelineEventsForRow. The helpers fill in empty sources, so each case
 * states just the records it is about. The first tests settle which records become rows, who is
 * named and what a deletion hides; the last two read the timeline in order, from dispatch to the
 * present state.
 */
import { expect, test } from 'vitest';
import { readStoredManifest } from '@/core/records/storedManifest';
import { anOrder } from '@/testing/sampleRecords';
import { readAuditEntry, readDelivery } from '../storedAuditRecords';
import type { StateActionSources } from './stateActionRecords';
import { buildStateActions } from './stateActionRows';
import { getTimelineEventsForRow } from './stateTimelines';

/**
 * Months count from 0, so 5 is June and every moment made here falls on 10 June, inside JUNE.
 * Hours are local time.
 */
const at = (hour: number) => new Date(2025, 5, 10, hour);
const JUNE = { start: '2025-06-01', end: '2025-06-30' };

/**
 * Settled at 15:00, with a resend as its incident. With no entries, this order alone is enough to
 * produce a fallback row.
 */
const settled = anOrder({
  id: 'o',
  estado: 'FACTURADO',
  entregaInfo: { status: 'REENVIO' },
  novedadGestionada: true,
  novedadGestionadaAt: at(15),
  updatedAt: at(15),
});

/**
 * Goes through the real reader, so the rules get entries in the form they have in use. The extra
 * fields come last and can replace the defaults, eventoTipo included.
 */
const entry = (id: string, hour: number, origen: string, fields = {}) =>
  readAuditEntry({
    id,
    pedidoId: 'o',
    eventoTipo: 'GESTION_NOVEDAD',
    origen,
    createdAt: at(hour),
    ...fields,
  });

const sourcesWith = (given: Partial<StateActionSources>): StateActionSources => ({
  orders: [settled],
  entries: [],
  tracking: [],
  manifests: [],
  deliveries: [],
  users: [{ id: 'u-3', username: 'Andrés', roleId: 'asistente' }],
  ...given,
});

const rowsOf = (given: Partial<StateActionSources>, deleted: string[] = []) =>
  buildStateActions(sourcesWith(given), JUNE, new Set(deleted));

/**
 * The timeline gets the same sources as the rows, so both tell of the same order.
 */
const timelineOf = (given: Partial<StateActionSources>) =>
  rowsOf(given).flatMap((row) => getTimelineEventsForRow(row, sourcesWith(given)));

const RESEND = 'GESTION_NOVEDAD_REENVIO';

// The expected ids are in row order, newest first: for two kinds, b at 12:00 stands before a at
// 11:00. A changed invoice total, 9 to 5, outweighs being later. The deliverer's own entry yields
// no row at all, while a change by hand lets the settled order supply its fallback row.
test.each([
  ['two of a kind: the later', [entry('b', 12, RESEND), entry('a', 11, RESEND)], ['b']],
  [
    'two of a kind: the one that changed the invoice',
    [entry('b', 12, RESEND), entry('a', 11, RESEND, { totalAntes: 9, totalDespues: 5 })],
    ['a'],
  ],
  ['two kinds', [entry('a', 11, RESEND), entry('b', 12, 'GESTION_NOVEDAD_PARCIAL')], ['b', 'a']],
  [
    'an approval takes the row of a change of type',
    [
      entry('b', 12, 'CAMBIO_TIPO_NOVEDAD', { accion: 'CAMBIO_TIPO_A_REENVIO' }),
      entry('a', 11, RESEND),
    ],
    ['a'],
  ],
  ['what the deliverer did', [entry('a', 11, 'ENTREGA_PARCIAL_ENTREGADOR')], []],
  [
    'a change by hand leaves the row of the order',
    [entry('a', 11, 'CAMBIO_ESTADO_PEDIDO', { eventoTipo: 'CAMBIO_ESTADO' })],
    ['fallback_gestion_o'],
  ],
])('%s', (_, entries, ids) => {
  expect(rowsOf({ entries }).map(({ id }) => id)).toEqual(ids);
});

// Hernán is not among the users, yet actorNombre is enough to name him. The field usuario does not
// count as a signature, so that entry goes to Andrés, the assistant.
test('A signed entry names its person, even one who is gone; others name the assistant', () => {
  const names = [{ actorNombre: 'Hernán' }, { usuario: 'Hernán' }].map(
    (fields) => rowsOf({ entries: [entry('a', 11, RESEND, fields)] })[0]?.usuario,
  );
  expect(names).toEqual(['Hernán', 'Andrés']);
});

test('A deleted settlement does not come back from its order, but a new one shows', () => {
  // The key comes from a row built on an entry, yet it must also match the fallback row of the
  // order, since both settle at 15:00. A settlement at 18:00 has another key and shows.
  const deleted = rowsOf({ entries: [entry('a', 15, RESEND)] }).map((row) => row.settlementKey);
  expect(rowsOf({}, deleted)).toEqual([]);
  expect(rowsOf({ orders: [{ ...settled, novedadGestionadaAt: at(18) }] }, deleted)).toHaveLength(
    1,
  );
});

// The manifests are listed newest first and name the order in two different ways; the 8:00 one
// must win over the 6:00 one.
test('Without records the way is told from the manifest and the order', () => {
  const manifests = [
    { id: 'm-2', numero: 'MAN-2', fecha: at(8), pedidos: [{ id: 'o' }], entregadorNombre: 'Jorge' },
    { id: 'm-1', numero: 'MAN-1', fecha: at(6), pedidosIds: ['o'] },
  ].map(readStoredManifest);
  expect(timelineOf({ manifests })).toMatchObject([
    { estado: 'EN RUTA', detalle: 'Manifiesto MAN-2 | Entregador: Jorge' },
    { estado: 'NO ENTREGADO', timestamp: +at(15) - 2000 },
    { estado: 'FACTURADO', origen: 'ESTADO ACTUAL' },
  ]);
});

test('A partial delivery tells its units twice, and a report sent again once', () => {
  // The second line delivers 9 of 5 and counts as 5, so the report says 6 + 5 = 11 of 15, with 4
  // returned from the first line.
  const items = [
    { cantidadSolicitada: 10, cantidadEntregada: 6 },
    { qty: 5, cantidadEntregada: 9 },
  ];
  const deliveries = [10, 11].map((hour) =>
    readDelivery({ pedidoId: 'o', estadoFinal: 'ENTREGADO_PARCIAL', items, createdAt: at(hour) }),
  );
  const itemChanges = [{ qtyAntes: 10, qtyDespues: 6 }];
  const entries = [entry('a', 15, 'GESTION_NOVEDAD_PARCIAL', { itemChanges })];
  // Matches the state that the approval shows, so no closing step for the present state is added.
  const orders = [{ ...settled, estado: 'ENTREGADO' }];
  expect(timelineOf({ orders, entries, deliveries }).map(({ detalle }) => detalle)).toEqual([
    'Parcial reportado: Entregado 11 de 15 | Devolucion 4 | SKUs 2',
    'Parcial aprobado: Entregado 6 de 10 | Devolucion 4 | SKUs 1',
  ]);
});
