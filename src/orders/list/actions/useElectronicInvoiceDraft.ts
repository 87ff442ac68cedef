/*
 * Makes an electronic invoice draft for an order and shows it in a new tab.
 * `confirmElectronicInvoiceDraft` checks permission, the order and the loaded settings before it
 * asks the user. Agreement starts `createDraft`, which opens a blank tab at once and sends it to
 * the address from `prepareDraft` when that arrives. A failure on the way closes the tab and is
 * reported.
 */
import { useState } from 'react';
import { createAlegraSaleInvoiceDraft } from '@/accounting/electronic-invoicing/alegraServices';
import { companyIdFromNit } from '@/accounting/services/companyActivation';
import { useAction } from '@/controls/useAction';
import { buildSettings } from '@/core/cloud/buildSettings';
import { formatCOP } from '@/core/formatting/money';
import {
  confirmAction,
  showErrorAlert,
  showSuccessAlert,
  showWarningAlert,
} from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { Pedido } from '@/core/records/orderRecord';
import type { AjustesApp } from '@/core/records/settingsRecord';
import {
  canCreateElectronicInvoiceDraft,
  getElectronicInvoiceBlockReason,
  getInvoiceableLines,
  leavesOutReturns,
} from '@/orders/list/actions/electronicInvoiceRules';
import { orderNumber } from '@/orders/list/orderText';

export interface ElectronicInvoiceDraftInput {
  /** Undefined until they are loaded. */
  appSettings?: AjustesApp;
  /**
   * Permission to make drafts, checked before the question and again before the tab is opened.
   */
  allowed: boolean;
}

export interface ElectronicInvoiceDraft {
  /** Order whose draft is being made. */
  preparingOrderId: string | null;
  /** Asks, makes the draft and opens it in the provider's page; to be called from the click itself. */
  confirmElectronicInvoiceDraft(order: Pedido): void;
}

/** Makes the draft and gives the address under which the provider shows it. */
async function prepareDraft(order: Pedido, companyNit: string | undefined): Promise<string> {
  const companyId = companyIdFromNit(companyNit);
  // Checked before the draft is requested, since without this setting there would be no page on
  // which to show it.
  if (!buildSettings.invoicingProviderUrl) {
    throw new Error('Falta configurar la dirección de Alegra en esta instalación.');
  }
  // The last argument contains the current time, so attempts made at different milliseconds pass
  // different strings even for the same order.
  const { alegraId } = await createAlegraSaleInvoiceDraft(
    companyId,
    order.id,
    getInvoiceableLines(order),
    `pedido-${order.id}-${Date.now()}`,
  );
  if (!alegraId) throw new Error('Alegra no devolvió el identificador del borrador preparado.');
  // Trailing slashes are dropped, so a base ending in "//" still gets just one before "invoice".
  const origin = buildSettings.invoicingProviderUrl.replace(/\/+$/, '');
  return `${origin}/invoice/edit/id/${encodeURIComponent(alegraId)}`;
}

/**
 * Anything thrown that isn't an Error gets the general text. Otherwise a leading "Firebase:" is
 * cut off: "Firebase: no access" reads "no access".
 */
function failureText(error: unknown): string {
  if (!(error instanceof Error)) return 'No fue posible preparar la vinculación con Alegra.';
  return getErrorText(error).replace(/^Firebase:\s*/i, '');
}

export function useElectronicInvoiceDraft({
  appSettings,
  allowed,
}: ElectronicInvoiceDraftInput): ElectronicInvoiceDraft {
  // Stays set after a run; `preparingOrderId` shows it only while the action is busy, so it needs
  // no reset.
  const [lastOrderId, setLastOrderId] = useState<string | null>(null);
  const preparing = useAction();

  const createDraft = async (order: Pedido) => {
    // Must come before the tab is opened: the same order gives the same tab name, and a second
    // call would blank the tab already waiting.
    if (preparing.isRunning()) return;
    if (!allowed || !canCreateElectronicInvoiceDraft(order)) {
      showWarningAlert(
        getElectronicInvoiceBlockReason(order) ||
          'Este pedido ya no está disponible para facturación electrónica.',
      );
      return;
    }
    // Browsers open tabs only inside the click, and "noopener" would give no tab to send to the draft.
    const tab = window.open('about:blank', `alegra-nueva-factura-${order.id}`);
    if (!tab) {
      showWarningAlert('El navegador bloqueó la pestaña de Alegra.');
      return;
    }
    setLastOrderId(order.id);
    await preparing.run(
      async () => {
        const address = await prepareDraft(order, appSettings?.companyNit);
        // Done while the tab is still blank and of this origin; afterwards the provider's page has
        // no hold on this window.
        tab.opener = null;
        // `replace` keeps the blank page out of the tab's history, so Back doesn't lead to it.
        tab.location.replace(address);
        showSuccessAlert(
          'Alegra abrió el borrador con el cliente y los ítems cargados. Revísalo y decide si guardas o emites.',
        );
      },
      (error) => {
        // Otherwise an empty tab would be left behind.
        tab.close();
        showErrorAlert(failureText(error));
      },
    );
  };

  return {
    preparingOrderId: preparing.isBusy ? lastOrderId : null,
    confirmElectronicInvoiceDraft(order) {
      if (!allowed) {
        showErrorAlert('No tienes permiso para crear facturas electrónicas.');
        return;
      }
      if (!canCreateElectronicInvoiceDraft(order)) {
        showWarningAlert(
          getElectronicInvoiceBlockReason(order) ||
            'Este pedido no está disponible para facturación electrónica.',
        );
        return;
      }
      if (!appSettings) {
        showWarningAlert('Aún no están cargados los datos de la empresa. Intenta de nuevo.');
        return;
      }
      const onReturns = leavesOutReturns(order)
        ? '\n\nLa devolución no va en esta factura: necesita una nota crédito.'
        : '';
      const what = `el pedido ${orderNumber(order)} por ${formatCOP(order.total)}`;
      confirmAction(
        `¿Deseas crear en Alegra un borrador de factura electrónica para ${what}?\n\nSe enviarán el cliente y los ítems a Alegra. Podrás revisar el borrador antes de guardarlo o emitirlo.${onReturns}`,
        () => createDraft(order),
        undefined,
        'Confirmar factura electrónica',
      );
    },
  };
}
