import { collection, onSnapshot, or, type Query, query, where } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { subscribeSharedSource, tenantSourceKey } from '@/core/live/sharedSources';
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

/**
 * A collection, or a named part of it, as the server has it. Lists from the local cache are held back, so the listener also needs the
 * changes of metadata: without them it would never hear that the server confirmed an unchanged list.
 */
function subscribeConfirmedList<T>(
  collectionName: string,
  dateField: keyof T & string,
  onData: (records: T[]) => void,
  onError?: LiveErrorHandler,
  read: (stored: T) => T = (stored) => stored,
  part?: { name: string; query: Query },
): () => void {
  return subscribeSharedSource<T[]>(
    {
      key: tenantSourceKey(`:${collectionName}:${dateField}-desc${part ? `:${part.name}` : ''}`),
      initialData: [],
      emitInitialData: false,
      keepAliveMs: KEEP_ALIVE,
      start(deliver, fail) {
        let isDelivered = false;
        return onSnapshot(
          part?.query ?? collection(db, collectionName),
          { includeMetadataChanges: true },
          (snapshot) => {
            if (snapshot.docChanges().length) isDelivered = false;
            if (isDelivered || snapshot.metadata.fromCache) return;
            isDelivered = true;
            deliver(
              sortNewestFirst(snapshotRecords<T>(snapshot).map(read), (record) =>
                readTimestampMillis(record[dateField]),
              ),
            );
          },
          fail,
        );
      },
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
    {
      name: day,
      query: query(collection(db, 'manifiestos_entrega'), since),
    },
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

const generalExpenses = () => collection(db, 'gastos_generales');

function subscribeExpenses(
  name: string,
  expenses: () => Query,
  onData: (expenses: GastoGeneral[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  return subscribeSharedSource<GastoGeneral[]>(
    {
      key: tenantSourceKey(`:gastos_generales:${name}`),
      initialData: [],
      emitInitialData: false,
      keepAliveMs: KEEP_ALIVE,
      start: (deliver, fail) =>
        onSnapshot(
          expenses(),
          (snapshot) => deliver(snapshotRecords(snapshot).map(readStoredExpense)),
          fail,
        ),
    },
    onData,
    onError,
  );
}

/** Both days included, YYYY-MM-DD; database order. */
export function subscribeGeneralExpensesByDateRange(
  start: string,
  end: string,
  onData: (expenses: GastoGeneral[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  return subscribeExpenses(
    `fecha:${start}:${end}`,
    () => query(generalExpenses(), where('fecha', '>=', start), where('fecha', '<=', end)),
    onData,
    onError,
  );
}

export function subscribeAllGeneralExpenses(
  onData: (expenses: GastoGeneral[]) => void,
  onError?: LiveErrorHandler,
): () => void {
  return subscribeExpenses('all', generalExpenses, onData, onError);
}

/** Watches at most 30 manifests: the first in text order. */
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
    () => query(generalExpenses(), where('manifiestoId', 'in', ids)),
    onData,
    onError,
  );
}
