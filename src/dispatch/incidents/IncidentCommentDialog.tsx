/*
 * Lets the user edit the comment of the order that the control tower holds as commentOrder. The
 * outer component only decides whether a form is mounted; the form keeps the draft and saves it.
 * Closing goes through the tower, which drops the draft along with the form.
 */
import { useState } from 'react';
import { Modal } from '@/controls/Modal';
import { alertAndLog, useAction } from '@/controls/useAction';
import { useIsOpen } from '@/controls/useIsOpen';
import { showSuccessAlert } from '@/core/messages/alertService';
import type { Pedido } from '@/core/records/orderRecord';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { saveIncidentComment } from '@/dispatch/incidents/incidentActions';
import styles from './DeliveryIncidents.module.css';

/** Stands over any view of the control tower while its `commentOrder` is set. */
export function IncidentCommentDialog() {
  const { commentOrder } = useControlTower();
  // The key gives each order a fresh form; without it, the draft for one order would stay when
  // another is opened.
  return commentOrder ? <CommentForm key={commentOrder.id} order={commentOrder} /> : null;
}

function CommentForm({ order }: { order: Pedido }) {
  const { currentUser, closeComment } = useControlTower();
  // Read on the first render only, so an update of the order doesn't overwrite what is being
  // typed.
  const [text, setText] = useState(order.notas || order.novedadObservacion || '');
  const { isBusy: isSaving, run } = useAction();
  /** A dialog that was closed while it saved must not close the next one. */
  const isOpen = useIsOpen();

  // Notice and closing wait for the save. If it rejects, both are skipped and the dialog stays
  // open with its text, ready for another try.
  const save = () =>
    run(
      async () => {
        await saveIncidentComment(order, text, currentUser);
        showSuccessAlert('Comentario guardado');
        if (isOpen.current) closeComment();
      },
      alertAndLog(
        'No se pudo guardar el comentario',
        '[Entregas] No se pudo guardar el comentario:',
      ),
    );

  return (
    <Modal
      open
      onClose={closeComment}
      title="Comentarios de Novedad"
      subtitle={`Pedido: ${order.facturaNum || order.id || '-'}`}
      maxWidth="500px"
      useSheetMobile
      footer={
        <>
          <button className="btn" type="button" onClick={closeComment}>
            Cancelar
          </button>
          <button className="btn primary" type="button" disabled={isSaving} onClick={save}>
            {isSaving ? 'Guardando...' : 'Guardar Comentario'}
          </button>
        </>
      }
    >
      <textarea
        className={styles.comment}
        placeholder="Escribe un comentario para este pedido..."
        aria-label="Comentario"
        value={text}
        readOnly={isSaving}
        onChange={(event) => setText(event.target.value)}
      />
    </Modal>
  );
}
