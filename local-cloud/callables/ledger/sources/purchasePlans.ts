import {
  isReceivedPurchase,
  isVoidedPurchase,
  purchaseDate,
} from '@/accounting/screen/shell/operationLists';
import { bogotaDayOf } from '@/core/calendar/bogotaDate';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { Fields } from '../../../contract';
import { type Books, isPaymentAccount, oncePerBooks } from '../books';
import { isDocumentId, trimmedOf } from '../requestChecks';
import {
  amountOf,
  describe,
  describePayment,
  type Planner,
  partyOf,
  payment,
} from './operationPlan';
import { vatOfPurchase } from './vatRates';

export const planPurchase: Planner = (_, id, invoice) => {
  if (!isReceivedPurchase(invoice)) return null;
  const total = amountOf(invoice.total);
  const vat = roundToCents(vatOfPurchase(invoice));
  return {
    date: purchaseDate(invoice),
    party: partyOf(invoice.proveedorContactoId, invoice.proveedor),
    vouchers: [
      {
        sourceType: 'FACTURA_COMPRA',
        description: describe(
          `Factura de compra ${trimmedOf(invoice.numeroFactura) || id}`,
          invoice.proveedor,
        ),
        amounts: [total, vat],
        entries: () => [
          ['1435', total - vat],
          ['240810', vat],
          ['2205', -total],
        ],
      },
    ],
  };
};

/** Pesos by the invoice's id. */
const paidByInvoice = oncePerBooks(({ tx }) => {
  const paid = new Map<string, number>();
  for (const { fields } of tx.find('pagos_proveedores')) {
    const id = trimmedOf(fields.facturaCompraId);
    paid.set(id, (paid.get(id) ?? 0) + (amountOf(fields.monto) || 0));
  }
  return paid;
});

/** Why the payment doesn't fit its invoice; "" when it does. */
function differenceOf(books: Books, invoiceId: string, invoice: Fields | null): string {
  if (!invoice) return 'La factura de compra de este pago no existe.';
  if (isVoidedPurchase(invoice)) return 'La factura de compra de este pago está anulada.';
  // Payments are whole pesos, older totals aren't.
  const excess = (paidByInvoice(books).get(invoiceId) ?? 0) - amountOf(invoice.total);
  return excess >= 1 ? 'Los pagos de la factura de compra superan su total.' : '';
}

export const planSupplierPayment: Planner = (books, _, paid) => {
  const invoiceId = trimmedOf(paid.facturaCompraId);
  const invoice = isDocumentId(invoiceId) ? books.tx.get(`facturas_compra/${invoiceId}`) : null;
  const date = bogotaDayOf(paid.fecha);
  const party = partyOf(invoice?.proveedorContactoId, invoice?.proveedor);
  const amount = amountOf(paid.monto);
  const subject = `Pago de la factura ${trimmedOf(invoice?.numeroFactura) || invoiceId}`;
  const named = describePayment(subject, amount, date, invoice?.proveedor);
  const message = differenceOf(books, invoiceId, invoice);
  if (message) {
    const problem = { code: 'FUENTE_YA_NO_CONTABILIZABLE', message } as const;
    return { date, party, named, vouchers: [], problem };
  }
  const chosen = trimmedOf(paid.cuentaPagoContable);
  const account = isPaymentAccount(chosen) ? chosen : '';
  return {
    date,
    party,
    named,
    vouchers: [
      {
        sourceType: 'PAGO_PROVEEDOR',
        description: describe(subject, invoice?.proveedor),
        amounts: [amount],
        account,
        entries: () => payment('2205', amount, account || books.paymentAccount),
      },
    ],
  };
};
