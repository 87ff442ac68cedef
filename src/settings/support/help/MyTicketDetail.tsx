/*
 * Shows one of the reporter's own tickets: heading, SLA, facts, attachments and the message
 * thread. The ticket arrives as a prop, while its messages are loaded here by its id through
 * `visibleMessages`. The SLA is not read as a finished value but computed from the ticket and the
 * clock.
 */
import { useMinuteClock } from '@/controls/useMinuteClock';
import { Chip } from '@/settings/support/Chip';
import { Facts } from '@/settings/support/Facts';
import { ListState } from '@/settings/support/ListState';
import { MessageThread } from '@/settings/support/MessageThread';
import { SupportAttachmentList } from '@/settings/support/SupportAttachmentList';
import { visibleMessages } from '@/settings/support/supportLists';
import type { SoporteTicket } from '@/settings/support/supportRecords';
import { computeSlaState, formatSupportDateTime } from '@/settings/support/supportRules';
import { TicketHeading } from '@/settings/support/TicketHeading';
import { useSupportList } from '@/settings/support/useSupportList';

export function MyTicketDetail({ ticket }: { ticket: SoporteTicket }) {
  // The list depends on the ticket's id, so selecting another ticket asks for that ticket's
  // messages.
  const messages = useSupportList(
    ticket.id,
    visibleMessages,
    'No se pudo cargar el seguimiento del ticket.',
  );
  // One result feeds the chip, the SLA text and the due date, so the three agree. A missing or
  // zero `dueAtMillis` reads 'Sin fecha objetivo'.
  const sla = computeSlaState(ticket, useMinuteClock());
  // There is no fallback for this field, so the ticket must carry an array, if only an empty one.
  // An empty array gives `false` in place of the attachment list.
  const { attachments } = ticket;
  return (
    <>
      <TicketHeading ticket={ticket}>
        <Chip {...sla} />
      </TicketHeading>
      <Facts
        facts={[
          ['Módulo', ticket.module || 'Sin módulo'],
          ['Responsable', ticket.assignedToName || 'Sin asignar'],
          ['SLA', sla.detail],
          [
            'Vence',
            sla.dueAtMillis ? formatSupportDateTime(sla.dueAtMillis) : 'Sin fecha objetivo',
          ],
        ]}
        texts={[
          ['Descripción', ticket.description || 'Sin descripción'],
          ['Resultado actual', ticket.actualResult || 'No informado'],
          [
            'Adjuntos del ticket',
            attachments.length > 0 && (
              <SupportAttachmentList key="files" attachments={attachments} showUploadTime />
            ),
          ],
          ['Resolución registrada', ticket.resolutionNote],
        ]}
      />
      <div className="field">
        <span>Seguimiento visible</span>
        <ListState list={messages} empty="Todavía no hay respuestas visibles para este ticket.">
          <MessageThread messages={messages.rows} />
        </ListState>
      </div>
    </>
  );
}
