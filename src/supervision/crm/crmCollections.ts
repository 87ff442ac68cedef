import { collection, doc, query, where } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { VALUES_A_QUERY } from '@/core/documents/readWhereIn';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { followedList } from '@/core/live/followedList';
import { onlineList } from '@/core/live/onlineList';
import { subscribeSharedSource, tenantSourceKey } from '@/core/live/sharedSources';
import {
  type CrmActividad,
  type CrmCotizacion,
  type CrmOportunidad,
  readActivity,
  readOpportunity,
  readQuote,
} from '@/core/records/crmRecords';
import { readTimestampMillis } from '@/core/time/timestamps';
import { type LiveSource, liveQuery, liveUnion } from '@/supervision/crm/liveRecords';

export interface CrmCollection<T> {
  name: string;
  /** Lists are newest first by it. */
  orderField: keyof T & string;
  read(stored: unknown): T;
  /** Every writer sets `updatedAt`. */
  isFollowed?: boolean;
}

export const OPPORTUNITIES: CrmCollection<CrmOportunidad> = {
  name: 'crm_oportunidades',
  orderField: 'fecha_actualizacion',
  read: readOpportunity,
  isFollowed: true,
};

export const ACTIVITIES: CrmCollection<CrmActividad> = {
  name: 'crm_actividades',
  orderField: 'createdAt',
  read: readActivity,
  isFollowed: true,
};

export const QUOTES: CrmCollection<CrmCotizacion> = {
  name: 'crm_cotizaciones',
  orderField: 'createdAt',
  read: readQuote,
};

export const crmDocument = ({ name }: { name: string }, id: string) =>
  doc(db, name, requireDocumentId(id));

const newestFirst = <T>(rows: T[], orderField: keyof T) =>
  sortNewestFirst(rows, (row) => readTimestampMillis(row[orderField]));

/** A failure leaves the last list standing, and gives an empty one when there was none. */
const onlineCollection =
  <T extends { id: string }>({
    name,
    orderField,
    read,
    isFollowed,
  }: CrmCollection<T>): LiveSource<T> =>
  (onRows) => {
    let hasAnswered = false;
    const source = isFollowed
      ? followedList(name, read, { isShort: true })
      : onlineList((database) => collection(database, name), read);
    return source(
      (rows) => {
        hasAnswered = true;
        onRows(newestFirst(rows.reverse(), orderField));
      },
      (error) => {
        console.error('[CRM] Error cargando:', error);
        if (!hasAnswered) onRows([]);
      },
    );
  };

/**
 * Live list of a whole collection. Subscribers of one user share the query, which stays open for 90 seconds after the
 * last one leaves. Only `onDevice` is it there without a connection, at the price of a slow opening.
 * Returns the end of the subscription.
 */
export function subscribeCrmCollection<T extends { id: string }>(
  list: CrmCollection<T>,
  onData: (rows: T[]) => void,
  { onDevice }: { onDevice: boolean },
): () => void {
  const { name, orderField, read } = list;
  return subscribeSharedSource<T[]>(
    {
      key: tenantSourceKey(`:crm:${name}:${orderField}:desc:all:${onDevice}`),
      initialData: [],
      emitInitialData: false,
      keepAliveMs: 90_000,
      start: onDevice
        ? liveQuery(collection(db, name), read, {
            orderField,
            dropsOrder: ({ code }) => code === 'failed-precondition',
          })
        : onlineCollection(list),
    },
    onData,
  );
}

/** Live list of the records in which any of the fields holds one of its ids; other records never reach the device. */
export function subscribeScopedCrmRecords<T extends { id: string }>(
  { name, orderField, read }: CrmCollection<T>,
  idsByField: Readonly<Record<string, readonly string[]>>,
  onData: (rows: T[]) => void,
): () => void {
  const sources = Object.entries(idsByField).flatMap(([field, ids]) =>
    Array.from({ length: Math.ceil(ids.length / VALUES_A_QUERY) }, (_, slice) => {
      const values = ids.slice(slice * VALUES_A_QUERY, (slice + 1) * VALUES_A_QUERY);
      return liveQuery(query(collection(db, name), where(field, 'in', values)), read);
    }),
  );
  return liveUnion(sources, (rows) => newestFirst(rows, orderField))(onData);
}
