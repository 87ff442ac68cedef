import { normalizeAccountKey } from '@/accounting/services/accountKey';
import { expenseAccountCodeForConcept } from '@/accounting/services/expenseConceptLadder';
import type { GastoGeneral, WalletId } from '@/core/records/expenseRecord';
import { toTrimmedText } from '@/core/text/trimmedText';

export const SUPPLIER_ACCOUNT = '2205';

export const WALLET_IDS: readonly WalletId[] = ['COSTOS', 'UTILIDAD', 'AHORROS'];

/** The account's code, else the code that its texts suggest, else its name. */
export function expenseAccountKey(expense: GastoGeneral): string {
  const { categoriaGastoOriginal, nombreCuentaContable, cuentaContable, observacion } = expense;
  const texts = [categoriaGastoOriginal, nombreCuentaContable, cuentaContable, observacion];
  return (
    toTrimmedText(expense.codigoCuentaContable) ||
    expenseAccountCodeForConcept(texts.filter(Boolean).join(' ')) ||
    toTrimmedText(cuentaContable)
  );
}

/** Whatever the accents and the case; the wallet and the financial summary have stricter rules of their own. */
export function isSupplierPaymentExpense(expense: GastoGeneral): boolean {
  const category = expense.categoriaGastoOriginal || expense.cuentaContable;
  return (
    toTrimmedText(expense.codigoCuentaContable) === SUPPLIER_ACCOUNT ||
    normalizeAccountKey(category) === 'PAGO PROVEEDORES'
  );
}

/** The stored wallet, else COSTOS for a supplier payment and UTILIDAD for the rest. */
export function resolveExpenseWallet(expense: GastoGeneral): WalletId {
  const stored = toTrimmedText(expense.wallet).toUpperCase();
  const wallet = WALLET_IDS.find((id) => id === stored);
  return wallet ?? (isSupplierPaymentExpense(expense) ? 'COSTOS' : 'UTILIDAD');
}

/** Pesos: the number, else the digits of the text. */
export function parseExpenseAmount(value: unknown): number {
  if (typeof value === 'number' && Number.isFinite(value)) return value;
  return Number(String(value ?? '').replace(/\D/g, ''));
}
