import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import styles from './PayPanels.module.css';

interface PanelFooterProps {
  /** What is paid and what it is made of. */
  total: string;
  parts: readonly string[];
  isSaving: boolean;
  onClose(): void;
  onSave(): void;
}

/** How the pay is worked out, and the way out of the panel. */
export function PanelFooter({ total, parts, isSaving, onClose, onSave }: PanelFooterProps) {
  return (
    <footer className={`card ${styles.footer}`}>
      <p className={styles.formula}>
        <DispatchIcon name="dollar" />
        <b>{total} =</b>
        {parts.map((part, index) => (
          <span key={part}>
            {index ? '+ ' : ''}
            {part}
          </span>
        ))}
      </p>
      <div className={styles.actions}>
        <button className="btn secondary" type="button" disabled={isSaving} onClick={onClose}>
          Cancelar
        </button>
        <button className="btn primary" type="button" disabled={isSaving} onClick={onSave}>
          <DispatchIcon name="gear" />
          {isSaving ? 'Aplicando...' : 'Configurar'}
        </button>
      </div>
    </footer>
  );
}
