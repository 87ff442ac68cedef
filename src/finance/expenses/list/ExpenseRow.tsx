import { ChartColumn, Pencil, Trash2, Wallet } from 'lucide-react';
import { showWarningAlert } from '@/core/messages/alertService';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import { accountColorStyle } from '@/finance/expenses/accounts/accountColors';
import {
  type ExpenseAccount,
  findExpenseAccount,
} from '@/finance/expenses/accounts/expenseAccounts';
import type { ExpenseAccess } from '@/finance/expenses/list/expenseAccess';
import {
  expenseAccountKey,
  parseExpenseAmount,
  resolveExpenseWallet,
} from '@/finance/expenses/list/expenseClassification';
import {
  awaitsInvoice,
  describeObservation,
  formatExpensePesos,
  NO_BENEFICIARY,
} from '@/finance/expenses/list/expenseTexts';
import { WALLET_STYLES } from '@/finance/expenses/list/walletLooks';
import styles from './ExpenseTable.module.css';

export type ExpenseActions = Record<
  'viewProvider' | 'changeWallet' | 'edit' | 'remove',
  (expense: GastoGeneral) => void
>;

export interface ExpenseRowProps {
  expense: GastoGeneral;
  accounts: readonly ExpenseAccount[];
  access: ExpenseAccess;
  actions: ExpenseActions;
  isKnownSupplier: boolean;
  manifestNumber: string | undefined;
}

export function ExpenseRow(props: ExpenseRowProps) {
  const { expense, accounts, access, actions } = props;
  const account =
    findExpenseAccount(accounts, expenseAccountKey(expense)) ??
    findExpenseAccount(accounts, expense.cuentaContable);
  const accountName = expense.nombreCuentaContable || account?.nombre || expense.cuentaContable;
  const wallet = resolveExpenseWallet(expense);
  const beneficiary = expense.beneficiario ?? '';
  const needsInvoice = awaitsInvoice(beneficiary);
  const needsContact = !needsInvoice && beneficiary.trim() !== '' && !props.isKnownSupplier;
  const note = describeObservation(expense.observacion, props.manifestNumber);

  // Without the right they stay pressable, and say why nothing happens.
  const guarded = [
    {
      Icon: Wallet,
      may: access.canChangeWallet,
      act: actions.changeWallet,
      title: `Cambiar billetera (${wallet})`,
      denied: 'Sin permiso para cambiar billetera',
      warning: 'No tienes permiso para cambiar la billetera de este gasto.',
    },
    {
      Icon: Pencil,
      may: access.canEdit,
      act: actions.edit,
      title: 'Editar gasto',
      denied: 'Sin permiso para editar este gasto',
      warning: 'No tienes permiso para editar este gasto.',
    },
    {
      Icon: Trash2,
      may: access.canDelete,
      act: actions.remove,
      title: 'Eliminar gasto',
      denied: 'Sin permiso para eliminar este gasto',
      warning: 'No tienes permiso para eliminar este gasto.',
      className: 'danger',
    },
  ];

  return (
    <tr>
      <td className={styles.day}>{expense.fecha}</td>
      <td className={styles.beneficiary}>
        <b>{needsInvoice ? NO_BENEFICIARY : beneficiary}</b>{' '}
        {needsInvoice && <span className={`badge ${styles.pending}`}>ASOCIAR A FACTURA</span>}
        {needsContact && <span className={`badge ${styles.hint}`}>CREAR PROVEEDOR</span>}
      </td>
      <td>
        {accountName && (
          <span className="badge" style={accountColorStyle(account?.color)}>
            {accountName}
          </span>
        )}
      </td>
      <td>
        <span className="badge" style={WALLET_STYLES[wallet]}>
          {wallet}
        </span>
      </td>
      <td className={styles.note}>
        {note.isPending && <span className={`badge ${styles.pending}`}>[ASOCIAR A FACTURA]</span>}{' '}
        {note.text}
      </td>
      <td className={`num ${styles.amount}`}>
        -{formatExpensePesos(parseExpenseAmount(expense.monto))}
      </td>
      <td>
        <div className={styles.actions}>
          <button
            className="icon-btn"
            type="button"
            title="Ver vista configurable del proveedor"
            onClick={() => actions.viewProvider(expense)}
          >
            <ChartColumn aria-hidden="true" />
          </button>
          {guarded.map(({ Icon, may, act, title, denied, warning, className }) => (
            <button
              key={denied}
              className={`icon-btn ${may ? (className ?? '') : styles.denied}`}
              type="button"
              title={may ? title : denied}
              onClick={() => (may ? act(expense) : showWarningAlert(warning))}
            >
              <Icon aria-hidden="true" />
            </button>
          ))}
        </div>
      </td>
    </tr>
  );
}
