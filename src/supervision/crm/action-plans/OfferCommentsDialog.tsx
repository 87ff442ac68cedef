/*
 * Shows an offer's comments and adds a new one. The draft is held here and goes to
 * `addOfferComment`; the offer itself comes from the caller, so the list grows only when the
 * caller passes an offer with more comments.
 */
import { useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { Modal } from '@/controls/Modal';
import { useAction } from '@/controls/useAction';
import { showSuccessAlert } from '@/core/messages/alertService';
import type { Oferta } from '@/offers/record/oferta';
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { addOfferComment } from '@/supervision/crm/offerActions';
import styles from './actionPlans.module.css';

export function OfferCommentsDialog({ oferta, onClose }: { oferta: Oferta; onClose(): void }) {
  const { write } = useCrmScreen();
  // Starts blank at each opening, since the tab mounts the dialog only while it is shown.
  const [text, setText] = useState('');
  const sending = useAction();
  // An offer without a comment list is treated like one with an empty list and gets the same
  // message.
  const comments = oferta.comentarios ?? [];
  // Runs inside `sending`, which is given the message for a failure. When saving fails, neither
  // the success message nor the closing is reached, and the draft stays for another try.
  const send = async () => {
    // The text goes out as typed. Trimming only decides whether the button works: "  " keeps it
    // disabled, while " ok " is passed on with its spaces.
    await addOfferComment(write, oferta, text);
    showSuccessAlert('Comentario agregado');
    onClose();
  };

  // The send button is also disabled while a save is running, so a second press cannot add the
  // same comment twice.
  return (
    <Modal
      open
      title={
        <span className={styles.dialogTitle}>
          <CrmIcon name="chat" size={24} />
          Comentarios
        </span>
      }
      subtitle={oferta.nombre}
      maxWidth="500px"
      onClose={onClose}
      footer={
        <>
          <button className="btn" type="button" onClick={() => onClose()}>
            Cancelar
          </button>
          <button
            className="btn primary"
            type="button"
            disabled={sending.isBusy || !text.trim()}
            onClick={() => sending.run(send, 'Error al guardar comentario')}
          >
            <CrmIcon name="send" size={16} />
            Enviar
          </button>
        </>
      }
    >
      <div className="layout-stack-md">
        {comments.length === 0 && (
          <EmptyState
            list={null}
            icon={<span aria-hidden="true">💬</span>}
            message="Sin comentarios aún"
            hint="Agrega el primer comentario"
          />
        )}
        {comments.map((comment, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: comments are only appended, and two may be equal
          <p key={place} className={styles.comment}>
            {comment}
          </p>
        ))}
        <textarea
          rows={3}
          aria-label="Comentario"
          placeholder="Escribe un comentario..."
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
      </div>
    </Modal>
  );
}
