import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import { showSuccessAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { ExpenseInput } from '@/core/records/expenseRecord';
import type { Rol } from '@/core/records/rol';
import { useExpenseAccounts } from '@/finance/expenses/accounts/useExpenseAccounts';
import type { ExpenseAuthor } from '@/finance/expenses/form/expenseSaving';
import { expenseAccessOf, selectableAccountsOf } from '@/finance/expenses/list/expenseAccess';
import { DayExpensesCard } from '@/finance/expenses/terminal/DayExpensesCard';
import { TerminalFormCard } from '@/finance/expenses/terminal/TerminalFormCard';
import { useDayExpenses } from '@/finance/expenses/terminal/useDayExpenses';
import styles from './ExpenseTerminal.module.css';

export interface ExpenseTerminalViewProps {
  currentUser: ExpenseAuthor;
  roles: Rol[];
  /** The company's NIT; picks its chart of accounts. */
  nit: string | undefined;
  contactsSource: Cliente[];
}

export function ExpenseTerminalView(props: ExpenseTerminalViewProps) {
  const { currentUser } = props;
  const access = expenseAccessOf(currentUser.roleId, props.roles);
  const { accounts, isLoaded } = useExpenseAccounts(props.nit ?? '');
  const list = useDayExpenses({ userId: currentUser.id, access, accounts }, isLoaded);

  const showSaved = (expense: ExpenseInput) => {
    if (expense.fecha !== list.day) {
      showSuccessAlert('Gasto guardado. Consulta la fecha del gasto para verlo.');
      return;
    }
    list.add(expense);
    showSuccessAlert('Registrado correctamente.');
  };

  return (
    <div className="view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="GASTOS_REGISTRO" />}
        color="#be123c"
        title="Terminal de Gastos"
        subtitle="Registra tus salidas diarias"
      />
      <div className={styles.cards}>
        <TerminalFormCard
          currentUser={currentUser}
          accounts={selectableAccountsOf(accounts, access)}
          contactsSource={props.contactsSource}
          accountsLoaded={isLoaded}
          onSaved={showSaved}
        />
        <DayExpensesCard list={list} accounts={accounts} />
      </div>
    </div>
  );
}
