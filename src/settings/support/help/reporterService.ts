/*
 * Takes a reporter's support case to storage, both when it is opened and when something is added
 * to it later. Opening uploads the files first, then hands ticket, first message and notifications
 * to `storeTicketWrites` together, because the first two carry the uploaded attachments. A
 * follow-up leaves files and writes to `addTicketComment`. Both resolve to the names of files that
 * were not attached, so a caller has to look at the result even when nothing was thrown. The agent
 * ids that both need can be worked out from the roles read here.
 */
import { collection, getDocsFromServer, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { ROLES_COLLECTION } from '@/core/documents/collections';
import { listOf } from '@/core/documents/fieldKinds';
import type { RolePermissions } from '@/core/permissions/permissionPolicy';
import { missingFileNames } from '@/settings/support/attachmentRules';
import { uploadSupportAttachments } from '@/settings/support/attachmentUpload';
import {
  describeDiagnostics,
  describeNewCase,
  type SupportTicketForm,
} from '@/settings/support/help/supportCase';
import type { SupportReporter } from '@/settings/support/help/supportReporter';
import type { SupportDiagnostics } from '@/settings/support/supportRecords';
import { slaDueDate } from '@/settings/support/supportRules';
import {
  addTicketComment,
  notifyOthers,
  storeTicketWrites,
  type TicketAttempt,
} from '@/settings/support/supportService';
import { slaHoursForPriority } from '@/settings/support/supportVocabulary';

/** From the server: the cache may hold the user's own role alone. */
export async function readAllRoles(): Promise<RolePermissions[]> {
  // Rejects when the server cannot be reached instead of falling back to the cache, so callers
  // need an answer of their own for that case.
  const { docs } = await getDocsFromServer(collection(db, ROLES_COLLECTION));
  return docs.map((role) => ({
    id: role.id,
    permissions: listOf('text')(role.get('permissions')),
  }));
}

export interface NewSupportCase {
  /**
   * Chosen by the caller before anything is stored, since the upload already needs it.
   */
  ticketId: string;
  form: SupportTicketForm;
  files: readonly File[];
  reporter: SupportReporter;
  diagnostics: SupportDiagnostics;
  /**
   * Receive the notice of a new ticket. The acknowledgement to the reporter does not depend on
   * them.
   */
  agentIds: readonly string[];
}

/** Gives the names of the files that could not be attached. */
export async function registerSupportCase({
  ticketId,
  form,
  files,
  reporter,
  diagnostics,
  agentIds,
}: NewSupportCase): Promise<string[]> {
  // For a new case the ticket's id doubles as the id of the attempt, and upload and writes work
  // under the same pair.
  const attempt = { id: ticketId, ticketId, actor: reporter };
  const attachments = await uploadSupportAttachments({ ...attempt, files, scope: 'TICKET' });
  // The same hours go into the ticket and into the text of the acknowledgement. `slaDueDate` looks
  // them up by the same priority, so the promised hours and the stored due time agree.
  const hours = slaHoursForPriority(form.priority);
  const stored = await storeTicketWrites(attempt, () => ({
    ticket: {
      ...form,
      contactEmail: form.contactEmail.trim() || reporter.email,
      status: 'ABIERTO',
      source: 'AYUDA_SOPORTE_VIEW',
      reporterId: reporter.id,
      reporterName: reporter.name,
      reporterRole: reporter.role,
      diagnostics,
      diagnosticsText: describeDiagnostics(diagnostics),
      attachments,
      attachmentCount: attachments.length,
      slaTargetHours: hours,
      slaDueAt: slaDueDate(form.priority, new Date()),
      createdAt: serverTimestamp(),
      lastCommentAt: serverTimestamp(),
    },
    message: { text: describeNewCase(form), kind: 'SYSTEM', attachments },
    notifications: [
      {
        recipientUserId: reporter.id,
        type: 'ACK',
        title: `Caso recibido: ${form.subject}`,
        body: `Tu ticket quedó registrado con prioridad ${form.priority} y objetivo inicial de ${hours}h.`,
      },
      ...notifyOthers(reporter, agentIds, {
        type: 'NEW_TICKET',
        title: `Nuevo ticket en ${form.module}`,
        body: `${reporter.name} reportó: ${form.subject}`,
      }),
    ],
  }));
  // Compares the chosen files with what `storeTicketWrites` gave back, not with the local
  // `attachments`.
  return missingFileNames(files, stored);
}

/** Tells the assignee, else every agent. Gives the names of the files that could not be attached. */
export function sendTicketFollowUp(
  attempt: TicketAttempt,
  { text, files, agentIds }: { text: string; files: readonly File[]; agentIds: readonly string[] },
): Promise<string[]> {
  // Text of blanks alone becomes the standard sentence, so a follow-up that brings only files
  // still has a readable message.
  return addTicketComment(attempt, {
    text: text.trim() || 'Se adjuntó nueva evidencia al ticket.',
    kind: 'COMMENT',
    files,
    // A function, because assignee and subject are known only from the ticket handed to it. With
    // `assignedToId` "eva" the list is just ["eva"]; with an empty one it is `agentIds`.
    notifications: ({ assignedToId, subject }) =>
      notifyOthers(attempt.actor, assignedToId ? [assignedToId] : agentIds, {
        type: 'COMMENT',
        title: `Nuevo seguimiento en ${subject || 'ticket'}`,
        body: `${attempt.actor.name} agregó un comentario o evidencia nueva.`,
      }),
  });
}
