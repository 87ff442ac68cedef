/*
 * Lets the reporter add text and files to an existing ticket. The text is state of this component,
 * while the files and the busy flag come from `useSending`, which also runs the sending. A
 * follow-up needs text or at least one file; spaces alone don't count as text.
 */
import { useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { ChosenFilesField } from '@/settings/support/ChosenFilesField';
import { sendTicketFollowUp } from '@/settings/support/help/reporterService';
import type { FindAgentIds } from '@/settings/support/help/useAgentIds';
import type { SupportActor } from '@/settings/support/supportRecords';
import { TextAreaField } from '@/settings/support/TextAreaField';
import { useSending } from '@/settings/support/useSending';
import styles from '../Support.module.css';

interface FollowUpFormProps {
  ticketId: string;
  actor: SupportActor;
  findAgentIds: FindAgentIds;
}

/** What is typed stays when another ticket is selected. */
export function FollowUpForm({ ticketId, actor, findAgentIds }: FollowUpFormProps) {
  const [text, setText] = useState('');
  const { files, setFiles, isBusy, send } = useSending();
  const sendFollowUp = () => {
    if (!text.trim() && files.length === 0) {
      return showErrorAlert('Escribe un seguimiento o adjunta evidencia antes de enviarlo.');
    }
    // The ticket's id is among the values, so the same text for another ticket makes a different
    // set of values.
    send({
      values: [ticketId, text],
      // The agents are looked up at the moment of sending. If that lookup fails,
      // `sendTicketFollowUp` is not called and nothing is stored.
      store: async (id) =>
        sendTicketFollowUp(
          { id, ticketId, actor },
          { text, files, agentIds: await findAgentIds() },
        ),
      // Only the text is reset here, as the chosen files belong to `useSending`. After a failure
      // to store, the text stays for another try.
      onStored: () => setText(''),
      success: () => ['Seguimiento enviado', 'Tu actualización ya quedó dentro del ticket.'],
      warning: () => 'El comentario quedó guardado, pero fallaron estos adjuntos',
      failureText: 'No se pudo registrar el seguimiento del ticket.',
    });
  };
  return (
    <fieldset className={`layout-section ${styles.fields}`} disabled={isBusy}>
      <TextAreaField
        label="Agregar seguimiento"
        placeholder="Añade evidencia, contexto nuevo o responde a soporte desde aquí."
        value={text}
        onChange={setText}
      />
      <ChosenFilesField label="Adjuntar evidencia" files={files} onChange={setFiles} />
      <button className="btn secondary" type="button" disabled={isBusy} onClick={sendFollowUp}>
        {isBusy ? 'Enviando...' : 'Enviar seguimiento'}
      </button>
    </fieldset>
  );
}
