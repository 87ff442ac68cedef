import shared from '@/accounting/screen/shell/accounting.module.css';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { VoucherLines } from '@/accounting/screen/shell/VoucherLines';
import { formatVoucherTotal } from '@/accounting/screen/vouchers/voucherTotal';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import styles from './vouchers.module.css';

function VoucherAction({ voucher }: { voucher: ComprobanteContable }) {
  const { capabilities, vouchers } = useAccountingScreen();
  const { runningId, runJournalAction } = vouchers;
  const { id, status, bloqueado } = voucher;
  const isRunning = runningId === id;
  if (status === 'BORRADOR' && !bloqueado && capabilities.canPostJournals) {
    return (
      <button
        className="btn primary"
        type="button"
        disabled={runningId !== ''}
        onClick={() => runJournalAction('CONTABILIZAR', id)}
      >
        {isRunning ? 'Contabilizando...' : 'Contabilizar'}
      </button>
    );
  }
  if (status === 'CONTABILIZADO' && capabilities.canReverseJournals) {
    return (
      <button
        className="btn"
        type="button"
        disabled={runningId !== ''}
        onClick={() => runJournalAction('REVERSAR', id)}
      >
        {isRunning && vouchers.runningAction === 'REVERSAR' ? 'Reversando...' : 'Reversar'}
      </button>
    );
  }
  return null;
}

/** Without a voucher it still tells how the last operation ended. */
export function VoucherDetail({ voucher }: { voucher: ComprobanteContable | undefined }) {
  const { cuentas, vouchers } = useAccountingScreen();
  if (!voucher && !vouchers.actionMessage) return null;
  return (
    <section className={`card ${shared.panel}`} aria-label="Detalle del comprobante">
      <header className={styles.detailHead}>
        <div>
          {voucher && (
            <>
              <h2>{voucher.description}</h2>
              <p className="muted">
                {`Débitos: ${formatVoucherTotal(voucher, 'debit')} · Créditos: ${formatVoucherTotal(voucher, 'credit')}`}
              </p>
              {voucher.bloqueado && (
                <p className={styles.blocked}>
                  {voucher.motivoBloqueo || 'Este borrador está bloqueado por una incidencia.'}
                </p>
              )}
            </>
          )}
          <p className={shared.message} role="status">
            {vouchers.actionMessage}
          </p>
        </div>
        {voucher && <VoucherAction voucher={voucher} />}
      </header>
      {voucher && (
        <VoucherLines
          lines={voucher.lines}
          accountText={(accountId) =>
            cuentas.find(({ id }) => id === accountId)?.name ?? 'Cuenta contable'
          }
        />
      )}
    </section>
  );
}
