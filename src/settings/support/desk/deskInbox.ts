/*
 * Narrows the desk's tickets by the chosen filter and counts them for the figures above the inbox.
 * Both work in memory on the tickets handed in and leave them unchanged. The lowercase search text
 * of a ticket is kept in a module-wide map, so repeated searches don't build it again.
 */
import type { SoporteTicket } from '@/settings/support/supportRecords';
import { computeSlaState } from '@/settings/support/supportRules';

/**
 * The starting filter, which lets every ticket through. The type of all filters is derived from
 * it, so a new key here becomes part of that type.
 */
export const NO_DESK_FILTER = {
  search: '',
  status: 'TODOS',
  priority: 'TODAS',
  /** "TODOS", "MIO", "SIN_ASIGNAR" or the id of a user. */
  assignment: 'TODOS',
  /** Assigned to the desk user, or reported by them. */
  onlyMine: false,
};

export type DeskTicketFilter = typeof NO_DESK_FILTER;

/**
 * Keyed by the ticket object, so a changed ticket has to come as a new object to be found by its
 * new text. Entries can be collected together with their tickets.
 */
const searchTexts = new WeakMap<SoporteTicket, string>();

function searchTextOf(ticket: SoporteTicket): string {
  let text = searchTexts.get(ticket);
  if (text === undefined) {
    const { id, subject, module, requestType, reporterName, assignedToName, relatedReference } =
      ticket;
    // Absent fields join as empty text, not as the word "undefined". The spaces keep the end of
    // one field from running into the next.
    text = [id, subject, module, requestType, reporterName, assignedToName, relatedReference]
      .join(' ')
      .toLowerCase();
    searchTexts.set(ticket, text);
  }
  return text;
}

export function filterDeskTickets(
  tickets: readonly SoporteTicket[],
  { search, status, priority, assignment, onlyMine }: DeskTicketFilter,
  deskUserId: string,
): SoporteTicket[] {
  const wanted = search.trim().toLowerCase();
  // The ?? matters for "SIN_ASIGNAR": its mapped value is an empty string, which || would throw
  // away. For desk user "u3", "MIO" becomes "u3", and an agent's id isn't in the map and stands
  // for itself.
  const assignee =
    new Map([
      ['MIO', deskUserId],
      ['SIN_ASIGNAR', ''],
    ]).get(assignment) ?? assignment;
  // A ticket has to pass all the tests. A missing assignee is read as an empty string so that it
  // equals the value for "SIN_ASIGNAR".
  return tickets.filter(
    (ticket) =>
      (status === 'TODOS' || ticket.status === status) &&
      (priority === 'TODAS' || ticket.priority === priority) &&
      (!onlyMine || ticket.assignedToId === deskUserId || ticket.reporterId === deskUserId) &&
      (assignment === 'TODOS' || (ticket.assignedToId ?? '') === assignee) &&
      (!wanted || searchTextOf(ticket).includes(wanted)),
  );
}

/**
 * The counters overlap: an open ticket without an assignee counts under both "Abiertos" and "Sin
 * Asignar", so their sum can exceed the number of tickets.
 */
const COUNTERS: readonly [label: string, counts: (ticket: SoporteTicket, now: Date) => boolean][] =
  [
    ['Abiertos', ({ status }) => status === 'ABIERTO'],
    ['En Proceso', ({ status }) => status === 'EN_PROCESO'],
    ['En Espera', ({ status }) => status === 'EN_ESPERA'],
    ['Resueltos', ({ status }) => status === 'RESUELTO'],
    ['Sin Asignar', ({ assignedToId }) => !assignedToId],
    ['SLA Vencido', (ticket, now) => computeSlaState(ticket, now).isOverdue],
  ];

/**
 * Goes through the tickets once per counter and keeps the order of the table above.
 */
export const countDeskTickets = (tickets: readonly SoporteTicket[], now: Date) =>
  COUNTERS.map(([label, counts]) => ({
    label,
    count: tickets.filter((ticket) => counts(ticket, now)).length,
  }));
