/*
 * Offers tickets, messages, notifications and incidents as live sources that deliver a sorted list
 * again after changes. Most of them go through `liveList`, which keeps the records found by each
 * query, applies document changes to them and merges the queries before delivery. Tickets of all
 * reporters come from `followedList` instead and are only sorted here. Stored documents pass
 * through the readers before anything is ranked. A source does nothing until it is called with its
 * callbacks, and the function it returns ends the listening.
 */
import { onSnapshot, type Query, type QuerySnapshot, query, where } from 'firebase/firestore';
import { mapWithYields } from '@/core/lists/slicedWork';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { followedList } from '@/core/live/followedList';
import type { LiveSource } from '@/core/live/useLiveSource';
import { readTimestampMillis as millis } from '@/core/time/timestamps';
import {
  readStoredIncident,
  readStoredMessage,
  readStoredNotification,
  readStoredTicket,
} from '@/settings/support/storedSupport';
import {
  incidentsCollection,
  messagesCollection,
  notificationsCollection,
  ticketsCollection,
} from '@/settings/support/supportCollections';
import type {
  SoporteIncidencia,
  SoporteMensaje,
  SoporteNotificacion,
  SoporteTicket,
} from '@/settings/support/supportRecords';

/** What the queries find, each document once, the highest `rank` first. An unchanged document stays the same object. */
function liveList<T extends { id: string }>(
  queries: readonly Query[],
  read: (stored: unknown) => T,
  rank: (record: T) => number,
): LiveSource<T[]> {
  return (onData, onError) => {
    // Kept per query, because a document that leaves one query may still belong to another.
    const found = new Map<Query, Map<string, T>>();
    let isStopped = false;
    let hasFailed = false;
    let isShown = false;
    /** Snapshots wait for one another: thousands of documents are read in slices. */
    let handled = Promise.resolve();

    const take = async (source: Query, snapshot: QuerySnapshot) => {
      const records = found.get(source) ?? new Map<string, T>();
      found.set(source, records);
      const changes = snapshot.docChanges();
      // Only changed documents are read again; the others keep their object, so consumers can
      // compare by identity.
      await mapWithYields(changes, ({ type, doc }) =>
        type === 'removed'
          ? records.delete(doc.id)
          : records.set(doc.id, read({ ...doc.data(), id: doc.id })),
      );
      // The cache holds only what other screens have asked for: while the server can answer, it is no list yet.
      const isWorthShowing = isShown
        ? changes.length > 0
        : !snapshot.metadata.fromCache || navigator.onLine === false;
      // The first list waits for a server snapshot, unless the browser is offline. Three cached
      // tickets are recorded but held back, and a server snapshot without changes then shows them.
      // Later snapshots count only when they change something. Stopping is checked here, after the
      // reading, because it can happen between two slices.
      if (isStopped || !isWorthShowing) return;
      isShown = true;
      // Keyed by id, so a notification that matches both desk queries appears once.
      const merged = new Map([...found.values()].flatMap((ofQuery) => [...ofQuery]));
      onData(sortNewestFirst([...merged.values()], rank));
    };
    // Metadata changes are asked for because the server may merely confirm the cache; without them
    // that confirmation would go unreported and the first list might never show.
    const stops = queries.map((source) =>
      onSnapshot(
        source,
        { includeMetadataChanges: true },
        (snapshot) => {
          // Changes are relative to the snapshot before. Applied out of order, an older one could
          // bring back a removed document.
          handled = handled.then(() => take(source, snapshot));
        },
        (error) => {
          // Several queries can fail for one source, but the consumer hears of the first failure
          // only.
          if (!hasFailed) onError(error);
          hasFailed = true;
        },
      ),
    );
    return () => {
      // Also silences snapshots that are still waiting in the queue.
      isStopped = true;
      for (const stop of stops) stop();
    };
  };
}

/**
 * The first moment that is not 0 wins, so a ticket without update or comment is ranked by its
 * creation.
 */
const lastActivity = ({ updatedAt, lastCommentAt, createdAt }: SoporteTicket) =>
  millis(updatedAt) || millis(lastCommentAt) || millis(createdAt);

export const allTickets = (): LiveSource<SoporteTicket[]> => (onData, onError) =>
  followedList(ticketsCollection().path, readStoredTicket)(
    (tickets) => onData(sortNewestFirst(tickets, lastActivity)),
    onError,
  );

export const ticketsOf = (reporterId: string): LiveSource<SoporteTicket[]> =>
  liveList(
    [query(ticketsCollection(), where('reporterId', '==', reporterId))],
    readStoredTicket,
    lastActivity,
  );

/** Oldest first. */
const liveMessages = (source: Query) =>
  liveList([source], readStoredMessage, ({ createdAt }) => -millis(createdAt));

export const allMessages = (ticketId: string): LiveSource<SoporteMensaje[]> =>
  liveMessages(messagesCollection(ticketId));

/**
 * The query itself leaves out internal messages, so they are not delivered and then hidden. A
 * message without the field does not match either.
 */
export const visibleMessages = (ticketId: string): LiveSource<SoporteMensaje[]> =>
  liveMessages(query(messagesCollection(ticketId), where('isInternal', '==', false)));

/**
 * One query per condition, so the results add up: a notification needs to meet one condition, not
 * all.
 */
const liveAlerts = (...conditions: [field: string, value: string][]) =>
  liveList(
    conditions.map(([field, value]) => query(notificationsCollection(), where(field, '==', value))),
    readStoredNotification,
    ({ createdAt }) => millis(createdAt),
  );

export const alertsOf = (userId: string): LiveSource<SoporteNotificacion[]> =>
  liveAlerts(['recipientUserId', userId]);

export const deskAlertsOf = (userId: string): LiveSource<SoporteNotificacion[]> =>
  liveAlerts(['audience', 'SUPPORT_TEAM'], ['recipientUserId', userId]);

export const allIncidents = (): LiveSource<SoporteIncidencia[]> =>
  liveList(
    [incidentsCollection()],
    readStoredIncident,
    ({ updatedAt, createdAt }) => millis(updatedAt) || millis(createdAt),
  );
