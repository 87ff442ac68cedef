/*
 * Decides, from permission, state and balance in that order, whether a payment can be started.
 */
import { showWarningAlert } from '@/core/messages/alertService';
import {
  isPayable,
  type PurchaseReportInvoice,
} from '@/purchasing/screens/invoices-report/purchaseReportInvoice';
import { balanceOf } from '@/purchasing/services/supplierPaymentRules';

/** Whether the dialog may open; tells the user why not. */
export function openSupplierPayment(invoice: PurchaseReportInvoice, mayPay: boolean): boolean {
  if (!mayPay) {
    showWarningAlert('No tienes permiso para registrar pagos a proveedores.');
    return false;
  }
  // Refuses without a message; the row offers no pay button for such a state anyway.
  if (!isPayable(invoice)) return false;
  // A payable state is not enough: the balance must be above zero.
  if (balanceOf(invoice) > 0) return true;
  showWarningAlert('Esta factura ya no tiene saldo pendiente.');
  return false;
}
