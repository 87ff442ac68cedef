/*
 * Asks for confirmation before the selected orders are deleted, and holds no state of its own:
 * texts, flags and handlers come from the hook's `bulkDelete` object. Both buttons are disabled
 * while the deletion runs, and the hook's `close` ignores calls from the Modal during that time.
 */
import { Modal } from '@/controls/Modal';
import type { OrderBulkDelete } from '@/orders/list/actions/useOrderBulkDelete';
import styles from '../OrderDialogs.module.css';

interface BulkDeleteDialogProps {
  bulkDelete: OrderBulkDelete;
  /**
   * Only the number shown in the question; the ids to delete come from the hook's own selection.
   */
  selected: number;
}

export function BulkDeleteDialog({ bulkDelete, selected }: BulkDeleteDialogProps) {
  const { open, consequence, deleting, close, confirm } = bulkDelete;
  return (
    <Modal
      open={open}
      onClose={close}
      title="Confirmar Eliminación Masiva"
      maxWidth="450px"
      mobileFullHeight={false}
      footer={
        <>
          <button className="btn" type="button" disabled={deleting} onClick={close}>
            Cancelar
          </button>
          <button className="btn btn-danger" type="button" disabled={deleting} onClick={confirm}>
            {deleting ? 'Eliminando...' : 'Eliminar'}
          </button>
        </>
      }
    >
      <div className={styles.form}>
        <p>
          ¿Estás seguro de que quieres eliminar <b>{selected}</b> pedidos seleccionados? Esta acción
          no se puede deshacer.
        </p>
        {consequence ? <p className="notice">{consequence}</p> : null}
      </div>
    </Modal>
  );
}
