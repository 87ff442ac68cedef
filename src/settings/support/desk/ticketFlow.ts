/*
 * Holds the rules for a ticket's status, priority and assignee, without any reading or writing.
 * `flowOf` fills the gaps of a stored ticket, and the other functions compare such a complete flow
 * with the raw ticket, to refuse a change or to describe it. Both use `changesAssignee`, so they
 * agree on what a reassignment is.
 */
import type { SoporteTicket } from '@/settings/support/supportRecords';

export interface DeskRights {
  canManageTickets: boolean;
  canAssignTickets: boolean;
  canResolveTickets: boolean;
}

export interface TicketFlow {
  status: string;
  priority: string;
  /** "" for nobody. */
  assignedToId: string;
}

type StoredFlow = Pick<SoporteTicket, keyof TicketFlow>;

/**
 * `||` replaces empty strings too, so the status and the priority are never blank in a flow.
 */
export const flowOf = ({ status, priority, assignedToId = '' }: StoredFlow): TicketFlow => ({
  status: status || 'ABIERTO',
  priority: priority || 'Media',
  assignedToId,
});

/**
 * A missing id counts as "": undefined in the ticket and "" in the flow are no change.
 */
export const changesAssignee = (ticket: StoredFlow, flow: TicketFlow): boolean =>
  flow.assignedToId !== (ticket.assignedToId ?? '');

/** Why this user may not save the flow; "" when they may. */
export function flowRefusal(ticket: StoredFlow, flow: TicketFlow, rights: DeskRights): string {
  const { canManageTickets, canAssignTickets, canResolveTickets } = rights;
  const resolves = flow.status === 'RESUELTO';
  if (!canManageTickets && !canAssignTickets && !canResolveTickets)
    return 'No tienes permisos para actualizar este ticket.';
  if (resolves && !canResolveTickets)
    return 'No tienes permisos para marcar tickets como resueltos.';
  // Resolving was settled above. What remains is any other change of status, so going from
  // 'RESUELTO' back to 'ABIERTO' needs `canManageTickets`.
  if (flow.status !== ticket.status && !resolves && !canManageTickets)
    return 'No tienes permisos para cambiar el estado del ticket.';
  if (flow.priority !== ticket.priority && !canManageTickets)
    return 'No tienes permisos para cambiar la prioridad del ticket.';
  if (changesAssignee(ticket, flow) && !canAssignTickets)
    return 'No tienes permisos para asignar tickets.';
  return '';
}

/** "" when nothing changes. */
export const describeFlowChanges = (
  ticket: StoredFlow,
  flow: TicketFlow,
  assigneeName: string,
): string =>
  [
    flow.status !== ticket.status && `Estado: ${ticket.status || 'Sin estado'} -> ${flow.status}`,
    flow.priority !== ticket.priority &&
      `Prioridad: ${ticket.priority || 'Sin prioridad'} -> ${flow.priority}`,
    changesAssignee(ticket, flow) && `Asignado a: ${assigneeName || 'Sin asignar'}`,
  ]
    .filter(Boolean)
    .join(' | ');
