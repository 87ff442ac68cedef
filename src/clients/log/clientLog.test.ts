/*
 * Checks how the log of a client is put together from plain records, without a screen or a
 * database. The first tests rebuild entries from deliveries and orders, the next merge them with
 * stored ones and select those of a client. The last cover what is shown of an entry: author,
 * invoice number and text. Small builders supply the records, so each test writes down only the
 * fields that matter to it.
 */
import { expect, test } from 'vitest';
import {
  commentsOfClient,
  entryAuthor,
  entryInvoiceNumber,
  entryText,
  mergeLog,
} from '@/clients/log/logEntries';
import { rebuildHistory } from '@/clients/log/rebuiltHistory';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { Pedido } from '@/core/records/orderRecord';
import type { RegistroEntrega } from '@/core/records/registroEntrega';
import type { Usuario } from '@/core/users/userRecords';
import { anOrder } from '@/testing/sampleRecords';

/**
 * Fixed, so that the results don't depend on the day on which the tests run.
 */
const now = new Date('2026-06-10T15:00:00Z');

/**
 * All records share one moment unless more overrides it; the cases about the latest delivery rely
 * on this.
 */
const delivery = (pedidoId: string, estadoFinal: string, more: object = {}) =>
  ({
    id: `r-${pedidoId}`,
    pedidoId,
    estadoFinal,
    fecha: '2026-06-01T10:00:00.000Z',
    entregadorNombre: 'Jorge',
    ...more,
  }) as RegistroEntrega;
const order = (id: string, more: object = {}) => anOrder({ id, ...more });
const rebuild = (deliveries: RegistroEntrega[], orders: Pedido[]) =>
  rebuildHistory({ deliveries, orders, clientName: 'Tienda', now });
/**
 * Five units are always ordered, so a line is short when fewer than five were delivered.
 */
const line = (causaNovedad: string, cantidadEntregada: number) => ({
  cantidadSolicitada: 5,
  cantidadEntregada,
  causaNovedad,
});

test('deliveries tell their outcome and reason, the latest of each order', () => {
  // Two short lines share a cause, which must be told once. "OK" is no reason although its line is
  // short, and "X" doesn't count because all five units arrived.
  const short = [line('MAL_EMPACADO', 2), line('MAL_EMPACADO', 0), line('OK', 1), line('X', 5)];
  // Order c has its older record last, so the date must decide and not the position. The two
  // records of f have the same date, and the later one in the list counts: a full delivery, which
  // gives no entry. The record without an order id is left out.
  const entries = rebuild(
    [
      delivery('a', 'ENTREGADO_PARCIAL', { items: short, observaciones: 'Vuelve el lunes' }),
      delivery('b', 'rechazado', { observaciones: 'Rechazo : Precio alto' }),
      delivery('c', 'NO_ENTREGADO', { observaciones: 'REPROGRAMACION: Cerrado' }),
      delivery('c', 'ENTREGADO_TOTAL', { fecha: '2026-05-01T10:00:00.000Z' }),
      delivery('d', 'PARCIAL', { items: [line('CERRADO_AUSENTE', 0)] }),
      delivery('e', 'RECHAZADO'),
      delivery('f', 'RECHAZADO'),
      delivery('f', 'ENTREGADO_TOTAL'),
      delivery('', 'RECHAZADO'),
    ],
    [order('b', { facturaNum: 'FV-2', estado: 'ANULADO' })],
  );
  // The words before the colon in the remarks of b and c are cut off, and the rest becomes the
  // reason. Order b is cancelled too, yet its delivery record alone speaks for it, so it appears
  // once.
  expect(entries.map(({ pedidoId, comentario }) => `${pedidoId}: ${comentario}`)).toEqual([
    'a: PARCIAL | Motivo: Mal empacado | Comentario: Vuelve el lunes',
    'b: ANULADO | Motivo: Precio alto',
    'c: REENVIO | Motivo: Cerrado',
    'd: PARCIAL | Motivo: CERRADO AUSENTE',
    'e: ANULADO | Motivo: Sin detalle',
  ]);
  // The invoice number comes from the order, the author from the delivery record.
  expect(entries[1]).toMatchObject({ facturaNum: 'FV-2', usuario: 'Jorge' });
});

test('orders without a delivery record tell why they came back, and what was noted on them', () => {
  const entries = rebuild(
    [],
    [
      order('a', { estado: 'Anulado', novedadObservacion: 'Doble' }),
      order('b', { entregaInfo: { status: 'NO_ENTREGADO' }, updatedAt: now }),
      order('c', { entregaInfo: { status: 'ENTREGADO_TOTAL' }, notas: ' ', comentario: 'Llamar' }),
    ],
  );
  // The state of a is recognised in mixed case. Order c was delivered in full, so it gives only
  // its note, and the blank notas gives way to comentario. An array given to toMatchObject must
  // also agree in length, so further entries would fail the test.
  expect(entries).toMatchObject([
    { id: 'rebuild-pedido-a', comentario: 'ANULADO | Motivo: Doble' },
    { comentario: 'REENVIO | Motivo: Sin motivo registrado', fecha: now.toISOString() },
    { id: 'rebuild-factura-comment-c', comentario: 'Llamar', clienteNombre: 'Tienda' },
  ]);
});

