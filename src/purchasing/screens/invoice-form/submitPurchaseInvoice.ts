import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import {
  type FacturaCompra,
  isGoodsReceived,
  isVoidedInvoice,
} from '@/core/records/purchaseRecords';
import {
  isLineComplete,
  type PurchaseFormState,
} from '@/purchasing/screens/invoice-form/purchaseFormState';
import {
  areLinesUnchanged,
  totalToSave,
} from '@/purchasing/screens/invoice-form/purchaseFormTotals';
import type { SaveFacturaCompra } from '@/purchasing/services/useSavePurchaseInvoice';

type Has = (permission: PermissionId) => boolean;

export interface PurchaseSubmission {
  form: PurchaseFormState;
  /** Null for a new purchase. */
  facturaAEditar: FacturaCompra | null;
  /** Id that a new invoice keeps when its save is tried again. */
  draftId: string;
  saveId: string;
  has: Has;
  saveFacturaCompra: SaveFacturaCompra;
}

export const mayEditInvoice = (invoice: FacturaCompra, has: Has): boolean =>
  has('compras:editar') || (has('compras:recibir_mercancia') && !isGoodsReceived(invoice));

/** Whether this person's save takes the invoice's goods into stock for the first time. */
export const receivesGoods = (invoice: FacturaCompra | null, has: Has): boolean =>
  has('compras:recibir_mercancia') &&
  (!invoice || (!isGoodsReceived(invoice) && !isVoidedInvoice(invoice)));

/** The message's key and its argument; null when nothing is missing. */
function findGap(form: PurchaseFormState): [string, string] | null {
  if (!form.lineas.some(isLineComplete)) {
    return ['LÍNEAS INVÁLIDAS', 'No hay líneas válidas (Precio > 0 y Cant > 0) para procesar.'];
  }
  if (!form.proveedorContactoId || !form.proveedor) {
    return ['PROVEEDOR REQUERIDO', 'Seleccione un proveedor creado en Contactos.'];
  }
  return form.numeroFactura
    ? null
    : ['NÚMERO DE FACTURA REQUERIDO', 'Ingrese el número de factura.'];
}

function warn(text: string): 'stopped' {
  showWarningAlert(text);
  return 'stopped';
}

/** "stopped" after a check that spoke to the user; rejects with the error of the save. */
export async function submitPurchaseInvoice(
  submission: PurchaseSubmission,
): Promise<'saved' | 'stopped'> {
  const { form, facturaAEditar: edited, has } = submission;
  if (!(edited ? mayEditInvoice(edited, has) : has('compras:crear'))) {
    return warn('No tienes permiso para guardar esta factura de compra.');
  }
  const gap = findGap(form);
  if (gap) {
    showErrorAlert(gap[0], [gap[1]]);
    return 'stopped';
  }
  const isUnchanged = edited !== null && areLinesUnchanged(edited, form.lineas);
  const changesStock = edited !== null && isGoodsReceived(edited) && !isUnchanged;
  if (changesStock && !has('compras:recibir_mercancia')) {
    return warn(
      'Necesitas permiso para recibir mercancía antes de cambiar productos o cantidades de una compra recibida.',
    );
  }
  const total = totalToSave(form.lineas, edited);
  if (edited && !has('compras:pagar') && Math.round(total) !== Math.round(edited.total || 0)) {
    return warn(
      'Necesitas permiso para registrar pagos antes de cambiar el total de esta factura.',
    );
  }

  // State, paid amount, receipt and authors follow from the invoice as the save finds it.
  const processInventory = changesStock || receivesGoods(edited, has);
  await submission.saveFacturaCompra(
    {
      ...form,
      id: edited?.id ?? submission.draftId,
      total,
      numeroRemision: edited?.numeroRemision ?? '',
    },
    {
      processInventory,
      saveId: submission.saveId,
      opened: edited,
    },
  );
  if (isUnchanged && !processInventory) {
    showSuccessAlert('FACTURA ACTUALIZADA', [
      'Solo se actualizaron datos de la factura. Inventario sin cambios.',
    ]);
  }
  return 'saved';
}
