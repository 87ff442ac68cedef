import { doc, serverTimestamp, type Transaction } from 'firebase/firestore';
import { transact } from '@/core/documents/transactions';
import { writeForLater } from '@/core/documents/writeForLater';
import { missingFileNames } from '@/settings/support/attachmentRules';
import { uploadSupportAttachments } from '@/settings/support/attachmentUpload';
import { readStoredMessage, readStoredTicket } from '@/settings/support/storedSupport';
import {
  messagesCollection,
  notificationsCollection,
  ticketsCollection,
} from '@/settings/support/supportCollections';
import type {
  SoporteAdjunto,
  SoporteMensaje,
  SoporteTicket,
  SupportActor,
  SupportNotificationType,
} from '@/settings/support/supportRecords';

/** One press of a button, however often it has to be repeated. */
export interface TicketAttempt {
  /** The new documents are named after it, so that a repeat finds them. */
  id: string;
  ticketId: string;
  actor: SupportActor;
}

export interface SupportNotificationDraft {
  /** Without one the notification goes to the support team. */
  recipientUserId?: string;
  relatedIssueId?: string;
  type: SupportNotificationType;
  title: string;
  body: string;
}

/** What an action stores, all of it or nothing. */
export interface TicketWrites {
  /** Fields of the ticket, besides `updatedAt`. */
  ticket: object;
  message?: Pick<SoporteMensaje, 'text' | 'kind'> & { attachments?: SoporteAdjunto[] };
  notifications: SupportNotificationDraft[];
}

const INTERNAL_KINDS: readonly SoporteMensaje['kind'][] = ['SYSTEM', 'NOTE'];

const notificationRef = (attemptId: string, place: number) =>
  doc(notificationsCollection(), `${attemptId}-${place}`);

/** The notification for each of these users, but for a missing one and the one who acts. */
export const notifyOthers = (
  actor: SupportActor,
  userIds: readonly (string | undefined)[],
  draft: SupportNotificationDraft,
): SupportNotificationDraft[] =>
  userIds
    .filter((id) => id && id !== actor.id)
    .map((recipientUserId) => ({ ...draft, recipientUserId }));

/** Leaves out drafts without title or body, and repeated ones. */
function createSupportNotifications(
  transaction: Transaction,
  { id, ticketId, actor }: TicketAttempt,
  drafts: readonly SupportNotificationDraft[],
): void {
  const sent = new Set<string>();
  for (const { recipientUserId = '', ...draft } of drafts) {
    const key = JSON.stringify([
      draft.relatedIssueId,
      recipientUserId,
      draft.type,
      draft.title.trim(),
    ]);
    if (!draft.title.trim() || !draft.body.trim() || sent.has(key)) continue;
    transaction.set(notificationRef(id, sent.size), {
      ...draft,
      ticketId,
      recipientUserId,
      audience: recipientUserId ? 'USER' : 'SUPPORT_TEAM',
      createdById: actor.id,
      createdByName: actor.name,
      isRead: false,
      createdAt: serverTimestamp(),
    });
    sent.add(key);
  }
}

type Plan<Ticket> = (
  ticket: Ticket,
  transaction: Transaction,
) => TicketWrites | Promise<TicketWrites>;

/**
 * Stores what `plan` makes of the ticket as it stands (null: there is none yet), unless this attempt is stored
 * already. Gives the attachments of the stored message.
 */
export function storeTicketWrites(
  attempt: TicketAttempt,
  plan: Plan<SoporteTicket | null>,
): Promise<SoporteAdjunto[]> {
  const { id, ticketId, actor } = attempt;
  return transact(async (transaction) => {
    const [stored, earlierMessage, earlierNotification] = await Promise.all([
      transaction.get(doc(ticketsCollection(), ticketId)),
      transaction.get(doc(messagesCollection(ticketId), id)),
      transaction.get(notificationRef(id, 0)),
    ]);
    if (earlierMessage.exists() || earlierNotification.exists()) {
      return readStoredMessage(earlierMessage.data()).attachments;
    }

    const current = stored.exists() ? readStoredTicket({ ...stored.data(), id: ticketId }) : null;
    const { ticket, message, notifications } = await plan(current, transaction);
    transaction.set(stored.ref, { ...ticket, updatedAt: serverTimestamp() }, { merge: true });
    const attachments = message?.attachments ?? [];
    if (message) {
      transaction.set(earlierMessage.ref, {
        ...message,
        attachments,
        isInternal: INTERNAL_KINDS.includes(message.kind),
        createdAt: serverTimestamp(),
        createdById: actor.id,
        createdByName: actor.name,
        createdByRole: actor.role,
      });
    }
    createSupportNotifications(transaction, attempt, notifications);
    return attachments;
  });
}

/** The same for a ticket that has to exist. */
export const changeTicket = (
  attempt: TicketAttempt,
  plan: Plan<SoporteTicket>,
): Promise<SoporteAdjunto[]> =>
  storeTicketWrites(attempt, (ticket, transaction) => {
    if (!ticket) throw new Error('El ticket ya no existe.');
    return plan(ticket, transaction);
  });

export interface TicketComment {
  text: string;
  kind: 'COMMENT' | 'NOTE';
  files: readonly File[];
  notifications(ticket: SoporteTicket): SupportNotificationDraft[];
}

/** From either side. Gives the names of the files that could not be attached; the others stay on the message. */
export async function addTicketComment(
  attempt: TicketAttempt,
  { text, kind, files, notifications }: TicketComment,
): Promise<string[]> {
  const attachments = await uploadSupportAttachments({ ...attempt, files, scope: 'MESSAGE' });
  const stored = await changeTicket(attempt, (ticket) => ({
    ticket: { lastCommentAt: serverTimestamp() },
    message: { text, kind, attachments },
    notifications: notifications(ticket),
  }));
  return missingFileNames(files, stored);
}

export function markSupportNotificationRead(notificationId: string, failure: string): void {
  const document = doc(notificationsCollection(), notificationId);
  const fields = { isRead: true, readAt: serverTimestamp() };
  writeForLater([{ action: 'update', document, fields }], failure);
}
