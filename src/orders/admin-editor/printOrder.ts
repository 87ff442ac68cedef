import { safeExternalHref } from '@/core/links/safeExternalHref';
import { type PrintedReceipt, printReceipt } from '@/orders/documents/printReceipt';
import { openOfficialPdf } from '@/orders/documents/useOrderDocuments';

export interface PrintedOrder extends PrintedReceipt {
  /** Address of the provider's PDF, for an order that is invoiced electronically. */
  pdfUrl?: string;
}

/** The official PDF where there is one, else the receipt. Call it in the press itself: it may open a tab. */
export function printOrder({ pdfUrl, ...receipt }: PrintedOrder): void {
  const officialPdf = safeExternalHref(pdfUrl);
  if (officialPdf) openOfficialPdf(officialPdf);
  else printReceipt(receipt);
}
