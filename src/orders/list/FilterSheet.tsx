/*
 * Shows two text filters, for invoice and client, in a modal. The values belong to the caller:
 * each change goes out through `setFilter` and comes back in `filters`. No draft is kept here, so
 * the 'Aplicar' button has nothing to apply and just closes.
 */
import { Modal } from '@/controls/Modal';
import type { OrderFiltersView } from '@/orders/list/useOrderFilters';
import styles from './OrderDialogs.module.css';

interface FilterSheetProps extends Pick<OrderFiltersView, 'filters' | 'setFilter'> {
  open: boolean;
  /**
   * Serves both the modal and its button; what was typed stays in either case.
   */
  onClose(): void;
}

/** The filters that a phone has no room for; they apply while somebody types. */
export function FilterSheet({ open, onClose, filters, setFilter }: FilterSheetProps) {
  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Filtros"
      maxWidth="450px"
      useSheetMobile
      footer={
        <button className="btn primary whole" type="button" onClick={onClose}>
          Aplicar
        </button>
      }
    >
      <div className={styles.form}>
        <input
          className="input"
          placeholder="Factura..."
          aria-label="Factura"
          value={filters.invoice}
          onChange={(event) => setFilter('invoice', event.target.value)}
        />
        <input
          className="input"
          placeholder="Cliente..."
          aria-label="Cliente"
          value={filters.client}
          onChange={(event) => setFilter('client', event.target.value)}
        />
      </div>
    </Modal>
  );
}
