/*
 * Writes a comment on the ticket, with or without files. Text and visibility are kept here,
 * whereas the files, the busy state and the sending itself come from useSending, which calls back
 * to store the comment and to clear the text.
 */
import { useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { ChosenFilesField } from '@/settings/support/ChosenFilesField';
import { postTicketComment } from '@/settings/support/desk/deskService';
import type { DeskTicketCardProps } from '@/settings/support/desk/deskTicket';
import { TextAreaField } from '@/settings/support/TextAreaField';
import { TickField } from '@/settings/support/TickField';
import { useSending } from '@/settings/support/useSending';
import styles from '../Support.module.css';

/** A visible answer or an internal note, with files. */
export function TicketCommentComposer({ scope: { ticket, deskUser } }: DeskTicketCardProps) {
  const [text, setText] = useState('');
  // A new comment starts as an internal note, so a visible answer takes a deliberate untick.
  const [isInternal, setIsInternal] = useState(true);
  const { files, setFiles, isBusy, send } = useSending();
  const post = () => {
    // Files alone are enough; only blank text without any file is refused.
    if (!text.trim() && files.length === 0) {
      return showErrorAlert('Escribe un comentario o adjunta evidencia antes de publicarlo.');
    }
    send({
      values: [text, isInternal],
      // The id is supplied by useSending and passed on as the id of the comment.
      store: (id) =>
        postTicketComment(
          { id, ticketId: ticket.id, actor: deskUser },
          { text, files, isInternal },
        ),
      // Runs after the comment is stored, so a failed write leaves the text in place. The tick
      // isn't reset and applies to the next comment too.
      onStored: () => setText(''),
      success: () => ['Comentario registrado', 'El ticket ya tiene la nueva actualización.'],
      // For a comment that was saved although some of its files failed.
      warning: () => 'El mensaje quedó guardado, pero fallaron estos adjuntos',
      failureText: 'No se pudo registrar el comentario.',
    });
  };
  // Disabling the fieldset blocks every form control inside it while sending.
  return (
    <fieldset className={`layout-section ${styles.fields}`} disabled={isBusy}>
      <TextAreaField
        label="Nuevo comentario"
        placeholder="Registra seguimiento técnico, decisión funcional o nota operativa."
        value={text}
        onChange={setText}
      />
      <ChosenFilesField label="Adjuntar evidencia" files={files} onChange={setFiles} />
      <TickField label="Guardar como nota interna" checked={isInternal} onChange={setIsInternal} />
      <div className={styles.actions}>
        <button className="btn secondary" type="button" disabled={isBusy} onClick={post}>
          {isBusy ? 'Publicando...' : 'Registrar comentario'}
        </button>
      </div>
    </fieldset>
  );
}
