/*
 * Edits a ticket's status, priority and assignee and offers to reopen a resolved one. The three
 * values live in a form laid over the stored ticket until they are saved. Saving passes the rules
 * of flowRefusal and the overtaken check before runTicketAction writes; reopening uses the same
 * runner but ignores the form.
 */
import { useLiveForm } from '@/controls/useLiveForm';
import { showErrorAlert } from '@/core/messages/alertService';
import { reopenTicket, saveTicketFlow } from '@/settings/support/desk/deskService';
import type { DeskTicketCardProps } from '@/settings/support/desk/deskTicket';
import { flowOf, flowRefusal, type TicketFlow } from '@/settings/support/desk/ticketFlow';
import { SelectField } from '@/settings/support/SelectField';
import { SupportCard } from '@/settings/support/SupportCard';
import { SUPPORT_PRIORITIES, SUPPORT_TICKET_STATUSES } from '@/settings/support/supportVocabulary';
import styles from '../Support.module.css';

/** Status, priority and assignee. */
export function TicketFlowCard({ scope }: DeskTicketCardProps) {
  const { ticket, rights, deskAgents, ticketBusy, runTicketAction } = scope;
  const { form: flow, edits, edit, isOvertaken } = useLiveForm(flowOf(ticket));
  // The list of agents is asked first, then the name stored on the ticket. If the ticket belongs
  // to "u7", stored as "Ana", and "u7" isn't among the agents, the result is "Ana"; without an
  // assignee it is empty. The select uses it for an unlisted id, and saving sends it along.
  const assigneeName = flow.assignedToId
    ? (deskAgents.find(({ id }) => id === flow.assignedToId)?.name ?? ticket.assignedToName ?? '')
    : '';
  const field = (name: keyof TicketFlow) => ({
    value: flow[name],
    onChange: (value: string) => edit({ [name]: value }),
  });

  const save = () => {
    // The whole form is judged, untouched fields included, against the stored ticket and the
    // user's rights. A refusal is the text to show, and it ends the save.
    const refusal = flowRefusal(ticket, flow, rights);
    if (refusal) return showErrorAlert(refusal);
    if (isOvertaken()) return;
    runTicketAction({
      values: flow,
      // Only the edits are handed over here, not the full form that was checked above.
      store: (attempt) => saveTicketFlow(attempt, edits, assigneeName),
      success: ['Ticket actualizado', 'Los cambios del flujo se guardaron correctamente.'],
      failureText: 'No se pudieron guardar los cambios del ticket.',
    });
  };
  // The service function is passed as it is, so the attempt is the only thing it gets from the
  // runner.
  const reopen = () =>
    runTicketAction({
      store: reopenTicket,
      success: ['Ticket reabierto', 'El caso volvió al flujo activo.'],
      failureText: 'No se pudo reabrir el ticket.',
    });

  // The reopen button follows the stored status, not the select: choosing "RESUELTO" without
  // saving doesn't bring it up.
  return (
    <SupportCard title="Flujo del ticket">
      <div className={styles.tiles}>
        <SelectField label="Estado" options={SUPPORT_TICKET_STATUSES} {...field('status')} />
        <SelectField label="Prioridad" options={SUPPORT_PRIORITIES} {...field('priority')} />
        <SelectField
          label="Asignar a"
          options={[{ id: '', name: 'Sin asignar' }, ...deskAgents]}
          unlistedName={assigneeName}
          {...field('assignedToId')}
        />
      </div>
      <div className={styles.actions}>
        <button className="btn secondary" type="button" disabled={ticketBusy} onClick={save}>
          {ticketBusy ? 'Guardando...' : 'Guardar flujo'}
        </button>
        {ticket.status === 'RESUELTO' && rights.canManageTickets ? (
          <button className="btn" type="button" disabled={ticketBusy} onClick={reopen}>
            Reabrir
          </button>
        ) : null}
      </div>
    </SupportCard>
  );
}
