/*
 * Reads a seller's older day route from the server and changes its client list: one client added,
 * the list shortened, or missed visits brought in from earlier routes. Each change takes the route
 * that `readDayRoute` gave, writes the list in one atomic step with the client's record or the
 * routes of origin, and then builds the result from the entries read before. Nothing is read again
 * after the write, so the result is as fresh as the route passed in.
 */
import {
  arrayRemove,
  arrayUnion,
  collection,
  type DocumentData,
  doc,
  getDocsFromServer,
  limit,
  query,
  serverTimestamp,
  where,
} from 'firebase/firestore';
import { clientPatchWrite } from '@/clients/record/clientPatchService';
import { db } from '@/core/cloud/cloudClient';
import { requireConnection } from '@/core/cloud/requireConnection';
import { requireDocumentId } from '@/core/documents/documentIds';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import type { Cliente } from '@/core/records/cliente';
import { firstFilledText } from '@/core/text/trimmedText';
import {
  LEGACY_ROUTES_COLLECTION,
  type RutaEntrada,
  routeListOf,
} from '@/routes/services/legacyRouteRecords';
import { FREED_CLIENT } from '@/routes/services/routeRecords';
import { type CandidatoRuta, readCandidate } from '@/seller/day-route/sellerRouteCandidates';
import type { PendingRouteVisit } from '@/seller/route-edits/pendingRouteVisits';

// Changes of the older day routes. They are awaited, and each gives the route as it is afterwards: no live query
// brings these.

export interface StoredDayRoute {
  id: string;
  stored: DocumentData;
  /** The list that the seller sees; writing another one would hide it. */
  field: string;
  entries: readonly object[];
}

export const dayRouteDocument = (routeId: string) =>
  doc(db, LEGACY_ROUTES_COLLECTION, requireDocumentId(routeId));

/** Null when the seller has none on that day. Rejects without a connection, where a change would never answer. */
export async function readDayRoute(sellerId: string, date: string): Promise<StoredDayRoute | null> {
  requireConnection();
  const routes = collection(db, LEGACY_ROUTES_COLLECTION);
  const ofDay = query(
    routes,
    where('vendedor_id', '==', sellerId),
    where('fecha', '==', date),
    limit(1),
  );
  const [found] = (await getDocsFromServer(ofDay)).docs;
  if (!found) return null;
  const stored = found.data();
  const { field, entries } = routeListOf(stored);
  // A route whose list field is still missing gets its first entries under `clientes`.
  return { id: found.id, stored, entries, field: stored[field] ? field : 'clientes' };
}

/**
 * The stored fields come first, so the new entries replace the old list. The source `legacy` is
 * what later tells this route from a planned one.
 */
const asShown = ({ id, stored, field }: StoredDayRoute, entries: readonly object[]) =>
  readCandidate({
    ...stored,
    id,
    [field]: entries,
    _routeSource: 'legacy',
    _matchedByVendorId: true,
  });

/**
 * `list` is either a whole array or a Firestore array operation. An update fails when the route no
 * longer exists, and the whole atomic write with it.
 */
const listWrite = (routeId: string, field: string, list: unknown): DocumentWrite => ({
  action: 'update',
  document: dayRouteDocument(routeId),
  fields: { [field]: list, updatedAt: serverTimestamp() },
});

export async function addToDayRoute(
  route: StoredDayRoute,
  entry: RutaEntrada,
  client: Cliente,
): Promise<CandidatoRuta> {
  const ruta = firstFilledText(route.stored.nombre_ruta, 'Ruta del Día');
  // `arrayUnion` adds to whatever list the server holds by then, so an entry added since the read
  // stays.
  await writeAtomically([
    listWrite(route.id, route.field, arrayUnion(entry)),
    clientPatchWrite(client.id || client.codigo, { ruta }),
  ]);
  return asShown(route, [...route.entries, entry]);
}

/** Keeps these entries and frees the client who leaves. */
export async function shortenDayRoute(
  route: StoredDayRoute,
  kept: readonly object[],
  leaving: Cliente | undefined,
): Promise<CandidatoRuta> {
  // Here the whole list is written, because the entries that stay may have new numbers. An unknown
  // client has no record to free, so then only the list changes.
  await writeAtomically([
    listWrite(route.id, route.field, kept),
    ...(leaving ? [clientPatchWrite(leaving.id || leaving.codigo, FREED_CLIENT)] : []),
  ]);
  return asShown(route, kept);
}

export async function moveToDayRoute(
  route: StoredDayRoute,
  visits: readonly PendingRouteVisit[],
): Promise<CandidatoRuta> {
  const moved = visits.map(({ storedEntry, cliente_id, originalDate }) => ({
    ...storedEntry,
    cliente_id,
    estado: 'PENDIENTE',
    movedFrom: originalDate,
  }));
  // `arrayRemove` takes out only an element equal to the given one, hence the entry exactly as it
  // was stored. Removal and addition go together, so a visit can't end on both routes or on
  // neither.
  await writeAtomically([
    ...visits.map(({ originalRouteId, storedField, storedEntry }) =>
      listWrite(originalRouteId, storedField, arrayRemove(storedEntry)),
    ),
    listWrite(route.id, route.field, arrayUnion(...moved)),
  ]);
  return asShown(route, [...route.entries, ...moved]);
}
