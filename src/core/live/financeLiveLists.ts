import {
  collection,
  onSnapshot,
  or,
  type QueryCompositeFilterConstraint,
  type QueryConstraint,
  query,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { onlineList } from '@/core/live/onlineList';
import { subscribeSharedSource, tenantSourceKey } from '@/core/live/sharedSources';
import type { LiveSource } from '@/core/live/useLiveSource';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { PagoProveedor } from '@/core/records/purchaseRecords';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';
import { readStoredExpense } from '@/core/records/storedExpense';
import { readStoredManifest } from '@/core/records/storedManifest';
import { readTimestampMillis } from '@/core/time/timestamps';

// Shared live lists, kept for 90 s after their last subscriber. Each gives the function that ends the subscription.

export type LiveErrorHandler = (error: unknown) => void;

const KEEP_ALIVE = 90_000;
/** The largest number of values that one query compares with. */
const MAX_WATCHED_MANIFESTS = 30;

/** A collection, or a named part of it, as the server has it. */
function subscribeConfirmedList<T>(
  collectionName: string,
  dateField: keyof T & string,
  onData: (records: T[]) => void,
  onError?: LiveErrorHandler,
  read: (stored: unknown) => T = (stored) => stored as T,
  part?: { name: string; filter: QueryCompositeFilterConstraint },
): () => void {
  return subscribeSharedSource<T[]>(
    {
      key: tenantSourceKey(`:${collectionName}:${dateField}-desc${part ? `:${part.name}` : ''}`),
      initialData: [],
      emitInitialData: false,
      keepAliveMs: KEEP_ALIVE,
      start: (deliver, fail) =>
        onlineList(
          (database) => {
            const all = collection(database, collectionName);
            return part ? query(all, part.filter) : all;
          },
          read,
          { tellsOffline: true },
        )(
          (records) =>
            deliver(sortNewestFirst(records, (record) => readTimestampMillis(record[dateField]))),
          fail,
        ),
    },
    onData,
    onError,
  );
}

/** Whole collection, newest `fecha` first; only lists that the server has confirmed. */
export function subscribeDeliveryManifests(
  onData: (manifests: ManifiestoEntrega[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  return subscribeConfirmedList(
    'manifiestos_entrega',
    'fecha',
    onData,
    onError,
    readStoredManifest,
  );
}

/** The same from a local day on, YYYY-MM-DD. Older records whose `fecha` is a text come along, whatever their day. */
export function subscribeDeliveryManifestsSince(
  day: string,
  onData: (manifests: ManifiestoEntrega[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  const since = or(where('fecha', '>=', new Date(`${day}T00:00:00`)), where('fecha', '>=', ''));
  return subscribeConfirmedList(
    'manifiestos_entrega',
    'fecha',
    onData,
    onError,
    readStoredManifest,
    { name: day, filter: since },
  );
}

/** Whole collection, newest `fechaProgramada` first; only lists that the server has confirmed. */
export function subscribeScheduledPayments(
  onData: (payments: PagoProgramado[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  return subscribeConfirmedList('pagos_programados', 'fechaProgramada', onData, onError);
}

/** Whole collection, newest `fecha` first; only lists that the server has confirmed. */
export function subscribeProviderPayments(
  onData: (payments: PagoProveedor[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  return subscribeConfirmedList('pagos_proveedores', 'fecha', onData, onError);
}

const EXPENSES = 'gastos_generales';

/** The expenses that fulfil the conditions, as the server has them: what the device holds is a part of them. */
export const confirmedExpenses = (...conditions: QueryConstraint[]): LiveSource<GastoGeneral[]> =>
  onlineList(
    (database) => query(collection(database, EXPENSES), ...conditions),
    readStoredExpense,
    { tellsOffline: true },
  );

function subscribeExpenses(
  name: string,
  start: LiveSource<GastoGeneral[]>,
  onData: (expenses: GastoGeneral[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  return subscribeSharedSource<GastoGeneral[]>(
    {
      key: tenantSourceKey(`:gastos_generales:${name}`),
      initialData: [],
      emitInitialData: false,
      keepAliveMs: KEEP_ALIVE,
      start,
    },
    onData,
    onError,
  );
}

/** Both days included, YYYY-MM-DD; database order. Only lists that the server has confirmed. */
export function subscribeGeneralExpensesByDateRange(
  start: string,
  end: string,
  onData: (expenses: GastoGeneral[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  return subscribeExpenses(
    `fecha:${start}:${end}`,
    confirmedExpenses(where('fecha', '>=', start), where('fecha', '<=', end)),
    onData,
    onError,
  );
}

/** Only lists that the server has confirmed. */
export function subscribeAllGeneralExpenses(
  onData: (expenses: GastoGeneral[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  return subscribeExpenses('all', confirmedExpenses(), onData, onError);
}

/** Watches at most 30 manifests: the first in text order. Also from the device, without a connection. */
export function subscribeGeneralExpensesByManifests(
  manifestIds: readonly string[],
  onData: (expenses: GastoGeneral[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  const ids = [...new Set(manifestIds.map((id) => id.trim()).filter(Boolean))]
    .sort()
    .slice(0, MAX_WATCHED_MANIFESTS);
  if (!ids.length) {
    onData([]);
    return () => {};
  }
  return subscribeExpenses(
    `manifiestos:${ids.join('|')}`,
    (deliver, fail) =>
      onSnapshot(
        query(collection(db, EXPENSES), where('manifiestoId', 'in', ids)),
        (snapshot) => deliver(snapshotRecords(snapshot).map(readStoredExpense)),
        fail,
      ),
    onData,
    onError,
  );
}
