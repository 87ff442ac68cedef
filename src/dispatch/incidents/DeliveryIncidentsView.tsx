/*
 * Shows the pending incidents of the control tower as a windowed list of cards, with buttons for
 * the selected ones above it. One handling object serves both these buttons and the cards. While
 * the view is mounted, each new list of orders also starts a check for handled incidents that
 * failed again.
 */
import { useEffect } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { useListWindow } from '@/controls/useListWindow';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { IncidentCard } from '@/dispatch/incidents/IncidentCard';
import { reopenHandledIncidents } from '@/dispatch/incidents/incidentReopening';
import { useIncidentHandling } from '@/dispatch/incidents/useIncidentHandling';
import { useIncidentManifests } from '@/dispatch/incidents/useIncidentManifests';
import styles from './DeliveryIncidents.module.css';

const ROW = { height: 88 };
const PHONE_ROW = { height: 168 };

/** Deliveries that need a decision: partial, to be sent again, refused. */
export function DeliveryIncidentsView() {
  const { allPedidos, pendingIncidents, selectedOrderIds, isBusy, isNarrow } = useControlTower();
  const handling = useIncidentHandling();
  useIncidentManifests();
  // A new list of orders or leaving the view cancels the running check. Cancelling is heeded only
  // between reading the deliveries and writing, so a write that has begun goes on.
  useEffect(() => {
    let isCancelled = false;
    void reopenHandledIncidents(allPedidos, () => isCancelled);
    return () => {
      isCancelled = true;
    };
  }, [allPedidos]);
  // Called before the early return below, because hooks must run in the same order on every
  // render. Only the rows from first up to end are rendered; blank items take the height of the
  // others. A card's index counts from the whole list: with first at 20, the third rendered card
  // gets 22 and shows 23.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } =
    useListWindow<HTMLOListElement>(pendingIncidents.length, isNarrow ? PHONE_ROW : ROW);

  if (!pendingIncidents.length) {
    return (
      <section className="card">
        <EmptyState list="orders" message="No hay novedades pendientes" />
      </section>
    );
  }
  // A set spares each card a walk through the selected ids.
  const selected = new Set(selectedOrderIds);
  return (
    <section className={`card ${styles.incidents}`} aria-label="Novedades pendientes">
      {selected.size ? (
        <div className={`layout-toolbar ${styles.selection}`}>
          <button
            type="button"
            className="btn small"
            disabled={isBusy}
            onClick={handling.rescheduleSelection}
          >
            {`Reprogramar (${selected.size})`}
          </button>
          <button
            type="button"
            className="btn small primary"
            disabled={isBusy}
            onClick={handling.approveSelection}
          >
            {`Gestionar (${selected.size})`}
          </button>
        </div>
      ) : null}
      <ol ref={listRef} className="list">
        {spaceBefore > 0 ? <li aria-hidden="true" style={{ height: spaceBefore }} /> : null}
        {pendingIncidents.slice(first, end).map((order, place) => (
          <IncidentCard
            key={order.id}
            order={order}
            index={first + place}
            isSelected={selected.has(order.id)}
            handling={handling}
            measure={measureRow}
          />
        ))}
        {spaceAfter > 0 ? <li aria-hidden="true" style={{ height: spaceAfter }} /> : null}
      </ol>
    </section>
  );
}
