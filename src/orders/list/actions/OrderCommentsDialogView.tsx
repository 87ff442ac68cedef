/*
 * Shows the comment of one order for editing, with the text, the saving flag and the handlers all
 * supplied by the hook. The order doubles as the open flag: null closes the Modal.
 */
import { Modal } from '@/controls/Modal';
import type { OrderCommentsDialog } from '@/orders/list/actions/useOrderComments';
import { orderNumber } from '@/orders/list/orderText';
import styles from '../OrderDialogs.module.css';

export function OrderCommentsDialogView({ dialog }: { dialog: OrderCommentsDialog }) {
  // While `saving`, the text is read-only so that it matches what is being written, but Cancel
  // stays enabled: closing drops the opening, not the write under way.
  const { order, text, saving } = dialog;
  return (
    <Modal
      open={order !== null}
      onClose={dialog.close}
      title="Comentarios del Pedido"
      subtitle={order ? `Pedido: ${orderNumber(order)}` : undefined}
      maxWidth="500px"
      useSheetMobile
      footer={
        <>
          <button className="btn" type="button" onClick={dialog.close}>
            Cancelar
          </button>
          <button className="btn primary" type="button" disabled={saving} onClick={dialog.save}>
            {saving ? 'Guardando...' : 'Guardar Comentario'}
          </button>
        </>
      }
    >
      <textarea
        className={styles.note}
        placeholder="Escribe un comentario o nota para este pedido..."
        aria-label="Comentario"
        value={text}
        readOnly={saving}
        onChange={(event) => dialog.setText(event.target.value)}
      />
    </Modal>
  );
}
