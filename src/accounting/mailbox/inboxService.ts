/*
 * Links the mailbox to the cloud: a live list of entries, the writing of a record's state, and
 * calls to server functions for file contents and deletion. State changes are written straight to
 * the record's document, while files and deletions go through callables. None of these functions
 * checks the user's rights; refusals reach the caller as errors.
 */
import { collection, doc, serverTimestamp } from 'firebase/firestore';
import { type InboxEntry, toInboxEntry } from '@/accounting/mailbox/inboxEntries';
import {
  type FacturaElectronicaInbox,
  INBOX_COLLECTION,
  type InboxDocumentType,
  type InboxState,
  readStoredInboxRecord,
} from '@/accounting/mailbox/inboxRecord';
import { mailboxSettings } from '@/accounting/mailbox/mailboxSettings';
import { db } from '@/core/cloud/cloudClient';
import { callFunction } from '@/core/documents/callables';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { onlineList } from '@/core/live/onlineList';
import { readTimestampMillis } from '@/core/time/timestamps';

/** Newest first, without the banks' notices. Only documents that changed are read again. */
export function subscribeInbox(
  onEntries: (entries: InboxEntry[]) => void,
  onError: (error: unknown) => void,
): () => void {
  // Each stored document is converted on its own, and a bank's notice becomes null there.
  return onlineList(
    (database) => collection(database, INBOX_COLLECTION),
    (stored) => toInboxEntry(readStoredInboxRecord(stored), mailboxSettings),
    { tellsOffline: true },
  )((entries) => {
    // `filter` makes a new array, so reversing in place leaves the array that `onlineList` handed
    // over as it was.
    const shown = entries.filter((entry) => entry !== null).reverse();
    // The order goes by `receivedAt` alone, although an entry's `day` may come from `createdAt` or
    // `fechaFactura`.
    onEntries(sortNewestFirst(shown, ({ record }) => readTimestampMillis(record.receivedAt)));
  }, onError);
}

/** The last review stays on a record that is reopened or discarded. */
export async function saveInboxState(
  record: FacturaElectronicaInbox,
  estado: InboxState,
  reviewer: string,
): Promise<void> {
  const isReview = estado === 'REVISADA';
  // Outside a review the old values are written back from the record that the caller holds. A
  // missing one becomes null, because Firestore by default refuses undefined.
  const fields = {
    estado,
    updatedAt: serverTimestamp(),
    reviewedAt: isReview ? serverTimestamp() : (record.reviewedAt ?? null),
    reviewedBy: isReview ? reviewer : (record.reviewedBy ?? null),
  };
  const document = doc(db, INBOX_COLLECTION, record.id);
  await writeAtomically([{ action: 'update', document, fields }]);
}

/** `mimeType` is what the mail's sender claimed. */
export async function fetchInboxAttachment(
  docId: string,
  path: string,
): Promise<{ bytes: Uint8Array<ArrayBuffer>; mimeType?: string }> {
  const answer = await callFunction<{ contentBase64?: string; mimeType?: string } | null>(
    'getElectronicInvoiceAttachmentDownloadUrl',
    { docId, path },
  );
  // Empty content counts as a failure too, so a file of zero bytes can't be fetched.
  if (!answer?.contentBase64) throw new Error('La función no devolvió el contenido de la factura.');
  const content = atob(answer.contentBase64);
  // `atob` gives one character per byte, with codes from 0 to 255, so the codes are the bytes:
  // "AMj/" becomes 0, 200, 255. Decoding it as text would alter a PDF.
  const bytes = new Uint8Array(content.length).map((_, place) => content.charCodeAt(place));
  return { bytes, mimeType: answer.mimeType };
}

export interface InboxDeletion {
  deletedRecords: number;
  /** Kept, because their files couldn't be removed. */
  failedRecords: number;
}

/**
 * Takes either chosen ids or a whole type. A promise that resolves may still report records that
 * were kept.
 */
export const deleteInboxRecords = (
  which: { docIds: string[] } | { documentType: InboxDocumentType },
): Promise<InboxDeletion> => callFunction('deleteElectronicInvoiceInboxRecords', which);
