import { type SubmitEvent, useState } from 'react';
import { ChoiceField } from '@/controls/ChoiceField';
import { NumberField } from '@/controls/NumberField';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { WalletId } from '@/core/records/expenseRecord';
import { Panel } from '@/finance/shared/Panel';
import { WALLET_CHOICES } from '@/finance/wallet/walletRecords';
import { transferBetweenWallets } from '@/finance/wallet/walletService';
import styles from './wallet.module.css';

export function TransferPanel() {
  const [from, setFrom] = useState<WalletId>('UTILIDAD');
  const [to, setTo] = useState<WalletId>('AHORROS');
  const [digits, setDigits] = useState('');
  const [reason, setReason] = useState('');
  const { isBusy, run } = useAction();
  const attempt = useAttemptId();

  const send = async () => {
    const id = attempt.take([from, to, digits, reason]);
    await transferBetweenWallets(id, from, to, Number(digits), reason);
    attempt.settle();
    setDigits('');
    setReason('');
    showSuccessAlert('Transferencia registrada');
  };
  const transfer = (event: SubmitEvent) => {
    event.preventDefault();
    if (!digits || !reason) showErrorAlert('Complete todos los campos');
    else if (from === to) showErrorAlert('Origen y destino deben ser diferentes');
    else run(send, 'Error al guardar');
  };

  return (
    <Panel title="Transferir entre Billeteras">
      <form className={styles.transfer} onSubmit={transfer}>
        <ChoiceField label="Origen" choices={WALLET_CHOICES} value={from} onChange={setFrom} />
        <span className={styles.arrow} aria-hidden="true">
          →
        </span>
        <ChoiceField label="Destino" choices={WALLET_CHOICES} value={to} onChange={setTo} />
        <label className="field">
          <span>Monto</span>
          <NumberField placeholder="0" value={digits} onChange={setDigits} />
        </label>
        <label className="field">
          <span>Descripcion</span>
          <input
            className="input"
            placeholder="Motivo de la transferencia..."
            value={reason}
            onChange={({ target }) => setReason(target.value)}
          />
        </label>
        <button className="btn primary" type="submit" disabled={isBusy || from === to}>
          {isBusy ? 'Transfiriendo...' : 'Transferir'}
        </button>
      </form>
    </Panel>
  );
}
