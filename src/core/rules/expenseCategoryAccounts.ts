import type { GastoGeneral } from '@/core/records/expenseRecord';

/** Categories that stand for a posting account; compared in upper case. */
export type ExpenseCategory = 'PAGO ENTREGADOR' | 'COMBUSTIBLE' | 'PEAJES' | 'PAGO PROVEEDORES';

export const EXPENSE_CATEGORY_ACCOUNTS: Readonly<
  Record<ExpenseCategory, { codigo: string; nombre: string }>
> = {
  'PAGO ENTREGADOR': { codigo: '51355002', nombre: 'Entregas a clientes' },
  COMBUSTIBLE: { codigo: '519535', nombre: 'Combustibles y lubricantes' },
  PEAJES: { codigo: '519585', nombre: 'Peajes' },
  'PAGO PROVEEDORES': { codigo: '2205', nombre: 'Proveedores nacionales' },
};

const isExpenseCategory = (text: string): text is ExpenseCategory =>
  Object.hasOwn(EXPENSE_CATEGORY_ACCOUNTS, text);

/** Gives an expense without an account code the account of its category; any other expense unchanged. */
export function applyCategoryAccount<T extends Partial<GastoGeneral>>(expense: T): T {
  if (String(expense.codigoCuentaContable ?? '').trim()) return expense;
  const entered = String(expense.categoriaGastoOriginal || expense.cuentaContable || '').trim();
  const category = entered.toUpperCase();
  if (!isExpenseCategory(category)) return expense;
  const { codigo, nombre } = EXPENSE_CATEGORY_ACCOUNTS[category];
  return {
    ...expense,
    categoriaGastoOriginal: entered,
    cuentaContable: nombre,
    nombreCuentaContable: nombre,
    codigoCuentaContable: codigo,
  };
}
