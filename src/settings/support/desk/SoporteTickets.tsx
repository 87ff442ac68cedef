/*
 * Builds the support desk: counters and alerts on top, the filtered inbox on one side and the
 * selected ticket on the other. A permission check comes first, and the queries start only behind
 * it. From there the full ticket list goes to the counters, its filtered part to the inbox and to
 * the selection, and the selected ticket with its incident, rights and action runner to the ticket
 * view as one scope object. One clock value serves the counters, the inbox and the ticket, so they
 * judge the SLA at the same moment.
 */
import { useRef, useState } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useMinuteClock } from '@/controls/useMinuteClock';
import { useSettledText } from '@/controls/useSettledText';
import { ViewIcon } from '@/controls/ViewIcon';
import { formatCount } from '@/core/formatting/numberFormats';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { roleIdHasAnyPermission } from '@/core/permissions/permissionPolicy';
import type { Rol } from '@/core/records/rol';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Usuario } from '@/core/users/userRecords';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { AlertsCard } from '@/settings/support/AlertsCard';
import { DeskTicketView } from '@/settings/support/desk/DeskTicketView';
import {
  countDeskTickets,
  type DeskTicketFilter,
  filterDeskTickets,
  NO_DESK_FILTER,
} from '@/settings/support/desk/deskInbox';
import { InboxFilters } from '@/settings/support/desk/InboxFilters';
import { InboxList } from '@/settings/support/desk/InboxList';
import type { DeskRights } from '@/settings/support/desk/ticketFlow';
import { useTicketAction } from '@/settings/support/desk/useTicketAction';
import { SupportCard } from '@/settings/support/SupportCard';
import { scrollToCard } from '@/settings/support/scrollToCard';
import { listActiveUsers, toSupportActor } from '@/settings/support/supportAgents';
import { allTickets } from '@/settings/support/supportLists';
import type { SoporteTicket, SupportActor } from '@/settings/support/supportRecords';
import { SUPPORT_COLOR } from '@/settings/support/supportVocabulary';
import { useSelectedTicket } from '@/settings/support/useSelectedTicket';
import { useIncidents, useSupportList } from '@/settings/support/useSupportList';
import styles from '../Support.module.css';

export interface SoporteTicketsProps {
  currentUser: Usuario | null;
  adminUsers: AdminUser[];
  roles: Rol[];
}

/** The support desk. */
export function SoporteTickets({ currentUser, adminUsers, roles }: SoporteTicketsProps) {
  const deskUser = toSupportActor(currentUser);
  // Each permission is asked for alone, against the role of the desk user and the given roles.
  const holds = (key: PermissionId) => roleIdHasAnyPermission(deskUser.role, [key], roles);
  // The desk is a separate component for this reason: its hooks, and with them the queries for
  // tickets and incidents, don't run for someone who may not see it. Those hooks couldn't follow
  // this early return within one component.
  if (!holds('soporte:ver')) {
    return (
      <SupportCard
        title="Mesa de Soporte"
        text="No tienes permisos para acceder a la mesa de soporte."
      />
    );
  }
  // Seeing the desk implies none of these three. A user with only "soporte:ver" reaches the ticket
  // view with all of them false.
  const rights = {
    canManageTickets: holds('soporte:gestionar'),
    canAssignTickets: holds('soporte:asignar'),
    canResolveTickets: holds('soporte:resolver'),
  };
  return <Desk deskUser={deskUser} rights={rights} deskAgents={listActiveUsers(adminUsers)} />;
}

const SEARCH_PAUSE = 250;

/** The search follows after a pause: each new first ticket draws the whole ticket view and asks for its messages. */
function useInbox(tickets: readonly SoporteTicket[], filter: DeskTicketFilter, deskUserId: string) {
  const { status, priority, assignment, onlyMine } = filter;
  // Only the search text waits. Status, priority, assignment and the tick are taken from the
  // current filter and act at once.
  const search = useSettledText(filter.search, SEARCH_PAUSE);
  return filterDeskTickets(tickets, { search, status, priority, assignment, onlyMine }, deskUserId);
}

