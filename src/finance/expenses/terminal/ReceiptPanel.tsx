import type { Receipt } from '@/finance/expenses/terminal/useReceipt';
import styles from './ExpenseTerminal.module.css';

export interface ReceiptPanelProps {
  receipt: Receipt;
  isAnalysing: boolean;
  /** A photo is being prepared or read, or the expense saved. */
  isLocked: boolean;
  onAnalyse(): void;
  onRemove(): void;
}

const TRUSTED_FROM = 0.75;

export function ReceiptPanel(props: ReceiptPanelProps) {
  const { photo, previewUrl, reading } = props.receipt;
  return (
    <div className={styles.receipt}>
      <img src={previewUrl} width={70} height={70} alt="Vista previa del comprobante" />
      <div>
        <b className="cut">{photo.name}</b>
        {reading ? (
          <small className={reading.confianza >= TRUSTED_FROM ? styles.trusted : styles.doubtful}>
            {`Analizado · confianza ${Math.round(reading.confianza * 100)}%`}
          </small>
        ) : (
          <small className="muted">Revisa la imagen antes de analizar</small>
        )}
        <div className={styles.tools}>
          {!reading && (
            <button
              className="btn small primary"
              type="button"
              disabled={props.isLocked}
              onClick={props.onAnalyse}
            >
              {props.isAnalysing ? 'Analizando...' : '✦ Analizar'}
            </button>
          )}
          <button
            className="btn small"
            type="button"
            disabled={props.isLocked}
            onClick={props.onRemove}
          >
            Quitar
          </button>
        </div>
      </div>
      {reading?.advertencia && <p role="note">{reading.advertencia}</p>}
    </div>
  );
}
