import {
  collection,
  doc,
  getAggregateFromServer,
  getDoc,
  query,
  sum,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import type { ExpenseInput, GastoGeneral } from '@/core/records/expenseRecord';
import {
  expenseAccountKey,
  parseExpenseAmount,
} from '@/finance/expenses/list/expenseClassification';
import { formatExpensePesos } from '@/finance/expenses/list/expenseTexts';
import {
  getAccountMonthlyBudget,
  getMonthDateRange,
  normalizeMonthlyBudgets,
} from '@/finance/planning/monthlyBudget';

/** By everybody, on expenses that carry the code. */
async function readSpent(code: string, month: string): Promise<number> {
  const range = getMonthDateRange(month);
  if (!range) return 0;
  const expenses = query(
    collection(db, 'gastos_generales'),
    where('codigoCuentaContable', '==', code),
    where('fecha', '>=', range.start),
    where('fecha', '<=', range.end),
  );
  return (await getAggregateFromServer(expenses, { spent: sum('monto') })).data().spent;
}

/** Why the expense doesn't fit into its account's budget of the month; "" when it does, or without a budget. */
export async function findBudgetRefusal(
  { fecha, monto, codigoCuentaContable: code = '' }: ExpenseInput,
  edited: GastoGeneral | null,
): Promise<string> {
  const month = fecha.slice(0, 7);
  const stored = await getDoc(doc(db, 'configuracion', 'presupuestos_mensuales'));
  const budget = getAccountMonthlyBudget(normalizeMonthlyBudgets(stored.data()), month, code);
  if (!budget.configurado) return '';

  // A salary of the payroll is stored without a code, and no sum holds it.
  const isOfBudget =
    edited !== null && expenseAccountKey(edited) === code && edited.fecha.startsWith(month);
  const own = isOfBudget ? parseExpenseAmount(edited.monto) : 0;
  // A correction that spends no more is never held back, however much the account has spent already.
  if (isOfBudget && monto <= own) return '';
  const summed = edited?.codigoCuentaContable === code ? own : 0;
  const others = Math.max(0, (await readSpent(code, month)) - summed);
  if (others + monto <= budget.monto) return '';
  return [
    `Esta cuenta supera su presupuesto mensual. Disponible: ${formatExpensePesos(Math.max(0, budget.monto - others))}`,
    `Intentas registrar: ${formatExpensePesos(monto)}`,
    `Presupuesto: ${formatExpensePesos(budget.monto)}`,
  ].join(' | ');
}