/** Below this width the ticket stands under the inbox. */
const SIDE_BY_SIDE = 1101;

interface DeskProps {
  deskUser: SupportActor;
  rights: DeskRights;
  deskAgents: SupportActor[];
}

function Desk({ deskUser, rights, deskAgents }: DeskProps) {
  const tickets = useSupportList(
    'all',
    allTickets,
    'No se pudieron cargar los tickets de soporte.',
  );
  const incidents = useIncidents();
  const now = useMinuteClock();
  const [filter, setFilter] = useState(NO_DESK_FILTER);
  const inbox = useInbox(tickets.rows, filter, deskUser.id);
  // The selection works on the filtered rows, not on all tickets. There may be no ticket at all,
  // for instance with an empty inbox, which is why the lines below read it with optional chaining.
  const { selected: ticket, select } = useSelectedTicket(inbox);
  // Null while the ticket has no known issue and also until the incidents have loaded. For ticket
  // T1 with incident I7 the key of the view below goes from "T1/undefined" to "T1/I7" when they
  // arrive, and React then mounts the view afresh.
  const linkedIncident = incidents.rows.find(({ id }) => id === ticket?.knownIssueId) ?? null;
  // Called even without a ticket, with an empty id, because a hook may not be skipped. Its result
  // is spread into the scope and brings the cards ticketBusy and runTicketAction.
  const action = useTicketAction(ticket?.id ?? '', deskUser);
  // True when the columns stand one under the other; it decides whether a selection also scrolls.
  const isStacked = useIsMobile(SIDE_BY_SIDE);
  const ticketColumn = useRef<HTMLDivElement>(null);

  // The counters get the unfiltered rows, so filtering doesn't change their numbers. The inbox
  // gets the loading state, failure and retry of the whole query with only the rows replaced by
  // the filtered ones.
  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="AYUDA_SOPORTE" size={20} />}
        color={SUPPORT_COLOR}
        title="Mesa de Soporte"
        subtitle="Bandeja operativa para revisar, asignar, conversar y resolver tickets."
      />
      <Counters tickets={tickets.rows} isLoading={tickets.isLoading} now={now} />
      <AlertsCard screen="desk" userId={deskUser.id} />
      <div className={styles.deskColumns}>
        <SupportCard
          title="Bandeja de tickets"
          text="Filtra por estado, prioridad, responsable o texto libre para llegar rápido al caso correcto."
        >
          <InboxFilters filter={filter} agents={deskAgents} onChange={setFilter} />
          <InboxList
            list={{ ...tickets, rows: inbox }}
            selectedId={ticket?.id}
            now={now}
            onSelect={(id) => {
              select(id);
              // In the stacked layout the ticket stands below the list, and a selection could
              // otherwise change something out of sight.
              if (isStacked) scrollToCard(ticketColumn.current);
            }}
          />
        </SupportCard>
        <div ref={ticketColumn} className={`layout-stack-lg ${styles.target}`}>
          {ticket ? (
            // Another ticket or incident empties the forms; under any other live change what was typed stays.
            <DeskTicketView
              key={`${ticket.id}/${linkedIncident?.id}`}
              scope={{ ticket, linkedIncident, deskUser, rights, deskAgents, ...action }}
              now={now}
            />
          ) : (
            <SupportCard
              title="Detalle del ticket"
              text="Selecciona un ticket de la izquierda para ver el contexto, trabajar su flujo y registrar seguimiento."
            />
          )}
        </div>
      </div>
    </div>
  );
}

interface CountersProps {
  tickets: readonly SoporteTicket[];
  isLoading: boolean;
  now: Date;
}

/** A component of its own, so that a typed letter doesn't count all tickets again. */
function Counters({ tickets, isLoading, now }: CountersProps) {
  // While the tickets load, each counter shows "…" instead of a 0 that would look like a real
  // count.
  return (
    <dl className={styles.counters}>
      {countDeskTickets(tickets, now).map(({ label, count }) => (
        <div key={label} className="card">
          <dt>{label}</dt>
          <dd>{isLoading ? '…' : formatCount(count)}</dd>
        </div>
      ))}
    </dl>
  );
}
