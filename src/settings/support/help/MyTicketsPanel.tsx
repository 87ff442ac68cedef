/*
 * Shows the reporter's recent tickets and, below them, the selected one with a form to follow it
 * up. The list is loaded by the reporter's id and cut to a few rows, and that same cut list feeds
 * both the buttons and the selection. Clicking a row passes its id to `select`, and the ticket
 * that comes back as `selected` drives the detail and the form.
 */
import { useMinuteClock } from '@/controls/useMinuteClock';
import { Chip } from '@/settings/support/Chip';
import { FollowUpForm } from '@/settings/support/help/FollowUpForm';
import { MyTicketDetail } from '@/settings/support/help/MyTicketDetail';
import type { SupportReporter } from '@/settings/support/help/supportReporter';
import type { FindAgentIds } from '@/settings/support/help/useAgentIds';
import { ListState } from '@/settings/support/ListState';
import { SupportCard } from '@/settings/support/SupportCard';
import { ticketsOf } from '@/settings/support/supportLists';
import { computeSlaState, formatLastChange } from '@/settings/support/supportRules';
import { priorityStyle } from '@/settings/support/supportVocabulary';
import { TicketHeading } from '@/settings/support/TicketHeading';
import { useSelectedTicket } from '@/settings/support/useSelectedTicket';
import { useSupportList } from '@/settings/support/useSupportList';
import styles from '../Support.module.css';

/**
 * Limits the rows and also what can be opened, since the selection works on the same rows.
 */
const SHOWN = 6;

interface MyTicketsPanelProps {
  reporter: SupportReporter;
  findAgentIds: FindAgentIds;
}

/** The user's most recent tickets, and one of them in detail. */
export function MyTicketsPanel({ reporter, findAgentIds }: MyTicketsPanelProps) {
  // `ticketsOf` sets the order. The cut below keeps the first rows as they come, so it has to put
  // the most recent ones first.
  const list = useSupportList(
    reporter.id,
    ticketsOf,
    'No se pudieron cargar tus tickets recientes.',
  );
  const tickets = list.rows.slice(0, SHOWN);
  // Read once for the whole list, so that the SLA chips of all rows are computed for the same
  // moment.
  const now = useMinuteClock();
  // Rows are marked by comparing objects, not ids, so `selected` has to be one of the objects in
  // `tickets`. Without a selection, the detail gives way to a hint. The follow-up form has no key
  // by ticket, which is why its text survives a switch between two tickets, but it is unmounted,
  // and its text lost, when nothing is selected.
  const { selected, select } = useSelectedTicket(tickets);
  return (
    <>
      <SupportCard
        title="Mis tickets recientes"
        text="Todo lo que reportas llega a la Mesa de Soporte dentro de Ajustes y aquí puedes seguir tus casos más recientes."
      >
        <ListState list={list} empty="Todavía no has creado tickets desde esta sesión.">
          <div className={styles.rows}>
            {tickets.map((ticket) => (
              <button
                key={ticket.id}
                className={styles.ticket}
                type="button"
                aria-current={ticket === selected}
                onClick={() => select(ticket.id)}
              >
                <TicketHeading ticket={ticket}>
                  <Chip {...priorityStyle(ticket.priority)} />
                  <Chip {...computeSlaState(ticket, now)} />
                </TicketHeading>
                <small
                  className={styles.note}
                >{`${formatLastChange(ticket)} · ${ticket.assignedToName || 'Sin asignar'}`}</small>
              </button>
            ))}
          </div>
        </ListState>
      </SupportCard>
      <SupportCard
        title="Detalle completo de mi ticket"
        text="Estado real, SLA, responsable, adjuntos y seguimiento visible del caso seleccionado."
      >
        {selected ? (
          <>
            <MyTicketDetail ticket={selected} />
            <FollowUpForm ticketId={selected.id} actor={reporter} findAgentIds={findAgentIds} />
          </>
        ) : (
          <p className="muted">
            Selecciona uno de tus tickets recientes para abrir su detalle completo.
          </p>
        )}
      </SupportCard>
    </>
  );
}
