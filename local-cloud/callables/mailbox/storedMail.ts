import { createHash } from 'node:crypto';
import { type FacturaElectronicaInbox, INBOX_COLLECTION } from '@/accounting/mailbox/inboxRecord';
import type { MailboxTarget } from '@/accounting/mailbox/oauthMessage';

export interface MailedFile {
  name: string;
  mimeType: string;
  content: Buffer;
}

/** A mail as it arrives, with what could be read of its document. */
export interface Mail extends Omit<FacturaElectronicaInbox, 'attachments' | 'attachmentNames'> {
  receivedAt: Date;
  files: readonly MailedFile[];
}

export const authorizationPath = (target: MailboxTarget): string =>
  `buzon_autorizaciones/${target}`;

/** Callables have no file storage here, so an attachment's bytes lie in a document that no client reads. */
export const contentPath = (attachmentPath: string): string =>
  `buzon_adjuntos/${createHash('sha256').update(attachmentPath).digest('hex')}`;

/** Stays of a mail whose record was deleted for good, so that no later fetching brings it back. */
export const deletedMailPath = (id: string): string => `buzon_eliminados/${id}`;

/** The record of a mail and the contents of its files, by their paths. */
export function documentsOfMail(
  { id, files, ...record }: Mail,
  storedAt: Date,
): Record<string, Record<string, unknown>> {
  const stamps = { createdAt: storedAt, updatedAt: storedAt };
  const pathOf = (name: string) => `facturas_electronicas/${id}/${name}`;
  return {
    [`${INBOX_COLLECTION}/${id}`]: {
      estado: 'PENDIENTE',
      ...stamps,
      ...record,
      attachments: files.map(({ name }) => ({ name, path: pathOf(name) })),
      attachmentNames: files.map(({ name }) => name),
    },
    ...Object.fromEntries(
      files.map(({ name, mimeType, content }) => [
        contentPath(pathOf(name)),
        { mimeType, contentBase64: content.toString('base64'), ...stamps },
      ]),
    ),
  };
}
