import { doc, getDoc } from 'firebase/firestore';
import { useState } from 'react';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { db } from '@/core/cloud/cloudClient';
import { formatCOP } from '@/core/formatting/money';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { type FacturaCompra, readPaidAmount } from '@/core/records/purchaseRecords';
import { eliminarFacturaCompra } from '@/shell/handlers/subsystemServices';

export interface PurchaseInvoiceHandlers {
  /** Shown on "FACTURA_COMPRA_VIEW". */
  selectedFacturaCompra: FacturaCompra | null;
  establecerFacturaSeleccionada(invoice: FacturaCompra | null): void;
  /** Being edited on "MERCANCIA_CARGA". */
  editingFacturaCompra: FacturaCompra | null;
  onViewFacturaCompra(invoice: FacturaCompra): void;
  onEditFacturaCompra(invoice: FacturaCompra): void;
  onCancelEditFacturaCompra(): void;
  /** Asks, deletes and reports. */
  onDeleteFacturaCompra(invoiceId: string): Promise<void>;
}

/** An invoice that the App doesn't hold; null when it doesn't exist. */
async function readInvoice(id: string): Promise<FacturaCompra | null> {
  if (!id || id.includes('/')) return null;
  const data = (await getDoc(doc(db, 'facturas_compra', id))).data();
  if (!data) return null;
  const lineas = [data.lineas, data.items].find(Array.isArray) ?? [];
  return { ...data, id, lineas } as FacturaCompra;
}

/** The payments of a deleted invoice stay, and nothing else would tell of them. */
function deletionQuestion(invoice: FacturaCompra): string {
  const question = `¿Eliminar Factura No. ${invoice.numeroFactura}?`;
  const paid = readPaidAmount(invoice);
  return paid > 0
    ? `${question} Ya se pagaron ${formatCOP(paid)}: ese dinero quedará sin factura y fuera de los libros.`
    : question;
}

export function usePurchaseInvoiceHandlers(
  app: AppHandlerContext,
  adminView: ScreenId,
): PurchaseInvoiceHandlers {
  const { sesion, facturasCompra, registrarCambioLocal, resolveActorName, setAdminView } = app;
  const [selected, select] = useState<FacturaCompra | null>(null);
  const [editing, edit] = useState<FacturaCompra | null>(null);
  // However the form is left: the next purchase must not be typed over this invoice.
  if (editing && adminView !== 'MERCANCIA_CARGA') edit(null);

  const deleteInvoice = async (invoice: FacturaCompra) => {
    const { id, numeroFactura, lineas } = invoice;
    const actorId = sesion?.user.trim() ?? '';
    try {
      await eliminarFacturaCompra(id, {
        actor: { id: actorId, nombre: resolveActorName(actorId) },
        expectedPreviousLineas: lineas ?? null,
      });
      const left = facturasCompra.eliminarFacturaCompraLocal(id);
      registrarCambioLocal('facturasCompra', left.length);
      showSuccessAlert('ELIMINACIÓN_EXITOSA', [`Factura ${numeroFactura} eliminada.`]);
    } catch (error) {
      showErrorAlert('ERROR_DE_ELIMINACIÓN', [getErrorText(error, 'Fallo al eliminar.')]);
    }
  };

  return {
    selectedFacturaCompra: selected,
    establecerFacturaSeleccionada: select,
    editingFacturaCompra: editing,
    onViewFacturaCompra(invoice) {
      select(invoice);
      edit(null);
      setAdminView('FACTURA_COMPRA_VIEW');
    },
    onEditFacturaCompra(invoice) {
      edit(invoice);
      select(null);
      setAdminView('MERCANCIA_CARGA');
    },
    onCancelEditFacturaCompra() {
      edit(null);
      select(null);
      setAdminView('MERCANCIA_CARGA');
    },
    async onDeleteFacturaCompra(invoiceId) {
      try {
        const held = facturasCompra.referenciaFacturasCompra.current;
        const invoice = held.find(({ id }) => id === invoiceId) ?? (await readInvoice(invoiceId));
        if (!invoice) {
          showErrorAlert('FACTURA_COMPRA_ELIMINAR_ERROR', ['No encontrada']);
          return;
        }
        confirmAction('CONFIRMAR_ELIMINACIÓN', () => deleteInvoice(invoice), [
          deletionQuestion(invoice),
        ]);
      } catch (error) {
        showErrorAlert('ERROR_DE_ELIMINACIÓN', [getErrorText(error, 'Fallo al eliminar.')]);
      }
    },
  };
}
