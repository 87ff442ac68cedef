import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { defuseFormula } from '@/core/files/defuseFormula';
import { downloadFile } from '@/core/files/downloadFile';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import {
  parseExpenseAmount,
  resolveExpenseWallet,
} from '@/finance/expenses/list/expenseClassification';

const quoted = (text: string | undefined) => `"${defuseFormula(text ?? '').replaceAll('"', '""')}"`;

function toExpensesCsv(expenses: readonly GastoGeneral[]): string {
  const lines = expenses.map((expense) =>
    [
      expense.fecha,
      quoted(expense.beneficiario),
      quoted(expense.nombreCuentaContable || expense.cuentaContable),
      resolveExpenseWallet(expense),
      parseExpenseAmount(expense.monto),
      quoted(expense.observacion),
    ].join(','),
  );
  return ['Fecha,Beneficiario,Cuenta,Billetera,Monto,Observacion', ...lines].join('\n');
}

export function exportGeneralExpensesCsv(expenses: readonly GastoGeneral[]): void {
  const name = `gastos_${todayLocalISODate()}.csv`;
  downloadFile(name, toExpensesCsv(expenses), 'text/csv;charset=utf-8');
}
