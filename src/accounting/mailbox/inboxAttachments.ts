import type { FacturaElectronicaInbox } from '@/accounting/mailbox/inboxRecord';

export interface InvoiceFile {
  name: string;
  path: string;
}

/** The stored file that most likely shows the invoice. */
export function findInvoiceFile(record: FacturaElectronicaInbox): InvoiceFile | undefined {
  const files = (record.attachments ?? []).flatMap(({ name, path }) =>
    path ? [{ name: name || path.slice(path.lastIndexOf('/') + 1), path }] : [],
  );
  const endingIn = (ending: string) =>
    files.find(({ name }) => name.toLowerCase().endsWith(ending));
  return endingIn('.pdf') ?? endingIn('.zip') ?? endingIn('.xml') ?? files[0];
}

const SHOWN_TYPES = new Map([
  ['application/pdf', 'application/pdf'],
  ['image/png', 'image/png'],
  ['image/jpeg', 'image/jpeg'],
  ['image/webp', 'image/webp'],
  ['application/xml', 'text/plain;charset=utf-8'],
  ['text/xml', 'text/plain;charset=utf-8'],
]);

/**
 * The type under which a mailed file may be shown; none for one that is only downloaded. Anybody can mail a file, and
 * it opens under the application's own origin, so nothing that can hold a script is ever shown as what it claims to be.
 */
export function shownTypeOf(mimeType: string | undefined): string | undefined {
  const [type = ''] = (mimeType || 'application/pdf').split(';');
  return SHOWN_TYPES.get(type.trim().toLowerCase());
}
