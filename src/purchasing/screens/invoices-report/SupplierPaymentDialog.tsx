/*
 * Lets the user register a payment for one invoice, with an amount and the account it is paid
 * from. Submitting checks the input against the balance, sends the payment through the service,
 * reports what was applied and closes the dialog. The paid amount and the balance are derived from
 * the invoice passed in. While a payment is running, the fields and buttons are disabled and the
 * dialog ignores attempts to close it.
 */
import { DollarSign } from 'lucide-react';
import { type FormEvent, useId, useState } from 'react';
import { Modal } from '@/controls/Modal';
import { NumberField } from '@/controls/NumberField';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { formatCOP } from '@/core/formatting/money';
import { showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { readPaidAmount } from '@/core/records/purchaseRecords';
import type { PurchaseReportInvoice } from '@/purchasing/screens/invoices-report/purchaseReportInvoice';
import {
  balanceOf,
  findPaymentRefusal,
  PAYMENT_ACCOUNTS,
} from '@/purchasing/services/supplierPaymentRules';
import { registrarPagoCompra } from '@/purchasing/services/supplierPayments';
import styles from './PurchaseReport.module.css';

export interface SupplierPaymentDialogProps {
  /** The record as it was when the dialog opened. */
  invoice: PurchaseReportInvoice;
  onClose(): void;
}

/**
 * Takes the text of a real Error and falls back to a general message for anything else that was
 * thrown.
 */
const tellFailure = (error: unknown) =>
  showWarningAlert(error instanceof Error ? getErrorText(error) : 'No se pudo registrar el pago.');

export function SupplierPaymentDialog({ invoice, onClose }: SupplierPaymentDialogProps) {
  // Shown for a part-paid invoice, and also sent along as the paid amount that the user's decision
  // was based on.
  const paid = readPaidAmount(invoice);
  const balance = balanceOf(invoice);
  const state = invoice.estado.toUpperCase();
  // Ties the confirm button to the form, as the button sits in the footer outside it. Clicking it
  // and pressing Enter in the form lead to the same handler.
  const formId = useId();
  // Starts at the full balance, so paying off the invoice needs just an account. This is an
  // initial value: a later change of the balance would not touch the text.
  const [amountText, setAmountText] = useState(String(balance));
  const [accountCode, setAccountCode] = useState('');
  const { isBusy, run } = useAction();
  const attempt = useAttemptId();

  const confirmSupplierPayment = (event: FormEvent) => {
    // Keeps the browser from submitting the form itself, which would reload the page.
    event.preventDefault();
    // Empty text becomes 0 and text that is no number becomes NaN; both go to the refusal check as
    // they are.
    const monto = Number(amountText);
    const refusal = findPaymentRefusal(monto, balance, accountCode);
    const account = PAYMENT_ACCOUNTS.find(({ code }) => code === accountCode);
    if (refusal || !account) {
      showWarningAlert(refusal);
      return;
    }
    void run(async () => {
      // The request id is taken for this pair of amount and account. If the call rejects, the
      // lines after it are skipped, so the dialog stays open with what was entered.
      const { montoAplicado, estado } = await registrarPagoCompra({
        facturaId: invoice.id,
        monto,
        expectedMontoPagado: paid,
        cuentaPagoContable: account.code,
        requestId: attempt.take([monto, account.code]),
      });
      // Uses the amount and state that the service returned, not the typed amount.
      showSuccessAlert(`Pago registrado: ${formatCOP(montoAplicado)}. Estado: ${estado}.`);
      onClose();
    }, tellFailure);
  };

  return (
    <Modal
      open
      useSheetMobile
      maxWidth="450px"
      title={
        <span className={styles.dialogTitle}>
          <DollarSign aria-hidden="true" /> Registrar Pago
        </span>
      }
      onClose={() => isBusy || onClose()}
      footer={
        <>
          <button className="btn" type="button" disabled={isBusy} onClick={onClose}>
            Cancelar
          </button>
          <button className="btn primary" type="submit" form={formId} disabled={isBusy}>
            {isBusy ? 'Guardando...' : 'Confirmar Pago'}
          </button>
        </>
      }
    >
      <form id={formId} className="layout-section" onSubmit={confirmSupplierPayment}>
        <div>
          <div>
            Factura: <b>{invoice.numeroFactura}</b>
          </div>
          <div>
            Estado actual: <b>{state}</b>
          </div>
        </div>
        <dl className="facts">
          {state === 'PARCIAL' && (
            <div>
              <dt>Abonado acumulado:</dt>
              <dd>{formatCOP(paid)}</dd>
            </div>
          )}
          <div className="sum">
            <dt>Saldo pendiente a pagar</dt>
            <dd>{formatCOP(balance)}</dd>
          </div>
        </dl>
        <label className="field">
          <span>Monto a pagar</span>
          <NumberField
            placeholder="Ej: 120.000"
            disabled={isBusy}
            value={amountText}
            onChange={setAmountText}
          />
        </label>
        <label className="field">
          <span>El pago sale de</span>
          <select
            disabled={isBusy}
            value={accountCode}
            onChange={({ target }) => setAccountCode(target.value)}
          >
            <option value="">Seleccionar cuenta</option>
            {PAYMENT_ACCOUNTS.map(({ code, label }) => (
              <option key={code} value={code}>
                {label}
              </option>
            ))}
          </select>
        </label>
      </form>
    </Modal>
  );
}
