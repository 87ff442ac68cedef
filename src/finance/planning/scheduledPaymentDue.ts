import { toFiniteNumber } from '@/core/formatting/numbers';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';

/** What a scheduled payment owes in a period; pesos, not rounded. */
export interface ScheduledPaymentDue {
  /** Instalments due before the period. */
  carryoverCount: number;
  /** Instalments due inside the period. */
  currentCount: number;
  carryoverAmount: number;
  currentAmount: number;
  /** Still to pay up to the end of the period. */
  totalPendingAmount: number;
  /** Due up to the end of the period, before payments. */
  totalDueAmount: number;
  appliedAmount: number;
  /** YYYY-MM-DD of the first instalment after the period, where the record is a series. */
  nextDueDate: string | null;
}

const NOTHING_DUE: ScheduledPaymentDue = {
  carryoverCount: 0,
  currentCount: 0,
  carryoverAmount: 0,
  currentAmount: 0,
  totalPendingAmount: 0,
  totalDueAmount: 0,
  appliedAmount: 0,
  nextDueDate: null,
};

const LONGEST_SERIES = 600;
export const DAYS_A_STEP: Readonly<Record<string, number>> = { SEMANAL: 7, QUINCENAL: 15 };

/** Months count from 1; a day or month beyond its end rolls over. */
const dayText = (year: number, month: number, day: number) =>
  new Date(Date.UTC(year, month - 1, day, 12)).toJSON()?.slice(0, 10) ?? '';

/** "" for a text that names no day. */
function readDay(text: string): string {
  const [year, month, day] = text.split('-').map(Number);
  return year && month && day ? dayText(year, month, day) : '';
}

/** The due date that many steps after `first`. A monthly series returns to its anchor day after a short month. */
export function stepDueDate(
  first: string,
  frequency: string,
  steps: number,
  anchorDay?: number,
): string {
  const [year = 0, month = 0, day = 0] = first.split('-').map(Number);
  if (frequency !== 'MENSUAL')
    return dayText(year, month, day + steps * (DAYS_A_STEP[frequency] ?? 0));
  const lastDay = new Date(Date.UTC(year, month + steps, 0)).getUTCDate();
  return dayText(year, month + steps, Math.min(anchorDay ?? day, lastDay));
}

/** An unknown frequency counts once. */
export const isRecurring = (frequency: string): boolean =>
  frequency === 'MENSUAL' || frequency in DAYS_A_STEP;

export const frequencyOf = ({ frecuencia }: PagoProgramado): string =>
  frecuencia?.toUpperCase() || 'UNICA';

/** One instalment of a programme; an older record stands for a whole series. */
export const isInstalment = ({ modeloVersion }: PagoProgramado): boolean =>
  toFiniteNumber(modeloVersion) >= 2;

export const isClosed = ({ estado }: PagoProgramado): boolean =>
  ['PAGADO', 'CANCELADO', 'ANULADO'].includes(estado.toUpperCase());

export const appliedAmountOf = ({ montoAbonado, montoPagado }: PagoProgramado): number =>
  Math.max(0, toFiniteNumber(montoAbonado ?? montoPagado));

function instalmentDue(
  payment: PagoProgramado,
  due: string,
  start: string,
  end: string,
): ScheduledPaymentDue {
  const amount = toFiniteNumber(payment.monto);
  const applied = appliedAmountOf(payment);
  const appliedAmount = Math.min(applied, amount);
  if (!due || !start || !end || due > end) return { ...NOTHING_DUE, appliedAmount };
  const balance = payment.saldoPendiente === null ? 0 : Number(payment.saldoPendiente);
  const pending = Math.max(0, Number.isFinite(balance) ? balance : amount - applied);
  const count = pending > 0 ? 1 : 0;
  return {
    ...NOTHING_DUE,
    ...(due < start
      ? { carryoverCount: count, carryoverAmount: pending }
      : { currentCount: count, currentAmount: pending }),
    totalPendingAmount: pending,
    totalDueAmount: amount,
    appliedAmount,
  };
}

/** What was paid settles the earliest instalments first. */
function seriesDue(
  payment: PagoProgramado,
  first: string,
  start: string,
  end: string,
): ScheduledPaymentDue {
  const amount = toFiniteNumber(payment.monto);
  if (!first || !start || !end || amount <= 0) return NOTHING_DUE;
  const frequency = frequencyOf(payment);
  const most = isRecurring(frequency) ? LONGEST_SERIES : 1;
  let count = 0;
  let carryoverCount = 0;
  let next = first;
  while (next <= end && count < most) {
    if (next < start) carryoverCount++;
    next = stepDueDate(first, frequency, ++count);
  }
  const totalDueAmount = count * amount;
  const appliedAmount = Math.min(appliedAmountOf(payment), totalDueAmount);
  const carryoverAmount = Math.max(0, carryoverCount * amount - appliedAmount);
  const totalPendingAmount = totalDueAmount - appliedAmount;
  return {
    carryoverCount,
    currentCount: count - carryoverCount,
    carryoverAmount,
    currentAmount: totalPendingAmount - carryoverAmount,
    totalPendingAmount,
    totalDueAmount,
    appliedAmount,
    nextDueDate: isRecurring(frequency) ? next : null,
  };
}

/** Both days YYYY-MM-DD, included. */
export function computeScheduledPaymentDue(
  payment: PagoProgramado,
  periodStart: string,
  periodEnd: string,
): ScheduledPaymentDue {
  if (isClosed(payment)) return { ...NOTHING_DUE, appliedAmount: appliedAmountOf(payment) };
  const compute = isInstalment(payment) ? instalmentDue : seriesDue;
  return compute(
    payment,
    readDay(payment.fechaProgramada),
    readDay(periodStart),
    readDay(periodEnd),
  );
}

/** What can be paid now: an instalment's balance, or what a series owes up to the end of the month. */
export function payableAmountOf(
  payment: PagoProgramado,
  month: { start: string; end: string },
): number {
  return isInstalment(payment)
    ? Math.max(0, toFiniteNumber(payment.saldoPendiente ?? payment.monto))
    : computeScheduledPaymentDue(payment, month.start, month.end).totalPendingAmount;
}
