/*
 * Pins down the support rules through tables of cases: service levels, file names, file choice,
 * agents, inbox filters and rights. Tickets for the service level and inbox cases go through
 * `readStoredTicket` first, so those cases also cover how stored values are read. Time is fixed
 * and passed in, which keeps the results independent of the clock.
 */
import { expect, test } from 'vitest';
import {
  addChosenFiles,
  attachmentKindOf,
  safeAttachmentName,
} from '@/settings/support/attachmentRules';
import { filterDeskTickets, NO_DESK_FILTER } from '@/settings/support/desk/deskInbox';
import { flowOf, flowRefusal } from '@/settings/support/desk/ticketFlow';
import { readStoredTicket } from '@/settings/support/storedSupport';
import { listSupportAgents } from '@/settings/support/supportAgents';
import { computeSlaState } from '@/settings/support/supportRules';

const HOUR = 3_600_000;
/**
 * Months count from 0, so 5 is June.
 */
const NOW = Date.UTC(2026, 5, 10, 15);

// The first two cases sit on either side of the four-hour limit, though both round to "4h". 36
// hours late is 1.5 days and rounds to "2d"; 1.5 hours rounds to "2h". A margin of exactly 0
// counts as kept and is shown as the minimum of "1m".
test.each([
  ['four hours left', { slaDueAt: NOW + 4 * HOUR }, 'Por vencer: Vence en 4h'],
  ['a moment more', { slaDueAt: NOW + 4 * HOUR + 1 }, 'En SLA: Vence en 4h'],
  [
    'closed but never resolved',
    { slaDueAt: NOW - 36 * HOUR, status: 'CERRADO' },
    'SLA vencido: Vencido hace 2d',
  ],
  [
    'resolved on the dot, then reopened',
    { slaDueAt: NOW - HOUR, resolvedAt: NOW - HOUR, status: 'ABIERTO' },
    'Cumplido: Resuelto con 1m de margen',
  ],
  [
    'resolved late',
    { slaDueAt: NOW - 1.5 * HOUR, resolvedAt: NOW },
    'Resuelto fuera de SLA: Venció por 2h',
  ],
  ['no due time: by the priority', { createdAt: NOW, priority: 'Alta' }, 'En SLA: Vence en 8h'],
  [
    'a priority in other capitals is unknown',
    { createdAt: NOW, priority: 'alta' },
    'En SLA: Vence en 1d',
  ],
  ['damaged', { createdAt: {}, priority: [] }, 'Sin SLA: Sin objetivo'],
])('service level: %s', (_, stored, expected) => {
  // The numbers in the table are read as moments in milliseconds, while `{}` and `[]` have to end
  // as missing values.
  const { label, detail } = computeSlaState(readStoredTicket(stored), new Date(NOW));
  expect(`${label}: ${detail}`).toBe(expected);
});

// With an empty type the ending decides the kind, whatever its capitals. A name with nothing
// usable left becomes "archivo".
test.each([
  ['Acta Técnica (final).PDF', '', 'Acta-Tecnica-final-.PDF', 'pdf'],
  ['  ñandú - 2.png', 'image/png', 'nandu-2.png', 'image'],
  ['a/b', 'text/csv', 'a-b', 'document'],
  ['¿?', '', 'archivo', 'other'],
])('the file "%s" gets a safe name and its kind', (name, type, safeName, kind) => {
  expect([safeAttachmentName(name), attachmentKindOf(type, name)]).toEqual([safeName, kind]);
});

// "b" is already chosen and "c" comes twice, so each counts once; "f" would be the sixth and drops
// out.
test('a file is chosen once, and five at most', () => {
  const files = (names: string) => [...names].map((name) => new File(['x'], name));
  expect(addChosenFiles(files('ab'), files('bccdef')).map(({ name }) => name)).toEqual([
    ...'abcde',
  ]);
});

test('agents are the active users with a support key; the first copy of a user decides', () => {
  const roles = [
    { id: 'mesa', permissions: ['soporte:resolver'] },
    { id: 'jefe', permissions: ['admin:full_access'] },
  ];
  // "ida" stays out because her inactive copy comes first. "óscar" qualifies through full access
  // and sorts before "zoe" by Spanish order, where plain character codes would put him last.
  const users = [
    { id: 'zoe', roleId: 'mesa' },
    { id: 'óscar', roleId: 'jefe' },
    { id: 'ida', roleId: 'mesa', activo: false },
    { id: 'ida', roleId: 'mesa' },
    { id: 'vera', roleId: 'vendedor' },
  ];
  expect(listSupportAgents(users, roles).map(({ id }) => id)).toEqual(['óscar', 'zoe']);
});

// `onlyMine` takes tickets that the user reported or is assigned to, and "MIO" narrows that to the
// assigned ones. The last case sets three filters that one ticket meets together.
test.each([
  [{ search: ' ABC ' }, ['abc']],
  [{ onlyMine: true }, ['abc', 'mine']],
  [{ onlyMine: true, assignment: 'MIO' }, ['mine']],
  [{ assignment: 'SIN_ASIGNAR' }, ['abc']],
  [{ assignment: 'eva', status: 'CERRADO', priority: 'Baja' }, ['hers']],
])('the inbox under %o', (filter, expected) => {
  // The blanks around " me " are removed by the reader; without that the ticket would not count as
  // the user's own.
  const tickets = [
    { id: 'abc', reporterId: 'me' },
    { id: 'mine', assignedToId: ' me ' },
    { id: 'hers', assignedToId: 'eva', status: 'CERRADO', priority: 'Baja' },
  ].map(readStoredTicket);
  const inbox = filterDeskTickets(tickets, { ...NO_DESK_FILTER, ...filter }, 'me');
  expect(inbox.map(({ id }) => id)).toEqual(expected);
});

// The rights do not include one another: managing allows closing but not resolving or assigning,
// resolving does not allow closing, and assigning does not allow a new priority.
test.each([
  ['nothing', {}, 'actualizar este ticket'],
  ['manage', { status: 'RESUELTO' }, 'marcar tickets como resueltos'],
  ['resolve', { status: 'CERRADO' }, 'cambiar el estado del ticket'],
  ['assign', { priority: 'Alta' }, 'cambiar la prioridad del ticket'],
  ['manage', { assignedToId: 'eva' }, 'asignar tickets'],
  ['resolve', { status: 'RESUELTO' }, ''],
  ['manage', { status: 'CERRADO', priority: 'Alta' }, ''],
])('who may %s saves the flow %o', (may, change, refused) => {
  const ticket = { status: 'ABIERTO', priority: 'Media' };
  const rights = {
    canManageTickets: may === 'manage',
    canAssignTickets: may === 'assign',
    canResolveTickets: may === 'resolve',
  };
  // An empty `refused` stays "", which is the answer for a permitted change.
  expect(flowRefusal(ticket, { ...flowOf(ticket), ...change }, rights)).toBe(
    refused && `No tienes permisos para ${refused}.`,
  );
});
