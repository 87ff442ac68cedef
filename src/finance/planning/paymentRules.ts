import { daysBetween } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';
import { capitalOwedOf, interestDueOn, isDebt } from '@/finance/planning/instalmentPlan';
import type { InstalmentPayment } from '@/finance/planning/obligationService';
import { formatPesos } from '@/finance/shared/pesos';

/** `tone` is the class of its pill. */
export function dueStatusLabel(
  { estado, fechaProgramada }: PagoProgramado,
  today: string,
): { text: string; tone: string } {
  if (estado === 'PAGADO') return { text: 'Pagado', tone: 'ok' };
  const days = daysBetween(today, fechaProgramada);
  if (Number.isNaN(days)) return { text: '—', tone: '' };
  if (days === 0) return { text: 'Hoy', tone: 'preventive' };
  const span = Math.abs(days) === 1 ? '1 día' : `${Math.abs(days)} días`;
  if (days < 0) return { text: span, tone: 'urgent' };
  return { text: `En ${span}`, tone: days <= 3 ? 'waiting' : '' };
}

/** What settles the pending amount, and no more. */
export function proposePayment(
  payment: PagoProgramado,
  pending: number,
  fechaPago: string,
): InstalmentPayment {
  const whole = {
    cuotaId: payment.id,
    monto: pending,
    capitalPagado: 0,
    interesPagado: 0,
    fechaPago,
  };
  if (!isDebt(payment)) return whole;
  const owed = capitalOwedOf(payment);
  const interest = interestDueOn(payment, pending);
  const agreed =
    payment.modalidadPago === 'CUOTA_FIJA'
      ? Math.max(0, pending - interest)
      : toFiniteNumber(payment.capitalProgramado) || pending;
  const capital = payment.modalidadPago === 'SOLO_INTERES' ? 0 : Math.min(agreed, owed, pending);
  return withShares(
    whole,
    roundToCents(capital),
    roundToCents(Math.min(interest, pending - capital)),
  );
}

export const withShares = (
  payment: InstalmentPayment,
  capitalPagado: number,
  interesPagado: number,
): InstalmentPayment => ({
  ...payment,
  capitalPagado,
  interesPagado,
  monto: roundToCents(capitalPagado + interesPagado),
});

/** "" when it may be sent. */
export function findPaymentFault({ monto, fechaPago }: InstalmentPayment, most: number): string {
  if (monto <= 0) return 'El abono debe ser mayor a 0.';
  if (monto > most) return `El abono no puede superar el saldo pendiente de ${formatPesos(most)}.`;
  return /^\d{4}-\d{2}-\d{2}$/.test(fechaPago) ? '' : 'Seleccione la fecha real del pago.';
}
