/*
 * Tests the rules of the audit log that are easy to break: period bounds and labels, who is named
 * for a change, how values read, and which entries count as invoice edits. One small set of users
 * serves both the picker and the invoice tests, with one administrator, one seller and one
 * assistant. Dates are built in local time, because the periods are local days.
 */
import { describe, expect, test } from 'vitest';
import type { Usuario } from '@/core/users/userRecords';
import { anOrder } from '@/testing/sampleRecords';
import { buildAuditNames, pickAuditActor } from './actors/auditActors';
import { formatAuditPeriodLabel, inDateRange } from './auditPeriod';
import { buildEditedInvoices } from './invoice-edits/editedInvoices';
import type { AuditoriaEdicionFactura } from './invoice-edits/invoiceEditRecords';
import { isInvoiceEditEntry } from './invoice-edits/invoiceEditRules';
import { fmtVal } from './manual-changes/manualChangeFormats';

type Entry = Partial<AuditoriaEdicionFactura>;

/**
 * The roles decide the outcomes below: a seller is passed over by the picker, and the assistant is
 * named when nobody else fits.
 */
const users: Usuario[] = [
  { id: 'u-1', username: 'Laura', roleId: 'administrador', email: 'laura@quorvel.co' },
  { id: 'u-2', username: 'Carlos', roleId: 'vendedor' },
  { id: 'u-3', username: 'Andrés', roleId: 'Asistente' },
];

describe('the period', () => {
  // The end day counts up to the next midnight, so 23:30 on the 30th is inside. An empty end takes
  // the start, which leaves 2 June out. A text that is no date has no time and is outside even an
  // open period.
  test.each([
    ['the last evening', new Date(2025, 5, 30, 23, 30), '2025-06-01', '2025-06-30', true],
    ['a calendar date is its local day', '2025-06-01', '2025-06-01', '2025-06-30', true],
    ['a start alone is one day', new Date(2025, 5, 2), '2025-06-01', '', false],
    ['no time, even without bounds', 'ayer', '', '', false],
  ])('%s', (_, value, start, end, isInside) => {
    expect(inDateRange({ start, end })(value)).toBe(isInside);
  });

  // The parts that both days share are told once: the same month leaves a bare "3", the same year
  // drops the first year, and different years keep everything.
  test.each([
    ['2025-03-03', '2025-03-09', '3 - 9 de mar de 2025'],
    ['2025-03-03', '2025-04-09', '3 de mar - 9 de abr de 2025'],
    ['2025-12-30', '2026-01-02', '30 de dic de 2025 - 2 de ene de 2026'],
  ])('%s to %s reads %s', (start, end, label) => {
    expect(formatAuditPeriodLabel({ start, end })).toBe(label);
  });
});

// In the second case the seller, the placeholder and the assistant are all passed over before the
// e-mail matches. In the third, "ID:u-1" is recognised as staff once the colon and "ID" are
// dropped, yet the text is shown unchanged. In the last, a seller and a stranger leave the
// assistant.
test.each([
  [['U-1'], 'Laura'],
  [['u-2', 'sistema', 'u-3', 'laura@quorvel.co'], 'Laura'],
  [['ID:u-1'], 'ID:u-1'],
  [['Carlos', 'Un desconocido'], 'Andrés'],
])('Of %j the picker names %s', (candidates, name) => {
  expect(pickAuditActor(users, buildAuditNames(users))(...candidates)).toBe(name);
});

// Prices get a currency sign with a non-breaking space, stock only the grouping. A text that is no
// number stays as it is, and null reads as empty.
test.each([
  [1071.25, 'PRECIO (HUILA)', '$\u00a01.071,25'],
  ['1200', 'STOCK', '1.200'],
  ['N/A', 'COSTO', 'N/A'],
  [null, 'COSTO', ''],
])('The value %j of a change of %s reads "%s"', (value, kind, text) => {
  expect(fmtVal(value, kind)).toBe(text);
});

describe('edited invoices', () => {
  // An edit type outweighs an origin that tells of a state change. Item changes do not make an
  // edit of an entry whose type or origin names another action. Without either, the totals decide,
  // and both must be there and differ.
  test.each<[Entry, boolean]>([
    [{ eventoTipo: 'edición factura', origen: 'CAMBIO_ESTADO_PEDIDO' }, true],
    [{ eventoTipo: 'GESTION_NOVEDAD', itemChanges: [{}] }, false],
    [{ origen: 'cambio-estado-pedido', itemChanges: [{}] }, false],
    [{ totalAntes: 120, totalDespues: 90 }, true],
    [{ totalAntes: 90, totalDespues: 90 }, false],
    [{ totalDespues: 90 }, false],
  ])('%j is an edit: %s', (entry, isEdit) => {
    expect(isInvoiceEditEntry({ id: 'e', ...entry })).toBe(isEdit);
  });

  // The blanks around the order id check that it is trimmed before matching. Fields given by a
  // test replace the defaults, and the empty period admits every date.
  const rowsOf = (...entries: Entry[]) =>
    buildEditedInvoices({
      orders: [anOrder({ id: 'o', vendedorId: 'u-2' })],
      entries: entries.map((entry) => ({
        id: 'e',
        pedidoId: ' o ',
        eventoTipo: 'EDICION_FACTURA',
        createdAt: new Date(2026, 2, 1),
        ...entry,
      })),
      period: { start: '', end: '' },
      users,
    });

  // A placeholder name gives way to the actor's id, and a seller may be named when he signed
  // himself. As mere updater he is not, and the date of the entry then decides between no name and
  // the assistant.
  test.each<[string, Entry, string]>([
    ['a seller who signed the entry', { actorNombre: 'SISTEMA', actorId: 'u-2' }, 'Carlos'],
    ['the order’s seller as mere updater', { updatedBy: 'u-2' }, 'NO REGISTRADO'],
    ['the same before March 2026', { updatedBy: 'u-2', createdAt: '2026-02-28' }, 'Andrés'],
  ])('%s', (_, entry, editor) => {
    expect(rowsOf(entry)[0]?.usuario).toBe(editor);
  });

  test('an order is one row, which names its last editor and counts only edits', () => {
    const newest = { actorId: 'u-1', createdAt: new Date(2026, 2, 5) };
    // Given newest first, the history must come out oldest first, so u-2 leads it and u-1 names
    // the row. The state change is not counted. The array lengths must match too: one row with two
    // edits.
    expect(rowsOf(newest, { eventoTipo: 'CAMBIO_ESTADO' }, { actorId: 'u-2' })).toMatchObject([
      { numEdiciones: 2, usuario: 'Laura', editHistory: [{ usuarioEditorLabel: 'Carlos' }, {}] },
    ]);
  });
});
