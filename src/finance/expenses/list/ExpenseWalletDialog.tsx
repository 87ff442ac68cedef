import type { GastoGeneral, WalletId } from '@/core/records/expenseRecord';
import { resolveExpenseWallet } from '@/finance/expenses/list/expenseClassification';
import { changeExpenseWallet } from '@/finance/expenses/record/expenseService';
import { WalletChoiceDialog } from '@/finance/wallet/WalletChoiceDialog';

const PURPOSES: Readonly<Record<WalletId, string>> = {
  COSTOS: 'Gastos operativos y proveedores',
  UTILIDAD: 'Salidas cargadas a utilidad',
  AHORROS: 'Reserva o ahorro',
};

export interface ExpenseWalletDialogProps {
  expense: GastoGeneral;
  onClose(): void;
}

export function ExpenseWalletDialog({ expense, onClose }: ExpenseWalletDialogProps) {
  return (
    <WalletChoiceDialog
      subtitle={`${expense.beneficiario || 'Gasto'} · ${expense.fecha}`}
      purposes={PURPOSES}
      present={resolveExpenseWallet(expense)}
      failureText="No se pudo actualizar la billetera del gasto."
      onSave={(wallet) => changeExpenseWallet(expense.id, wallet)}
      onClose={onClose}
    />
  );
}
