import styles from './CloseViewButton.module.css';

/** Leaves a client's indicators or invoices for the screen that opened them. */
export function CloseViewButton({ onClose }: { onClose(): void }) {
  return (
    <button
      className={styles.close}
      type="button"
      aria-label="Cerrar vista"
      title="Cerrar"
      onClick={() => onClose()}
    >
      ×
    </button>
  );
}
