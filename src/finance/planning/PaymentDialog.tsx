/*
 * Shows one instalment in a modal and registers a payment against it. The record first seen
 * supplies the figures and the proposal, while `paid` holds what the user edits. Submitting checks
 * `paid` and passes it to payInstalment with a request id and the applied amount that was on
 * screen. When the service answers that the balance has changed, the held record is dropped and
 * the figures follow the live one. Success closes the dialog and then shows the confirming
 * message.
 */
import { CreditCard } from 'lucide-react';
import { type SubmitEvent, useId, useState } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { Modal } from '@/controls/Modal';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { monthAround } from '@/core/calendar/periods';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';
import { isDebt } from '@/finance/planning/instalmentPlan';
import { savingNoteOf } from '@/finance/planning/obligationForm';
import { payInstalment } from '@/finance/planning/obligationService';
import {
  isBalanceChange,
  paymentFailureText,
  paymentSuccessText,
} from '@/finance/planning/obligationTexts';
import { findPaymentFault, proposePayment, withShares } from '@/finance/planning/paymentRules';
import {
  appliedAmountOf,
  computeScheduledPaymentDue,
  payableAmountOf,
} from '@/finance/planning/scheduledPaymentDue';
import { AmountField } from '@/finance/shared/AmountField';
import shared from '@/finance/shared/finance.module.css';
import { formatPesos } from '@/finance/shared/pesos';

export interface PaymentDialogProps {
  /** The live record. */
  current: PagoProgramado;
  /**
   * Prefix of the request id that goes out with the payment.
   */
  userId: string;
  /**
   * The modal is open for as long as it is mounted, so the caller closes it by no longer rendering
   * it. Called on dismissal and after a successful payment.
   */
  onClose(): void;
}

export function PaymentDialog({ current, userId, onClose }: PaymentDialogProps) {
  // It stays as it was seen, so that a payment whose answer was lost is still sendable; null after a change by others.
  const [seen, setSeen] = useState<PagoProgramado | null>(current);
  // After a balance change this is the live record, so the figures are new while `paid` still
  // holds what the user typed.
  const payment = seen ?? current;
  const today = useWorkingDate();
  const month = monthAround(today);
  // For anything but a debt this is also the limit in `register` and the amount that "Usar total"
  // fills in.
  const pending = payableAmountOf(payment, month);
  const savingNote = savingNoteOf(payment);
  const { appliedAmount } = computeScheduledPaymentDue(payment, month.start, month.end);
  // The proposal is worked out once, on mount; a later change of the record does not overwrite
  // what was typed.
  const [paid, setPaid] = useState(() => proposePayment(payment, pending, today));
  // Ties the submit button to the form, because the button sits in the modal's footer, outside the
  // form element.
  const formId = useId();
  const attempt = useAttemptId();
  const { isBusy, isRunning, run } = useAction();

  // Dismissal does nothing while a payment is being sent, so its outcome still finds the dialog in
  // place.
  const close = () => {
    if (!isRunning()) onClose();
  };
  // The applied amount lets the service notice a payment made meanwhile: if the dialog saw 0
  // applied and 60,000 is stored by now, it rejects the payment instead of adding a second one.
  const send = async () => {
    const answer = await payInstalment(
      paid,
      `${userId}-${attempt.take(paid)}`,
      appliedAmountOf(payment),
    );
    // Calls onClose itself, since `close` holds back while the action is running.
    onClose();
    showSuccessAlert(paymentSuccessText(answer));
  };
  // Without preventDefault the browser would submit the form and reload the page.
  const register = (event: SubmitEvent) => {
    event.preventDefault();
    // A debt has no upper limit here, because capital may be repaid ahead of the plan: an
    // instalment of 40,000 can take 90,000. Other obligations take at most what is pending.
    const fault = findPaymentFault(paid, isDebt(payment) ? Number.POSITIVE_INFINITY : pending);
    if (fault) showErrorAlert(fault);
    else {
      // Holds on to the record this attempt is sent with. That matters after a balance change,
      // when `seen` is null and the live record would otherwise move on under a payment whose
      // answer is lost.
      setSeen(payment);
      run(send, (error) => {
        // Other failures keep the held record, so that a retry carries the same applied amount as
        // the first try.
        if (isBalanceChange(error)) setSeen(null);
        showErrorAlert(paymentFailureText(error));
      });
    }
  };

  return (
    <Modal
      open
      onClose={close}
      title={
        <>
          <CreditCard size={18} aria-hidden="true" /> Registrar pago: {payment.beneficiario}
        </>
      }
      subtitle={payment.concepto}
      maxWidth="520px"
      useSheetMobile
      mobileFullHeight={false}
      footer={
        <>
          <button className="btn" type="button" disabled={isBusy} onClick={close}>
            Cancelar
          </button>
          <button className="btn primary" type="submit" form={formId} disabled={isBusy}>
            {isBusy ? 'Guardando...' : 'Registrar pago'}
          </button>
        </>
      }
    >
      <form id={formId} className="layout-stack-md" onSubmit={register}>
        <div>
          <div className="muted">Saldo pendiente a pagar</div>
          <div className={shared.figure}>{formatPesos(pending)}</div>
        </div>
        <dl className="facts">
          <div>
            <dt>Frecuencia</dt>
            <dd>{payment.frecuencia || 'UNICA'}</dd>
          </div>
          <div>
            <dt>Valor de la cuota</dt>
            <dd>{formatPesos(payment.monto)}</dd>
          </div>
          <div>
            <dt>Ya abonado</dt>
            <dd>{formatPesos(appliedAmount)}</dd>
          </div>
          <div>
            <dt>Saldo pendiente</dt>
            <dd>{formatPesos(pending)}</dd>
          </div>
        </dl>
        <div className="field">
          <span>Fecha real del pago</span>
          <DatePickerButton
            fullWidth
            buttonLabel="Seleccionar fecha"
            value={paid.fechaPago}
            onChange={(fechaPago) => setPaid({ ...paid, fechaPago })}
          />
        </div>
        {isDebt(payment) ? (
          <>
            <div className="form-grid">
              <AmountField
                label="Abono a capital"
                amount={paid.capitalPagado}
                onChange={(capital) => setPaid(withShares(paid, capital, paid.interesPagado))}
              />
              <AmountField
                label="Interés pagado"
                amount={paid.interesPagado}
                onChange={(interest) => setPaid(withShares(paid, paid.capitalPagado, interest))}
              />
            </div>
            <dl className="facts">
              <div>
                <dt>Total del pago</dt>
                <dd>{formatPesos(paid.monto)}</dd>
              </div>
            </dl>
            <small className="muted">
              Solo el interés será gasto; el capital reducirá la deuda.
            </small>
          </>
        ) : (
          <>
            <AmountField
              label="Valor a registrar"
              amount={paid.monto}
              onChange={(monto) => setPaid({ ...paid, monto })}
            />
            <div className={shared.tools}>
              <small className="muted">Puedes registrar el pago total o un abono parcial.</small>
              <button
                className="btn small"
                type="button"
                onClick={() => setPaid({ ...paid, monto: pending })}
              >
                Usar total
              </button>
            </div>
            {savingNote && <small className="muted">{savingNote}</small>}
          </>
        )}
      </form>
    </Modal>
  );
}
