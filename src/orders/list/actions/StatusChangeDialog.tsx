/*
 * Lets the user pick a new state and give the obligatory comment, for one order or for the whole
 * selection. It is fully controlled: each choice and keystroke goes to the hook through `dialog`,
 * and comes back as `state` and `comment` on the next render.
 */
import { Modal } from '@/controls/Modal';
import type { OrderStatusDialogState } from '@/orders/list/actions/useOrderStatusChange';
import { orderNumber } from '@/orders/list/orderText';
import styles from '../OrderDialogs.module.css';

interface StatusChangeDialogProps {
  dialog: OrderStatusDialogState;
  /**
   * Shown only when `dialog.order` is absent, which is how a change of the whole selection is told
   * from that of a single order.
   */
  selected: number;
}

export function StatusChangeDialog({ dialog, selected }: StatusChangeDialogProps) {
  // An empty `state` selects the disabled placeholder option and keeps the button disabled, as
  // does a comment of blanks only. The hook's `confirm` makes the same two checks itself.
  const { order, state, comment, saving } = dialog;
  return (
    <Modal
      open={dialog.open}
      onClose={dialog.close}
      title="Cambiar Estado"
      maxWidth="450px"
      useSheetMobile
      footer={
        <button
          className="btn primary whole"
          type="button"
          disabled={saving || !state || !comment.trim()}
          onClick={dialog.confirm}
        >
          {saving ? 'Guardando...' : 'Confirmar'}
        </button>
      }
    >
      <div className={styles.form}>
        {order ? (
          <p>
            Pedido: <b>{orderNumber(order)}</b>
          </p>
        ) : (
          <p>
            Actualizando estado para <b>{selected}</b> pedidos seleccionados.
          </p>
        )}
        <select
          aria-label="Estado"
          value={state}
          disabled={saving}
          onChange={(event) => dialog.setState(event.target.value)}
        >
          <option value="" disabled>
            -- Selecciona Estado --
          </option>
          {dialog.choices.map(({ value, label }) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </select>
        {dialog.consequence ? <p className="notice">{dialog.consequence}</p> : null}
        <textarea
          placeholder="Comentario obligatorio del cambio de estado..."
          aria-label="Comentario"
          value={comment}
          readOnly={saving}
          onChange={(event) => dialog.setComment(event.target.value)}
        />
      </div>
    </Modal>
  );
}
