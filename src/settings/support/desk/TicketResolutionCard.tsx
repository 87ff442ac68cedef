/*
 * Takes a resolution note and resolves the ticket with it. The typed text is local state, and the
 * write goes through runTicketAction from the scope, which also says when the ticket is busy.
 * Without the right to resolve, the card still shows the note but its button is disabled.
 */
import { useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { resolveTicket } from '@/settings/support/desk/deskService';
import type { DeskTicketCardProps } from '@/settings/support/desk/deskTicket';
import { SupportCard } from '@/settings/support/SupportCard';
import { TextAreaField } from '@/settings/support/TextAreaField';
import styles from '../Support.module.css';

export function TicketResolutionCard({ scope }: DeskTicketCardProps) {
  const { ticket, rights, ticketBusy, runTicketAction } = scope;
  // Read only on the first render. A note that changes later appears in the box below but doesn't
  // replace what is being typed; a fresh start needs a new mount.
  const [typed, setTyped] = useState(ticket.resolutionNote ?? '');
  const resolve = () => {
    // The trimmed note is what gets tested and stored, so spaces alone are refused.
    const note = typed.trim();
    if (!note) return showErrorAlert('Agrega una nota de resolución antes de cerrar el caso.');
    runTicketAction({
      values: note,
      store: (attempt) => resolveTicket(attempt, note),
      success: ['Ticket resuelto', 'El caso quedó marcado como resuelto.'],
      failureText: 'No se pudo resolver el ticket.',
    });
  };
  return (
    <SupportCard title="Resolución">
      <TextAreaField
        label="Nota de resolución"
        placeholder="Explica qué se corrigió, qué dato faltaba o cuál fue la decisión funcional."
        value={typed}
        onChange={setTyped}
      />
      {ticket.resolutionNote ? (
        <div className={styles.box}>
          <small className={styles.note}>Última resolución registrada</small>
          <p className={styles.typed}>{ticket.resolutionNote}</p>
        </div>
      ) : null}
      <div className={styles.actions}>
        <button
          className="btn primary"
          type="button"
          disabled={ticketBusy || !rights.canResolveTickets}
          onClick={resolve}
        >
          Resolver ticket
        </button>
      </div>
    </SupportCard>
  );
}
