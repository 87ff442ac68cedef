/*
 * Shows one support ticket in full: its facts, its attachments, the cards that change it, the
 * comment thread and the captured diagnosis. The scope object goes unchanged to the cards that act
 * on the ticket, and they read the ticket, the rights and the action runner from it. Comments are
 * the only data loaded here; the ticket itself comes from the parent. The time is also handed in,
 * so the SLA state moves on when the parent passes a newer one.
 */
import { safeExternalHref } from '@/core/links/safeExternalHref';
import { Chip } from '@/settings/support/Chip';
import type { DeskTicketCardProps } from '@/settings/support/desk/deskTicket';
import { KnownIssueCard } from '@/settings/support/desk/KnownIssueCard';
import { TicketCommentComposer } from '@/settings/support/desk/TicketCommentComposer';
import { TicketFlowCard } from '@/settings/support/desk/TicketFlowCard';
import { TicketResolutionCard } from '@/settings/support/desk/TicketResolutionCard';
import { Facts } from '@/settings/support/Facts';
import { ListState } from '@/settings/support/ListState';
import { MessageThread } from '@/settings/support/MessageThread';
import { SupportAttachmentList } from '@/settings/support/SupportAttachmentList';
import { SupportCard } from '@/settings/support/SupportCard';
import { allMessages } from '@/settings/support/supportLists';
import type { SoporteTicket } from '@/settings/support/supportRecords';
import {
  computeSlaState,
  formatLastChange,
  formatSupportDateTime,
} from '@/settings/support/supportRules';
import { priorityStyle } from '@/settings/support/supportVocabulary';
import { TicketHeading } from '@/settings/support/TicketHeading';
import { useSupportList } from '@/settings/support/useSupportList';
import styles from '../Support.module.css';

export function DeskTicketView({ scope, now }: DeskTicketCardProps & { now: Date }) {
  const { ticket } = scope;
  // The ticket's id is the key of this list, so the thread belongs to the ticket shown and not to
  // the desk as a whole.
  const messages = useSupportList(
    ticket.id,
    allMessages,
    'No se pudieron cargar los comentarios del ticket.',
  );
  // The attachments card is left out when the ticket has none. The comments card is drawn in any
  // case, and its composer stands outside ListState, so a comment can be written whatever the
  // state of the message list.
  return (
    <>
      <TicketSummary ticket={ticket} now={now} />
      {ticket.attachments.length > 0 ? (
        <SupportCard title="Adjuntos del ticket">
          <SupportAttachmentList attachments={ticket.attachments} showUploadTime />
        </SupportCard>
      ) : null}
      <KnownIssueCard scope={scope} />
      <TicketFlowCard scope={scope} />
      <TicketResolutionCard scope={scope} />
      <SupportCard title="Seguimiento y comentarios">
        <ListState list={messages} empty="Aún no hay comentarios registrados para este ticket.">
          <MessageThread messages={messages.rows} isAtDesk />
        </ListState>
        <TicketCommentComposer scope={scope} />
      </SupportCard>
      <SupportCard title="Diagnóstico técnico">
        <Facts
          texts={[
            ['Resumen capturado', ticket.diagnosticsText || 'No se capturó diagnóstico.'],
            ['Evidencia o enlace', linkOrText(ticket.evidenceUrl)],
            ['Contacto de seguimiento', ticket.contactEmail],
          ]}
        />
      </SupportCard>
    </>
  );
}

/**
 * Gives a link only for an address that safeExternalHref turns into an href. Anything else, an
 * empty address included, comes back as plain text that can be read but not clicked.
 */
function linkOrText(address: string) {
  const href = safeExternalHref(address);
  if (!href) return address;
  // The page opens in a new tab that gets neither a handle on this window nor the referrer.
  return (
    <a href={href} target="_blank" rel="noopener noreferrer">
      {address}
    </a>
  );
}

/**
 * The fallback texts use || and so replace empty strings as well as absent values. The attachment
 * count prefers the number stored on the ticket and turns to the length of the list when that
 * number is 0 or absent: a stored 3 beside a list of 2 shows 3, a stored 0 beside the same list
 * shows 2.
 */
function TicketSummary({ ticket, now }: { ticket: SoporteTicket; now: Date }) {
  // One result feeds the chip, the SLA fact and the due date, so the three can't disagree within a
  // render. Without a due time the last one reads "Sin objetivo".
  const sla = computeSlaState(ticket, now);
  return (
    <section className={`card ${styles.summary}`} aria-label="Detalle del ticket">
      <div className="card-content layout-stack-lg">
        <TicketHeading ticket={ticket}>
          <Chip {...priorityStyle(ticket.priority)} />
          <Chip {...sla} />
          <Chip label={ticket.module || 'Sin módulo'} />
        </TicketHeading>
        <Facts
          facts={[
            ['Reportado por', ticket.reporterName || 'Sin usuario'],
            ['Responsable', ticket.assignedToName || 'Sin asignar'],
            ['Tipo', ticket.requestType || 'No definido'],
            ['Creado', formatSupportDateTime(ticket.createdAt)],
            ['Última actualización', formatLastChange(ticket)],
            ['Impacto', ticket.impactScope || 'No definido'],
            ['Referencia', ticket.relatedReference || 'Sin referencia'],
            ['SLA', sla.detail],
            ['Vence', sla.dueAtMillis ? formatSupportDateTime(sla.dueAtMillis) : 'Sin objetivo'],
            ['Adjuntos', String(ticket.attachmentCount || ticket.attachments.length)],
          ]}
          texts={[
            ['Descripción', ticket.description || 'Sin descripción'],
            ['Pasos', ticket.steps || 'Sin pasos reportados'],
            ['Esperado', ticket.expectedResult || 'No informado'],
            ['Actual', ticket.actualResult || 'No informado'],
          ]}
        />
      </div>
    </section>
  );
}
