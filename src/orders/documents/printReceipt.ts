import { showWarningAlert } from '@/core/messages/alertService';
import { printHtmlInHiddenFrame } from '@/core/printing/printFrame';
import type { Cliente } from '@/core/records/cliente';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import type { AjustesApp } from '@/core/records/settingsRecord';
import { buildReceiptHtmlDocument } from '@/orders/documents/receiptDocument';

export interface PrintedReceipt {
  /** As it stands on the card. */
  order: Pedido;
  client: Cliente;
  appSettings?: AjustesApp;
  formasDePago: MaestroItem[];
}

/** Prints the 80 mm receipt, or says why not. */
export function printReceipt(
  { order, client, appSettings, formasDePago }: PrintedReceipt,
  notStartedText = 'El navegador bloqueó la ventana de impresión.',
): void {
  if (!appSettings?.printSettings) {
    showWarningAlert('Aún no están cargados los ajustes de impresión.');
    return;
  }
  const page = buildReceiptHtmlDocument(order, appSettings, client, formasDePago);
  const hasStarted = printHtmlInHiddenFrame(page, {
    onError: () => showWarningAlert('No se pudo abrir la vista previa de impresión.'),
  });
  if (!hasStarted) showWarningAlert(notStartedText);
}
