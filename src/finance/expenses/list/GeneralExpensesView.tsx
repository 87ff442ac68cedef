import { useState } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import { confirmAction, showErrorAlert } from '@/core/messages/alertService';
import { type Cliente, isSupplier } from '@/core/records/cliente';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { Rol } from '@/core/records/rol';
import type { Usuario } from '@/core/users/userRecords';
import { useExpenseAccounts } from '@/finance/expenses/accounts/useExpenseAccounts';
import { GeneralExpenseForm } from '@/finance/expenses/form/GeneralExpenseForm';
import { useExpenseDraft } from '@/finance/expenses/form/useExpenseDraft';
import { ExpenseDistributionCard } from '@/finance/expenses/list/ExpenseDistributionCard';
import { ExpenseFilterBar } from '@/finance/expenses/list/ExpenseFilterBar';
import type { ExpenseActions } from '@/finance/expenses/list/ExpenseRow';
import { ExpenseTable } from '@/finance/expenses/list/ExpenseTable';
import { ExpenseTotalCard } from '@/finance/expenses/list/ExpenseTotalCard';
import { ExpenseWalletDialog } from '@/finance/expenses/list/ExpenseWalletDialog';
import { expenseAccessOf, selectableAccountsOf } from '@/finance/expenses/list/expenseAccess';
import { deletionQuestion } from '@/finance/expenses/list/expenseTexts';
import { useExpenseList } from '@/finance/expenses/list/useExpenseList';
import { useSupplierPaymentMigration } from '@/finance/expenses/list/useSupplierPaymentMigration';
import { deleteExpense } from '@/finance/expenses/record/expenseService';
import styles from './ExpenseCards.module.css';

export interface GeneralExpensesViewProps {
  currentUser: Pick<Usuario, 'id' | 'username' | 'roleId'>;
  roles: Rol[];
  /** The company's NIT; picks its chart of accounts. */
  nit: string | undefined;
  contactsSource: Cliente[];
  /** Opens the indicators of a payee. */
  onViewProvider(beneficiario: string): void;
}

export function GeneralExpensesView(props: GeneralExpensesViewProps) {
  const { currentUser, contactsSource } = props;
  const access = expenseAccessOf(currentUser.roleId, props.roles);
  const { accounts, isLoaded: accountsLoaded } = useExpenseAccounts(props.nit ?? '');
  const selectableAccounts = selectableAccountsOf(accounts, access);
  const suppliers = contactsSource.filter(isSupplier);
  const list = useExpenseList({ access, accounts, accountsLoaded, suppliers });
  const form = useExpenseDraft(selectableAccounts, list.expenses);
  const [inWalletDialog, setInWalletDialog] = useState<GastoGeneral | null>(null);
  useSupplierPaymentMigration(access.canPayPurchases);

  const remove = async ({ id }: GastoGeneral) => {
    try {
      await deleteExpense(id);
      form.forget(id);
    } catch (error) {
      console.error('No fue posible eliminar el gasto.', error);
      showErrorAlert('No se pudo eliminar el gasto.');
    }
  };
  const actions: ExpenseActions = {
    viewProvider: ({ beneficiario }) => props.onViewProvider(beneficiario ?? ''),
    changeWallet: setInWalletDialog,
    edit: form.take,
    remove: (expense) => confirmAction(deletionQuestion(expense), () => remove(expense)),
  };

  return (
    <div className="view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="GASTOS_GENERALES" />}
        color="#6366f1"
        title="Gestion de Gastos"
        subtitle="Control financiero y contable"
      />
      <ExpenseFilterBar list={list} />
      <div className={styles.cards}>
        <ExpenseTotalCard listing={list.listing} isKnown={!list.isLoading && !list.error} />
        <ExpenseDistributionCard shares={list.listing.shares} />
        <GeneralExpenseForm
          form={form}
          access={access}
          currentUser={currentUser}
          accounts={selectableAccounts}
          contactsSource={contactsSource}
          accountsLoaded={accountsLoaded}
          onAccountMoved={list.followMovedExpense}
        />
      </div>
      <ExpenseTable
        list={list}
        suppliers={suppliers}
        accounts={accounts}
        access={access}
        actions={actions}
      />
      {inWalletDialog && (
        <ExpenseWalletDialog expense={inWalletDialog} onClose={() => setInWalletDialog(null)} />
      )}
    </div>
  );
}
