import { Search } from 'lucide-react';
import { useState } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { EmptyState } from '@/controls/EmptyState';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { readCalendarDate } from '@/core/calendar/calendarDates';
import { accountColorStyle } from '@/finance/expenses/accounts/accountColors';
import {
  type ExpenseAccount,
  findExpenseAccount,
} from '@/finance/expenses/accounts/expenseAccounts';
import { parseExpenseAmount } from '@/finance/expenses/list/expenseClassification';
import { formatExpensePesos } from '@/finance/expenses/list/expenseTexts';
import { useManifestNumbers } from '@/finance/expenses/record/useManifestNumbers';
import { deliveryNoteOf } from '@/finance/expenses/terminal/dayExpenseRules';
import type { DayExpenses } from '@/finance/expenses/terminal/useDayExpenses';
import styles from './ExpenseTerminal.module.css';

export interface DayExpensesCardProps {
  list: DayExpenses;
  accounts: readonly ExpenseAccount[];
}

export function DayExpensesCard({ list, accounts }: DayExpensesCardProps) {
  const { rows, isLoading, failure } = list;
  const [wantedDay, setWantedDay] = useState(list.day);
  const manifestNumbers = useManifestNumbers(rows);
  const isWaiting = isLoading && rows.length === 0;
  const isToday = list.day === useWorkingDate();
  const title = isToday ? 'Gastos de Hoy' : 'Resultados';
  return (
    <section className={`card ${styles.card}`} aria-label={title}>
      <header className={styles.dayHead}>
        <h2 className="card-title">
          {title}{' '}
          {!isWaiting && !failure && <small className="muted">{rows.length} registros</small>}
        </h2>
        <div className={styles.tools}>
          <span className="muted">Filtrar:</span>
          <DatePickerButton value={wantedDay} onChange={setWantedDay} buttonLabel="Fecha" />
          <button
            className="btn small"
            type="button"
            title="Buscar en esta fecha"
            disabled={!wantedDay}
            onClick={() => list.search(wantedDay)}
          >
            <Search aria-hidden="true" />
          </button>
        </div>
      </header>
      {isWaiting && <LoadingRows />}
      {failure && <LoadFailure message={failure} onRetry={list.retry} />}
      {!isLoading && !failure && rows.length === 0 && (
        <EmptyState
          list={null}
          message={isToday ? 'No hay gastos registrados hoy' : 'Sin registros en esta fecha'}
        />
      )}
      <ul className={styles.rows}>
        {rows.map((expense) => {
          const { beneficiario, fecha, cuentaContable } = expense;
          const account =
            findExpenseAccount(accounts, expense.codigoCuentaContable) ??
            findExpenseAccount(accounts, cuentaContable);
          const note = deliveryNoteOf(expense, manifestNumbers);
          return (
            <li key={expense.id}>
              <span className={styles.avatar} aria-hidden="true">
                {beneficiario?.slice(0, 2).toUpperCase() || 'NA'}
              </span>
              <b className="cut">{beneficiario}</b>
              <b className={`num ${styles.spent}`}>
                - {formatExpensePesos(parseExpenseAmount(expense.monto))}
              </b>
              <div className={styles.details}>
                <span>{`Fecha: ${fecha} · Creado: ${readCalendarDate(expense.createdAt) || fecha}`}</span>
                <span className={styles.account}>
                  {account ? (
                    <span className="badge" style={accountColorStyle(account.color)}>
                      {expense.nombreCuentaContable || account.nombre}
                    </span>
                  ) : (
                    cuentaContable
                  )}
                </span>
                {note && <p>{note}</p>}
              </div>
            </li>
          );
        })}
      </ul>
    </section>
  );
}
