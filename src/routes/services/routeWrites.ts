import { type DocumentData, doc, writeBatch } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import {
  OPTIMIZED_ROUTE_SUMMARIES_COLLECTION,
  OPTIMIZED_ROUTES_COLLECTION,
} from '@/core/documents/collections';
import { requireDocumentId } from '@/core/documents/documentIds';
import { type DocumentWrite, stageWrites, writeAtomically } from '@/core/documents/writeAtomically';
import {
  type ClientUpdate,
  isNotFound,
  type SendWrites,
  writeClientUpdates,
} from '@/routes/services/clientWrites';
import { buildRouteSummary } from '@/routes/services/routeProjection';
import type { RutaOptimizada } from '@/routes/services/routeRecords';

export const ROUTE_IS_GONE = 'La ruta ya no existe.';

/** A larger plain batch holds up the page. */
const MAX_WAITING_WRITES = 20;

export const routeDocument = (routeId: string) =>
  doc(db, OPTIMIZED_ROUTES_COLLECTION, requireDocumentId(routeId));

export const summaryDocument = (routeId: string) =>
  doc(db, OPTIMIZED_ROUTE_SUMMARIES_COLLECTION, requireDocumentId(routeId));

/** Without a connection a few writes wait on the device, and so does the answer: a seller goes on with the day. */
export const sendOrKeepWaiting: SendWrites = async (writes) => {
  if (writes.length > MAX_WAITING_WRITES) return writeAtomically(writes);
  const batch = writeBatch(db);
  stageWrites(batch, writes);
  await batch.commit();
};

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

/** Changes a route together with its summary and its clients. Rejects with `ROUTE_IS_GONE` or the database's error. */
export async function writeRouteChange(
  { route, fields, clientUpdates }: RouteChange,
  send?: SendWrites,
): Promise<void> {
  const after: DocumentWrite[] = [
    { action: 'update', document: routeDocument(route.id), fields: toStoredFields(fields) },
    summaryWrite(route.id, route),
  ];
  try {
    await writeClientUpdates(clientUpdates, { after, send });
  } catch (error) {
    throw isNotFound(error) ? new Error(ROUTE_IS_GONE, { cause: error }) : error;
  }
}
