import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readPaidAmount, type StoredAmounts } from '@/core/records/purchaseRecords';

export const PAYMENT_ACCOUNTS = [
  { code: '1110', label: 'Bancos' },
  { code: '1105', label: 'Caja' },
] as const;

/** Whole pesos, at least 0. */
export const balanceOf = (invoice: StoredAmounts): number =>
  Math.max(0, Math.round(toFiniteNumber(invoice.total)) - readPaidAmount(invoice));

/** Why the payment can't be made; "" when it can. The dialog and the server both ask. */
export function findPaymentRefusal(amount: number, balance: number, account: string): string {
  if (!Number.isInteger(amount) || amount <= 0) return 'Monto inválido.';
  if (amount > balance) return `El pago supera el saldo pendiente de ${formatCOP(balance)}.`;
  const isKnown = PAYMENT_ACCOUNTS.some(({ code }) => code === account);
  return isKnown ? '' : 'Selecciona si el pago sale de Caja o Bancos.';
}
