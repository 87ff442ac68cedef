import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { formatDay } from '@/core/formatting/dateFormats';
import { formatCOP } from '@/core/formatting/money';
import { confirmAction, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { saveGeneralExpense } from '@/finance/expenses/record/expenseService';
import type { CompensationSimulationModalProps } from '@/kpi/dashboard/payroll/CompensationSimulationModal';
import {
  type BookedPayment,
  leftForAdvanceNote,
  PAYROLL_ACCOUNT,
} from '@/kpi/dashboard/payroll/payrollPayment';
import { readPayments } from '@/kpi/dashboard/payroll/payrollReads';

const NOT_BOOKED = 'Error al guardar el gasto en base de datos.';

export interface Payment extends BookedPayment {
  label: string;
  /** The day on which it is due, YYYY-MM-DD. */
  day: string;
}

/**
 * A collaborator's booked payments, and the booking of another. Nothing is read without `mayBook`.
 * `isUpToDate` is asked before anybody is paid, and says itself why not.
 */
export function usePayrollPayments(
  beneficiary: string,
  author: CompensationSimulationModalProps['currentUser'],
  mayBook: boolean,
  isUpToDate: () => Promise<boolean>,
) {
  const stored = useRead(mayBook ? beneficiary : null, () => readPayments(beneficiary));
  const [bookedHere, setBookedHere] = useState<ReadonlyMap<string, BookedPayment>>(new Map());
  const booking = useAction();

  const book = async (payment: Payment) => {
    const { label, amount, day, leftForAdvance } = payment;
    const left = leftForAdvance === undefined ? '' : leftForAdvanceNote(leftForAdvance);
    const { estado } = await saveGeneralExpense({
      cuentaContable: PAYROLL_ACCOUNT,
      monto: amount,
      fecha: todayLocalISODate(),
      observacion: `${label} - ${formatDay(day, { day: 'numeric', month: 'long' })}${left}`,
      beneficiario: beneficiary,
      creadoPorId: author?.id || 'sistema',
      creadoPorNombre: author?.username || 'Sistema',
      rolUsuario: author?.roleId ?? '',
    });
    setBookedHere((booked) => new Map(booked).set(label, payment));
    if (estado === 'DUPLICADO') {
      showWarningAlert('Este gasto ya estaba registrado. No se creó un segundo registro.');
    } else showSuccessAlert('Gasto registrado y guardado en contabilidad.');
  };

  const confirmAndBook = (payment: Payment) =>
    confirmAction(`¿Registrar gasto por ${formatCOP(payment.amount)}?`, async () => {
      await booking.run(() => book(payment), NOT_BOOKED);
      // Also after a failure: only the answer may have been lost.
      stored.retry();
    });

  const registerPayrollExpense = (payment: Payment) =>
    booking.run(async () => {
      if (await isUpToDate()) confirmAndBook(payment);
    }, NOT_BOOKED);

  return {
    /** Undefined while the payment is open. */
    paidAs: (label: string) => stored.data?.get(label) ?? bookedHere.get(label),
    isReady: !stored.isLoading && !stored.failure && !booking.isBusy,
    hasFailed: stored.failure !== '',
    retry: stored.retry,
    registerPayrollExpense,
  };
}
