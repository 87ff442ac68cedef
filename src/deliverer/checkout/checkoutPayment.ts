import type { BancoEntrega, LineaEntrega } from '@/core/records/registroEntrega';
import { isShort, totalToCollect } from '@/deliverer/checkout/deliveryLines';
import { formatDeviceAmount } from '@/deliverer/home/manifestFigures';

/** Whole pesos; null while the method is switched off. */
export interface Payment {
  cash: number | null;
  transfer: number | null;
  bank: BancoEntrega | null;
}

export type PaymentMethod = 'cash' | 'transfer';

export const NO_PAYMENT: Payment = { cash: null, transfer: null, bank: null };

export const paidAmount = ({ cash, transfer }: Payment) => (cash ?? 0) + (transfer ?? 0);

/** A method that is switched on takes what the other leaves of the total. */
export function toggleMethod(payment: Payment, method: PaymentMethod, total: number): Payment {
  if (payment[method] === null)
    return { ...payment, [method]: Math.max(0, total - paidAmount(payment)) };
  return method === 'cash'
    ? { ...payment, cash: null }
    : { ...payment, transfer: null, bank: null };
}

/** Why the money can't be taken as it is entered; null when it can. */
export function paymentObstacle(payment: Payment, total: number): string | null {
  const paid = paidAmount(payment);
  if (paid === 0 && total > 0) return 'Seleccione método de pago.';
  if (payment.transfer && !payment.bank) return 'Seleccione banco.';
  return paid === total ? null : `El recaudo debe sumar ${formatDeviceAmount(total)}.`;
}

/** The first thing that keeps a delivery from being recorded. */
export function deliveryObstacle(
  lines: readonly LineaEntrega[],
  payment: Payment,
  rating: number,
): string | null {
  if (rating === 0) return 'Debe calificar el servicio (NPS).';
  if (lines.some((line) => isShort(line) && line.causaNovedad === 'OK'))
    return 'Hay productos incompletos sin motivo.';
  return paymentObstacle(payment, totalToCollect(lines));
}