/**
 * The id doubles as the comment. The day must be a single digit, as the template puts a 0 before
 * it.
 */
const entry = (id: string, day: number, more: Partial<ClienteComentario> = {}) => ({
  id,
  comentario: id,
  fecha: `2026-06-0${day}T10:00:00.000Z`,
  ...more,
});

test('a stored entry hides the rebuilt ones of its kind, and an order keeps its newest comment', () => {
  const stored = [
    entry('old note', 1, { origen: 'COMENTARIO_FACTURA', pedidoId: 'a' }),
    entry('new note', 3, { origen: 'PEDIDO', pedidoId: 'a' }),
    entry('tower', 2, { origen: 'ENTREGAS_MANAGER', pedidoId: 'b' }),
    entry('typed', 5),
  ];
  // Both notes dated 9 or 6 and "order b" are newer than some stored entries, so a merge that went
  // by date alone would give another result.
  const rebuilt = [
    entry('delivery a', 4, { origen: 'ENTREGA_RECONSTRUIDA', pedidoId: 'a' }),
    entry('note a', 9, { origen: 'COMENTARIO_FACTURA_RECONSTRUIDO', pedidoId: 'a' }),
    entry('order b', 9, { origen: 'PEDIDO_RECONSTRUIDO', pedidoId: 'b' }),
    entry('note b', 6, { origen: 'COMENTARIO_FACTURA_RECONSTRUIDO', pedidoId: 'b' }),
  ];
  // Newest first: days 6, 5, 4, 3, 2. For order a the stored "new note" displaces "old note" and
  // also the rebuilt "note a", though that is dated later. "tower" hides "order b" but not "note
  // b", which is of another kind.
  expect(mergeLog(stored, rebuilt).map(({ id }) => id)).toEqual([
    'note b',
    'typed',
    'delivery a',
    'new note',
    'tower',
  ]);
});

test('a client is found under either of its fields, blanks aside', () => {
  // C-10 begins with the wanted code and must not match, so whole codes are compared.
  const comments = [
    entry('a', 1, { clienteCodigo: ' C-1' }),
    entry('b', 2, { clienteId: 'C-1' }),
    entry('c', 3, { clienteCodigo: 'C-10' }),
    entry('d', 3),
  ];
  // The entry of day 2 comes before that of day 1: the result is sorted with the newest first.
  expect(commentsOfClient(comments, 'C-1 ').map(({ id }) => id)).toEqual(['b', 'a']);
  // A blank code finds nothing, not even entry d, which has no client at all.
  expect(commentsOfClient(comments, ' ')).toEqual([]);
});

const users = [{ id: 'u-7', username: 'Ana Ruiz', roleId: 'x', name: 'ana' }] as Usuario[];

// The cases follow the order of the sources. A known user wins, by name in any case or by id; then
// a name other than "Sistema" stands as written. After that come the bare id, a label for the
// origin and finally "No registrado".
test.each<[Partial<ClienteComentario>, string]>([
  [{ usuario: 'ANA' }, 'Ana Ruiz'],
  [{ usuario: 'Sistema', usuarioId: 'U-7' }, 'Ana Ruiz'],
  [{ usuario: 'Otra persona', usuarioId: 'u-9' }, 'Otra persona'],
  [{ usuario: 'Sistema', updatedById: 'u-9' }, 'u-9'],
  [{ usuario: 'Sistema', origen: 'ENTREGAS_MANAGER' }, 'Entregador'],
  [{ usuario: 'Sistema', origen: 'CAMBIO_ESTADO_MANUAL' }, 'Administrador'],
  [{ origen: 'PEDIDO' }, 'Vendedor/Admin'],
  [{ usuario: 'sistema' }, 'No registrado'],
])('%j is signed by %s', (fields, author) => {
  expect(entryAuthor(entry('x', 1, fields), users)).toBe(author);
});

// The entry's own number goes first, then that of its order, then one found in the text. There the
// number in brackets wins over the 12 that precedes it, and "pendiente" is not taken for a number.
test.each<[Partial<ClienteComentario>, string]>([
  [{ facturaNum: 'FV-1', pedidoId: 'o-1' }, 'FV-1'],
  [{ pedidoId: 'o-1' }, 'FV-8'],
  [{ comentario: 'Factura 12, pedido (REM-345)' }, 'REM-345'],
  [{ comentario: 'La factura #FV120 llegó tarde' }, 'FV120'],
  [{ comentario: 'Factura pendiente' }, ''],
])('%j is about invoice "%s"', (fields, number) => {
  expect(entryInvoiceNumber(entry('x', 1, fields), new Map([['o-1', 'FV-8']]))).toBe(number);
});

test('a manual change of state doesn’t repeat its order', () => {
  const comentario = 'Cambio estado manual (REM-12) : ANULADO  (doble)';
  // The bracketed order goes, and the blanks around it shrink: the one before the colon disappears
  // and the double one becomes single. "(doble)" stays, so not everything in brackets is removed.
  expect(entryText({ id: '1', comentario, origen: 'CAMBIO_ESTADO_MANUAL' })).toBe(
    'Cambio estado manual: ANULADO (doble)',
  );
  // Without that origin the same text is left untouched.
  expect(entryText({ id: '1', comentario })).toBe(comentario);
});
