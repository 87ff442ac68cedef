import type { Cliente } from '@/clients/record/cliente';
import { safeExternalHref } from '@/core/links/safeExternalHref';
import { showWarningAlert } from '@/core/messages/alertService';
import { printHtmlInHiddenFrame } from '@/orders/documents/printFrame';
import { buildReceiptHtmlDocument } from '@/orders/documents/receiptDocument';
import { openOfficialPdf } from '@/orders/documents/useOrderDocuments';
import type { Pedido } from '@/orders/record/orderRecord';
import type { AjustesApp } from '@/settings/company/settingsRecord';
import type { MaestroItem } from '@/settings/lists/maestroItem';

export interface PrintedOrder {
  /** As it stands in the editor. */
  order: Pedido;
  client: Cliente;
  /** Address of the provider's PDF, for an order that is invoiced electronically. */
  pdfUrl?: string;
  appSettings?: AjustesApp;
  formasDePago: MaestroItem[];
}

/** The official PDF where there is one, else the receipt. Call it in the press itself: it may open a tab. */
export function printOrder({
  order,
  client,
  pdfUrl,
  appSettings,
  formasDePago,
}: PrintedOrder): void {
  const officialPdf = safeExternalHref(pdfUrl);
  if (officialPdf) {
    openOfficialPdf(officialPdf);
    return;
  }
  if (!appSettings?.printSettings) {
    showWarningAlert('Aún no están cargados los ajustes de impresión.');
    return;
  }
  const page = buildReceiptHtmlDocument(order, appSettings, client, formasDePago);
  const hasStarted = printHtmlInHiddenFrame(page, {
    onError: () => showWarningAlert('No se pudo abrir la vista previa de impresión.'),
  });
  if (!hasStarted) showWarningAlert('El navegador bloqueó la ventana de impresión.');
}
