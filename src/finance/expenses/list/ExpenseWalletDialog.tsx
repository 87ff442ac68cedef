import { useState } from 'react';
import { showSuccessAlert } from '@/core/messages/alertService';
import { resolveExpenseWallet, WALLET_IDS } from '@/finance/expenses/list/expenseClassification';
import { WALLET_STYLES } from '@/finance/expenses/list/walletLooks';
import type { GastoGeneral } from '@/finance/expenses/record/expenseRecord';
import { changeExpenseWallet } from '@/finance/expenses/record/expenseService';
import type { WalletId } from '@/finance/wallet/walletRecords';
import { Modal } from '@/shell/controls/Modal';
import { useAction } from '@/shell/controls/useAction';
import styles from './ExpenseTable.module.css';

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
  const [chosen, setChosen] = useState(() => resolveExpenseWallet(expense));
  const { isBusy, isRunning, run } = useAction();
  const close = () => {
    if (!isRunning()) onClose();
  };
  const save = () =>
    run(async () => {
      await changeExpenseWallet(expense.id, chosen);
      onClose();
      showSuccessAlert(`Billetera actualizada a ${chosen}`);
    }, 'No se pudo actualizar la billetera del gasto.');

  return (
    <Modal
      open
      onClose={close}
      title="Cambiar Billetera"
      subtitle={`${expense.beneficiario || 'Gasto'} · ${expense.fecha}`}
      maxWidth="460px"
      useSheetMobile
      mobileFullHeight={false}
      footer={
        <>
          <button className="btn" type="button" disabled={isBusy} onClick={close}>
            Cancelar
          </button>
          <button className="btn primary" type="button" disabled={isBusy} onClick={save}>
            {isBusy ? 'Guardando...' : 'Guardar'}
          </button>
        </>
      }
    >
      <div className="layout-stack-sm" role="radiogroup" aria-label="Billetera">
        {WALLET_IDS.map((wallet) => (
          <label
            key={wallet}
            className={`tick ${styles.wallet}`}
            style={wallet === chosen ? WALLET_STYLES[wallet] : undefined}
          >
            <input
              type="radio"
              name="wallet"
              checked={wallet === chosen}
              disabled={isBusy}
              onChange={() => setChosen(wallet)}
            />
            <span>
              <strong>{wallet}</strong>
              <small>{PURPOSES[wallet]}</small>
            </span>
          </label>
        ))}
      </div>
    </Modal>
  );
}
