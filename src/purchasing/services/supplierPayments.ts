import type { PaymentAccountCode } from '@/accounting/services/accountingRecords';
import { callFunction } from '@/core/documents/callables';
import { newRequestId } from '@/core/documents/requestIds';

export interface SupplierPaymentRequest {
  facturaId: string;
  /** Pesos. */
  monto: number;
  /** The invoice's `montoPagado` as the caller last saw it. */
  expectedMontoPagado: number;
  /** Where the money leaves from. */
  cuentaPagoContable: PaymentAccountCode;
  /** The same for every try of one payment; made when not given. */
  requestId?: string;
}

export interface SupplierPaymentResult {
  /** Pesos. */
  montoAplicado: number;
  /** The invoice's state after the payment. */
  estado: string;
}

export function registrarPagoCompra(
  payment: SupplierPaymentRequest,
): Promise<SupplierPaymentResult> {
  return callFunction('registrarPagoCompraSeguro', {
    facturaId: payment.facturaId.trim(),
    monto: Math.round(payment.monto),
    expectedMontoPagado: Math.round(payment.expectedMontoPagado),
    cuentaPagoContable: payment.cuentaPagoContable,
    requestId: payment.requestId?.trim() || newRequestId(),
  });
}

/** Has the server bring older payments into their present form; harmless when there are none. */
export function migrarPagosProveedores(): Promise<unknown> {
  return callFunction('migrarPagosProveedoresExistentes');
}
