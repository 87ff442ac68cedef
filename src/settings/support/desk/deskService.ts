/*
 * Writes the support desk's changes to tickets and to the known incidents published from them.
 * Ticket changes go through `changeTicket`, whose callback receives the ticket and returns the
 * fields to write, an optional thread message and the notifications, so these are built from the
 * same record. Comments go through `addTicketComment` instead, and withdrawing an incident touches
 * only the incident, in a transaction of its own. Permissions are not checked here, so callers
 * have to settle them first.
 */
import { doc, serverTimestamp } from 'firebase/firestore';
import { isDocumentId } from '@/core/documents/documentIds';
import { transact } from '@/core/documents/transactions';
import {
  changesAssignee,
  describeFlowChanges,
  flowOf,
  type TicketFlow,
} from '@/settings/support/desk/ticketFlow';
import { incidentsCollection } from '@/settings/support/supportCollections';
import type {
  SoporteIncidencia,
  SoporteTicket,
  SupportActor,
} from '@/settings/support/supportRecords';
import { ticketShortCode } from '@/settings/support/supportRules';
import {
  addTicketComment,
  changeTicket,
  notifyOthers,
  type TicketAttempt,
} from '@/settings/support/supportService';

/**
 * A ticket with an empty subject is named by its id, so that no notification title ends in a bare
 * colon.
 */
const titleOf = ({ subject, id }: SoporteTicket) => subject || id;

/** Lays the user's `edits` over the ticket as it is stored, so that a colleague's change of another field stays. */
export async function saveTicketFlow(
  attempt: TicketAttempt,
  edits: Partial<TicketFlow>,
  assignedToName: string,
): Promise<void> {
  const { actor } = attempt;
  // The fields, the message and the notifications are worked out inside the callback, because what
  // counts as a change depends on the ticket it is given and not on what the screen showed.
  await changeTicket(attempt, (ticket) => {
    // Edits come last and win. With 'RESUELTO' and 'Media' stored, edits of { priority: 'Alta' }
    // give 'RESUELTO' and 'Alta', so the status is kept.
    const flow = { ...flowOf(ticket), ...edits };
    const { status, priority, assignedToId } = flow;
    // An empty text means that nothing differs: no SYSTEM message is written then, and the
    // reporter's notification falls back to its general sentence.
    const changes = describeFlowChanges(ticket, flow, assignedToName);
    const isReassigned = changesAssignee(ticket, flow);
    return {
      ticket: {
        status,
        priority,
        // An assignee who stays is not written: they may be inactive by now, and writing needs a right of its own.
        ...(isReassigned && { assignedToId, assignedToName }),
        lastActionById: actor.id,
        lastActionByName: actor.name,
      },
      message: changes ? { text: changes, kind: 'SYSTEM' } : undefined,
      notifications: [
        ...notifyOthers(actor, isReassigned ? [assignedToId] : [], {
          type: 'ASSIGNED',
          title: `Ticket asignado: ${titleOf(ticket)}`,
          body: `${actor.name} te asignó este caso con prioridad ${priority}.`,
        }),
        ...notifyOthers(actor, [ticket.reporterId], {
          type: 'STATUS',
          title: `Actualización en tu ticket: ${titleOf(ticket)}`,
          body: changes || 'Tu ticket tuvo una actualización operativa.',
        }),
      ],
    };
  });
}

/** The last resolution stays on the ticket. */
export async function reopenTicket(attempt: TicketAttempt): Promise<void> {
  // The title and the recipient come from the ticket passed to the callback, so the caller needs
  // to supply nothing but the attempt.
  await changeTicket(attempt, (ticket) => ({
    ticket: { status: 'ABIERTO' },
    message: { text: 'Ticket reabierto para una nueva revisión.', kind: 'SYSTEM' },
    notifications: notifyOthers(attempt.actor, [ticket.reporterId], {
      type: 'REOPENED',
      title: `Tu ticket fue reabierto: ${titleOf(ticket)}`,
      body: 'El caso volvió al flujo activo para una nueva revisión.',
    }),
  }));
}

/** An unassigned ticket becomes the resolver's. */
export async function resolveTicket(attempt: TicketAttempt, note: string): Promise<void> {
  const { actor } = attempt;
  // Spreading `false` adds nothing, so a ticket that has an assignee keeps them. The second
  // notification reads the assignee as they were before this change: on an unassigned ticket it
  // gets undefined, not the resolver who is just taking it over.
  await changeTicket(attempt, (ticket) => ({
    ticket: {
      status: 'RESUELTO',
      resolutionNote: note,
      resolvedAt: serverTimestamp(),
      resolvedById: actor.id,
      resolvedByName: actor.name,
      ...(!ticket.assignedToId && { assignedToId: actor.id, assignedToName: actor.name }),
    },
    message: { text: `Resolucion registrada: ${note}`, kind: 'RESOLUTION' },
    notifications: [
      ...notifyOthers(actor, [ticket.reporterId], {
        type: 'RESOLVED',
        title: `Tu ticket fue resuelto: ${titleOf(ticket)}`,
        body: note,
      }),
      ...notifyOthers(actor, [ticket.assignedToId], {
        type: 'RESOLVED',
        title: `Ticket resuelto: ${titleOf(ticket)}`,
        body: `${actor.name} registró la resolución final.`,
      }),
    ],
  }));
}

