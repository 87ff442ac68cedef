import { type InvoiceFile, shownTypeOf } from '@/accounting/mailbox/inboxAttachments';
import { fetchInboxAttachment } from '@/accounting/mailbox/inboxService';
import { downloadFile } from '@/core/files/downloadFile';

/** Milliseconds that the window gets to take over the content. */
const HELD_FOR = 60_000;

/** To be called in the press itself, or the browser refuses; null when it does. */
export function openWaitingWindow(): Window | null {
  // With "noopener" the browser wouldn't hand over the window.
  const opened = window.open('', '_blank');
  if (opened) {
    opened.opener = null;
    opened.document.title = 'Abriendo factura...';
  }
  return opened;
}

/** Shows the file in the waiting window; one that isn't safe to show is downloaded instead. */
export async function showAttachment(
  waiting: Window,
  docId: string,
  file: InvoiceFile,
): Promise<void> {
  const { bytes, mimeType } = await fetchInboxAttachment(docId, file.path);
  const type = shownTypeOf(mimeType);
  if (!type) {
    waiting.close();
    downloadFile(file.name, new Blob([bytes], { type: 'application/octet-stream' }));
    return;
  }
  const address = URL.createObjectURL(new Blob([bytes], { type }));
  waiting.location.replace(address);
  setTimeout(() => URL.revokeObjectURL(address), HELD_FOR);
}
