/*
 * Works out the money fields of an invoice on a save. What was paid comes from the stored record;
 * balance and state follow from it and the new total.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import {
  type FacturaCompra,
  isVoidedInvoice,
  type PurchaseInvoiceState,
  readPaidAmount,
} from '@/core/records/purchaseRecords';
import { PurchaseNotice } from '@/purchasing/services/purchaseNotice';

export type PurchaseSettlement = Pick<
  FacturaCompra,
  'total' | 'montoPagado' | 'saldoPendiente' | 'estado' | 'fechaUltimoAbono'
>;

export function paymentStateOf(paid: number, balance: number): PurchaseInvoiceState {
  // Tested first, so a total of 0 with nothing paid counts as PAGADO.
  if (balance <= 0) return 'PAGADO';
  return paid > 0 ? 'PARCIAL' : 'PENDIENTE';
}

/** From the stored invoice and its new total; throws a text for the user when more than the new total is paid. */
export function settlePurchaseInvoice(
  stored: Partial<FacturaCompra> | null,
  newTotal: number,
  estado: string,
): PurchaseSettlement {
  const total = Math.round(toFiniteNumber(newTotal));
  const montoPagado = readPaidAmount(stored);
  if (montoPagado > total) {
    throw new PurchaseNotice(
      'El total de la factura no puede quedar por debajo del valor ya pagado.',
    );
  }
  // Not negative after the check above: 11900 with 5900 paid leaves 6000, hence PARCIAL.
  const saldoPendiente = total - montoPagado;
  // Either side is enough: a save with another `estado` can't revive a voided invoice.
  const isVoided = isVoidedInvoice(stored) || isVoidedInvoice({ estado });
  return {
    total,
    montoPagado,
    saldoPendiente,
    estado: isVoided ? 'ANULADO' : paymentStateOf(montoPagado, saldoPendiente),
    fechaUltimoAbono: stored?.fechaUltimoAbono ?? '',
  };
}
