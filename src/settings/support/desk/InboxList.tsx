/*
 * Lists the tickets of the inbox as buttons and reports the id of the pressed one. Only the rows
 * inside the current scroll window are drawn, and padding takes the place of the others. The rows
 * arrive already filtered, together with the loading state, failure and retry of the query behind
 * them.
 */
import { EmptyState } from '@/controls/EmptyState';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { TABLE_CARD, useListWindow } from '@/controls/useListWindow';
import { Chip } from '@/settings/support/Chip';
import type { SoporteTicket } from '@/settings/support/supportRecords';
import { computeSlaState, formatLastChange } from '@/settings/support/supportRules';
import { priorityStyle } from '@/settings/support/supportVocabulary';
import { TicketHeading } from '@/settings/support/TicketHeading';
import type { SupportList } from '@/settings/support/useSupportList';
import styles from '../Support.module.css';

/**
 * The height comes after the spread so that it wins over one in TABLE_CARD.
 */
const ENTRY = { ...TABLE_CARD, height: 134 };

interface InboxListProps {
  list: SupportList<SoporteTicket>;
  selectedId: string | undefined;
  now: Date;
  onSelect(ticketId: string): void;
}

export function InboxList({
  list: { rows, isLoading, failure, retry },
  selectedId,
  now,
  onSelect,
}: InboxListProps) {
  // Rows from first up to but not including end are drawn. The data-index has to be the place in
  // the full list, not in the slice: with first at 20, the third drawn row carries 22.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    ENTRY,
  );
  // The return for loading must stay below the hook above, since React needs the same hooks in the
  // same order at each render.
  if (isLoading) return <LoadingRows />;
  // A failure doesn't hide rows that are already there; both are shown. The empty text is held
  // back during a failure, because an empty list then says nothing about the filters.
  return (
    <>
      {failure ? <LoadFailure message={failure} onRetry={retry} /> : null}
      {rows.length === 0 && !failure ? (
        <EmptyState
          list={null}
          message="No hay tickets con esos filtros"
          hint="Ajusta los filtros o espera nuevos casos creados desde Ayuda y Soporte."
        />
      ) : null}
      <div ref={listRef} className={styles.inbox}>
        <ul className={styles.rows} style={{ paddingTop: spaceBefore, paddingBottom: spaceAfter }}>
          {rows.slice(first, end).map((ticket, place) => (
            <li key={ticket.id} ref={measureRow} data-index={first + place}>
              <button
                className={styles.ticket}
                type="button"
                aria-current={ticket.id === selectedId}
                onClick={() => onSelect(ticket.id)}
              >
                <InboxEntry ticket={ticket} now={now} />
              </button>
            </li>
          ))}
        </ul>
      </div>
    </>
  );
}

function InboxEntry({ ticket, now }: { ticket: SoporteTicket; now: Date }) {
  // The same state gives the chip and the detail line at the bottom of the entry.
  const sla = computeSlaState(ticket, now);
  return (
    <>
      <TicketHeading ticket={ticket}>
        <Chip {...priorityStyle(ticket.priority)} />
        <Chip {...sla} />
        <Chip label={ticket.assignedToName || 'Sin asignar'} />
      </TicketHeading>
      <small className={styles.note}>
        {`${ticket.module || 'Sin módulo'} • ${ticket.reporterName || 'Sin reportante'} • ${formatLastChange(ticket)}`}
      </small>
      <small className={styles.note}>{sla.detail}</small>
    </>
  );
}
