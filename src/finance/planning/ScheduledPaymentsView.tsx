/*
 * Screen to schedule obligations, follow them and pay them. One live subscription supplies the
 * payments for the form, the month's dues and the list. The list's callbacks come back here:
 * paying opens the dialog when something is payable, editing fills the form, and cancelling asks
 * for confirmation first. None of these handlers alters the payments held here; changes arrive
 * through the subscription.
 */
import { CalendarClock } from 'lucide-react';
import { useRef, useState } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useWorkingDate } from '@/controls/useWorkingDate';
import type { DateRange } from '@/core/calendar/periods';
import { monthAround } from '@/core/calendar/periods';
import { useLiveSource } from '@/core/live/useLiveSource';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';
import type { Usuario } from '@/core/users/userRecords';
import { tellWithCause } from '@/finance/expenses/form/expenseSaving';
import { cancelObligation, liveScheduledPayments } from '@/finance/planning/obligationService';
import {
  computeScheduledPaymentDue,
  payableAmountOf,
} from '@/finance/planning/scheduledPaymentDue';
import { useObligationForm } from '@/finance/planning/useObligationForm';
import shared from '@/finance/shared/finance.module.css';
import { ObligationPartyCard } from './ObligationPartyCard';
import { ObligationTermsCard } from './ObligationTermsCard';
import { PaymentDialog } from './PaymentDialog';
import { ScheduledPaymentList } from './ScheduledPaymentList';

export interface ScheduledPaymentsViewProps {
  currentUser: Pick<Usuario, 'id' | 'username' | 'roleId'>;
  nit: string;
  /** The reports hub has none. */
  contactsSource?: Cliente[];
}

/**
 * One shared array keeps `payments` the same reference between renders until data arrives; a
 * literal in its place would be a new value on each render.
 */
const NONE: PagoProgramado[] = [];

/**
 * One due for each payment, in the same order, cancelled ones included.
 */
function duesOf({ start, end }: DateRange, payments: readonly PagoProgramado[]) {
  return payments.map((payment) => computeScheduledPaymentDue(payment, start, end));
}

export function ScheduledPaymentsView({
  currentUser,
  nit,
  contactsSource,
}: ScheduledPaymentsViewProps) {
  // An empty id falls back to 'usuario', so the request ids built in the dialog have a prefix
  // either way.
  const userId = currentUser.id || 'usuario';
  const live = useLiveSource('all', liveScheduledPayments);
  // Empty both before loading and when there is nothing, so the loading state is read from
  // `live.data`, not from here.
  const payments = live.data ?? NONE;
  const form = useObligationForm(nit, userId, payments);
  // The payment as it was clicked. Rendering looks up its live version by id and falls back to
  // this copy, so the dialog stays open even if the record drops out of the data.
  const [inDialog, setInDialog] = useState<PagoProgramado | null>(null);
  const top = useRef<HTMLDivElement>(null);
  const month = monthAround(useWorkingDate());

  // Stops a payment with nothing payable before the dialog opens.
  const pay = (payment: PagoProgramado) => {
    if (payableAmountOf(payment, month) > 0) setInDialog(payment);
    else showErrorAlert('Este pago no tiene saldo pendiente.');
  };
  // The form is at the top of the page, possibly out of sight from the row that was clicked.
  const edit = (payment: PagoProgramado) => {
    form.edit(payment);
    top.current?.scrollIntoView({ behavior: 'smooth' });
  };
  const cancel = (payment: PagoProgramado) =>
    confirmAction('¿Cancelar esta programación? El historial pagado se conservará.', () =>
      cancelObligation(payment).then((told) => {
        // Leaves edit mode if the cancelled payment was in the form, which would otherwise go on
        // editing it.
        if (form.editedId === payment.id) form.reset();
        showSuccessAlert(told);
      }, tellWithCause('Error al eliminar.')),
    );

  // A failed load replaces the list just when there is no data; with data at hand the list stays.
  // The dues are left undefined until loading ends, which differs from an empty list.
  return (
    <div ref={top} className="view-container layout-page">
      <ScreenHeader
        icon={<CalendarClock />}
        color="#0891b2"
        title="Programación de Pagos"
        subtitle="Gestiona tus obligaciones y compromisos"
      />
      <div className={shared.columns}>
        <ObligationPartyCard form={form} contactsSource={contactsSource} />
        <ObligationTermsCard form={form} dues={live.data && duesOf(month, live.data)} />
      </div>
      {live.hasFailed && !live.data ? (
        <LoadFailure message="No fue posible cargar los pagos programados." onRetry={live.retry} />
      ) : (
        <ScheduledPaymentList
          payments={payments}
          isLoading={!live.data}
          onPay={pay}
          onEdit={edit}
          onCancel={cancel}
        />
      )}
      {inDialog && (
        <PaymentDialog
          current={payments.find(({ id }) => id === inDialog.id) ?? inDialog}
          userId={userId}
          onClose={() => setInDialog(null)}
        />
      )}
    </div>
  );
}
