import { type DocumentData, doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import {
  OPTIMIZED_ROUTE_SUMMARIES_COLLECTION,
  OPTIMIZED_ROUTES_COLLECTION,
} from '@/core/documents/collections';
import { requireDocumentId } from '@/core/documents/documentIds';
import type { DocumentWrite } from '@/core/documents/writeAtomically';
import { writeForLater } from '@/core/documents/writeForLater';
import {
  type ClientUpdate,
  isNotFound,
  toClientWrites,
  writeClientUpdates,
} from '@/routes/services/clientWrites';
import { buildRouteSummary } from '@/routes/services/routeProjection';
import type { RutaOptimizada } from '@/routes/services/routeRecords';

export const ROUTE_IS_GONE = 'La ruta ya no existe.';

export const routeDocument = (routeId: string) =>
  doc(db, OPTIMIZED_ROUTES_COLLECTION, requireDocumentId(routeId));

export const summaryDocument = (routeId: string) =>
  doc(db, OPTIMIZED_ROUTE_SUMMARIES_COLLECTION, requireDocumentId(routeId));

/** Without what only the page knows of a route. */
export const toStoredFields = ({ id, _esResumen, ...fields }: DocumentData): DocumentData =>
  stripUndefinedDeep(fields);

export const summaryWrite = (routeId: string, route: Partial<RutaOptimizada>): DocumentWrite => ({
  action: 'merge',
  document: summaryDocument(routeId),
  fields: buildRouteSummary(route),
});

export interface RouteChange {
  /** The whole route as it is after the change; its summary is made from it. */
  route: RutaOptimizada;
  /** What changes in its document. */
  fields: DocumentData;
  clientUpdates: readonly ClientUpdate[];
}

const toRouteWrites = ({ route, fields }: RouteChange): DocumentWrite[] => [
  { action: 'update', document: routeDocument(route.id), fields: toStoredFields(fields) },
  summaryWrite(route.id, route),
];

/** Changes a route together with its summary and its clients. Rejects with `ROUTE_IS_GONE` or the database's error. */
export async function writeRouteChange(change: RouteChange): Promise<void> {
  try {
    await writeClientUpdates(change.clientUpdates, { after: toRouteWrites(change) });
  } catch (error) {
    throw isNotFound(error) ? new Error(ROUTE_IS_GONE, { cause: error }) : error;
  }
}

/** The same for a seller who goes on with the day: without a connection a small change waits on the device. */
export function writeRouteChangeForLater(
  change: RouteChange,
  onRefused: (error: unknown) => void,
  onStored: () => void,
): void {
  const writes = [...toClientWrites(change.clientUpdates), ...toRouteWrites(change)];
  const onFailure = (error: unknown) => {
    // A client is gone or lies under another id. The server has just answered, so it can be asked which.
    if (isNotFound(error)) writeRouteChange(change).then(onStored, onRefused);
    else onRefused(error);
  };
  writeForLater(writes, onFailure, onStored);
}
