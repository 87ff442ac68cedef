import { useEffect, useRef, useState } from 'react';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { saveIncidentComment } from '@/dispatch/incidents/incidentActions';
import type { Pedido } from '@/orders/record/orderRecord';
import { Modal } from '@/shell/controls/Modal';
import styles from './DeliveryIncidents.module.css';

/** Stands over any view of the control tower while its `commentOrder` is set. */
export function IncidentCommentDialog() {
  const { commentOrder } = useControlTower();
  return commentOrder ? <CommentForm key={commentOrder.id} order={commentOrder} /> : null;
}

function CommentForm({ order }: { order: Pedido }) {
  const { currentUser, closeComment } = useControlTower();
  const [text, setText] = useState(order.notas || order.novedadObservacion || '');
  const [isSaving, setSaving] = useState(false);
  /** A dialog that was closed while it saved must not close the next one. */
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const save = async () => {
    setSaving(true);
    await saveIncidentComment(order, text, currentUser).then(
      () => {
        showSuccessAlert('Comentario guardado');
        if (isOpen.current) closeComment();
      },
      (error) => {
        console.error('[Entregas] No se pudo guardar el comentario:', error);
        showErrorAlert('No se pudo guardar el comentario');
      },
    );
    setSaving(false);
  };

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