/** An internal note notifies nobody. Gives the names of the files that could not be attached. */
export function postTicketComment(
  attempt: TicketAttempt,
  { text, files, isInternal }: { text: string; files: readonly File[]; isInternal: boolean },
): Promise<string[]> {
  const { actor } = attempt;
  // Both notifications pass through here, so the rule for internal notes sits in one place: the
  // list of recipients is empty then. `userId` is undefined for a ticket that has no assignee.
  const tell = (ticket: SoporteTicket, userId: string | undefined, deed: string) =>
    notifyOthers(actor, isInternal ? [] : [userId], {
      type: 'COMMENT',
      title: `Nuevo seguimiento en ${titleOf(ticket)}`,
      body: `${actor.name} ${deed}`,
    });
  // Blank text is replaced by a sentence about attachments, so callers must see to it that there
  // is either text or a file.
  return addTicketComment(attempt, {
    text: text.trim() || 'Se agregaron adjuntos al seguimiento del ticket.',
    kind: isInternal ? 'NOTE' : 'COMMENT',
    files,
    // A function rather than a list, since the reporter, the assignee and the title are known only
    // once the ticket is at hand.
    notifications: (ticket) => [
      ...tell(ticket, ticket.reporterId, 'dejó una respuesta visible en tu ticket.'),
      ...tell(ticket, ticket.assignedToId, 'agregó una respuesta visible para este ticket.'),
    ],
  });
}

/**
 * Only what the user fills in. The module, the link to the ticket and the author fields are added
 * on publishing.
 */
export type KnownIssueForm = Pick<
  SoporteIncidencia,
  'status' | 'title' | 'summary' | 'workaround' | 'active'
>;

/**
 * The time is a placeholder that Firestore fills in on the server, so a wrong clock on the user's
 * device does not matter.
 */
const updatedBy = ({ id, name }: SupportActor) => ({
  updatedAt: serverTimestamp(),
  updatedById: id,
  updatedByName: name,
});

/** Updates the incident that the stored ticket points to, which a colleague may have published just now, or makes one. */
export async function publishKnownIssue(
  attempt: TicketAttempt,
  form: KnownIssueForm,
): Promise<void> {
  const { actor } = attempt;
  const title = form.title.trim();
  // A Firestore transaction must read before it writes, so the linked incident is fetched ahead of
  // the `set` below. The default '' lets `isDocumentId` receive a string for a ticket that has no
  // link.
  await changeTicket(attempt, async ({ id, module, knownIssueId = '' }, transaction) => {
    // The id is checked first because `doc` throws on an empty one.
    const linked = isDocumentId(knownIssueId)
      ? await transaction.get(doc(incidentsCollection(), knownIssueId))
      : null;
    // A link to an incident that no longer exists counts as no link. The new document takes the
    // attempt's id, so repeating the same attempt writes to the same incident and does not make a
    // second one.
    const incident = linked?.exists() ? linked.ref : doc(incidentsCollection(), attempt.id);
    // The trimmed texts follow `form` in order to replace its raw ones. The creation fields are
    // added only for a new incident, so a later update keeps its first author and date.
    const record = {
      ...form,
      title,
      summary: form.summary.trim(),
      workaround: form.workaround.trim(),
      module: module || 'General',
      relatedTicketId: id,
      ...updatedBy(actor),
      ...(!linked?.exists() && {
        createdAt: serverTimestamp(),
        createdById: actor.id,
        createdByName: actor.name,
      }),
    };
    // Merging leaves the fields that `record` does not name, such as the creation data of an
    // existing incident.
    transaction.set(incident, record, { merge: true });
    // Storing the id on the ticket is what lets the next publication find this incident and update
    // it.
    return {
      ticket: { knownIssueId: incident.id },
      notifications: [
        {
          relatedIssueId: incident.id,
          type: 'KNOWN_ISSUE',
          title: `Incidencia publicada: ${title}`,
          body: `${actor.name} publicó o actualizó una incidencia conocida desde el ticket ${ticketShortCode(id)}.`,
        },
      ],
    };
  });
}

/** The ticket keeps its link. A transaction, so that it fails without a connection instead of holding the desk's buttons. */
export const withdrawKnownIssue = (incidentId: string, actor: SupportActor): Promise<void> =>
  transact(async (transaction) => {
    // `update` fails when the document does not exist, whereas `set` would create an incident
    // holding nothing but these fields.
    transaction.update(doc(incidentsCollection(), incidentId), {
      active: false,
      ...updatedBy(actor),
    });
  });
