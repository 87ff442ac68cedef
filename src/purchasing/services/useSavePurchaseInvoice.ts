import { FirebaseError } from 'firebase/app';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { getErrorText, NO_CONNECTION } from '@/core/messages/errorText';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import { PurchaseNotice } from '@/purchasing/services/purchaseNotice';

export interface PurchaseSaveRequest {
  /** False stores the invoice without its goods. */
  processInventory?: boolean;
  /** Made when the form opens, and sent with every press. */
  saveId: string;
  /** The invoice as the form got it; null for a new purchase. */
  opened: Partial<FacturaCompra> | null;
}

/**
 * Saves the invoice and reports the outcome to the user; rejects after a reported failure.
 * The saved invoice reaches the lists through the historical sync.
 */
export type SaveFacturaCompra = (
  invoice: Partial<FacturaCompra>,
  request: PurchaseSaveRequest,
) => Promise<void>;

const UNCONFIRMED =
  'No se pudo confirmar el guardado. Revisa la conexión y guarda de nuevo: no se duplicará.';

const isConnectionFailure = (error: unknown) =>
  getErrorText(error) === NO_CONNECTION ||
  (error instanceof FirebaseError && ['deadline-exceeded', 'unknown'].includes(error.code));

async function saveAndReport(
  app: AppHandlerContext,
  invoice: Partial<FacturaCompra>,
  request: PurchaseSaveRequest,
): Promise<void> {
  const userId = app.sesion?.user.trim() ?? '';
  if (!(await app.verifySessionIdentity(userId))) {
    app.endMismatchedSession(true);
    throw new Error('La sesión de seguridad venció. Ingresa nuevamente para guardar la factura.');
  }
  try {
    // This file comes with the login screen, the services with the first save.
    const { storePurchaseInvoice } = await import('@/purchasing/services/storePurchaseInvoice');
    await storePurchaseInvoice(invoice, request, userId, app.resolveActorName);
  } catch (cause) {
    console.error('[factura-compra] save failed', cause);
    const error = isConnectionFailure(cause) ? new Error(UNCONFIRMED, { cause }) : cause;
    showErrorAlert(
      error instanceof PurchaseNotice
        ? error.message
        : `Error al guardar la Factura de Compra en la base de datos. ${getErrorText(error)}`,
    );
    throw error;
  }
  showSuccessAlert(`Factura de Compra No. ${invoice.numeroFactura} guardada con éxito.`);
}

export function useSavePurchaseInvoice(app: AppHandlerContext): SaveFacturaCompra {
  'use memo';
  return (invoice, request) => saveAndReport(app, invoice, request);
}
