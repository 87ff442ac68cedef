import { AccountingAccountSelect } from '@/finance/expenses/accounts/AccountingAccountSelect';
import { accountColorStyle } from '@/finance/expenses/accounts/accountColors';
import type { ExpenseAccount } from '@/finance/expenses/accounts/expenseAccounts';

export interface ExpenseAccountFieldProps {
  accounts: ExpenseAccount[];
  code: string;
  onChange(code: string): void;
  className?: string;
}

/** The account of an expense, in its colour. */
export function ExpenseAccountField(props: ExpenseAccountFieldProps) {
  const { accounts, code, onChange, className = '' } = props;
  const chosen = accounts.find(({ codigo }) => codigo === code);
  return (
    <div className={`field ${className}`}>
      <span>Cuenta Contable</span>
      <AccountingAccountSelect
        cuentas={accounts}
        value={code}
        onChange={onChange}
        buttonStyle={chosen && accountColorStyle(chosen.color)}
      />
    </div>
  );
}
