import { getDocFromServer } from 'firebase/firestore';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { recordOf } from '@/core/documents/fieldKinds';
import type { Cliente } from '@/core/records/cliente';
import { type KnownRouteRef, routeListOf } from '@/routes/services/legacyRouteRecords';
import { removeClientsFromRoutes } from '@/routes/services/routeMaintenance';
import { routeDocument } from '@/routes/services/routeWrites';
import { type CandidatoRuta, toKnownRoutes } from '@/seller/day-route/sellerRouteCandidates';
import { normalizeClientKey } from '@/seller/identity/clientIdentity';
import { dayRouteDocument } from '@/seller/route-edits/dayRouteWrites';
import {
  clientIdsOf,
  createDeviceQueue,
  QUEUE_ENTRY_KINDS,
  type QueueEntry,
  queueEntryId,
} from '@/seller/route-edits/deviceQueue';
import { entryIdentifiers, routeCodeOf } from '@/seller/route-edits/routeClientEntries';

/** A client was added to a route: once the database has that, the client has to leave the seller's other routes. */
export interface VendedorRouteCleanupSync extends QueueEntry {
  /** `YYYY-MM-DD`: earlier routes stay as they are. */
  fromDate: string;
  /** The route that the client was added to. */
  excludedRoute: KnownRouteRef;
  targetClientId: string;
}

const readFields = recordOf<VendedorRouteCleanupSync>(
  {
    ...QUEUE_ENTRY_KINDS,
    fromDate: 'text',
    excludedRoute: recordOf<KnownRouteRef>({ id: 'text', source: 'text' }),
    targetClientId: 'text',
  },
  { knownRoutes: [] },
);

export const routeCleanupQueue = createDeviceQueue('vendedor_route_cleanup_sync_v1', (stored) => {
  const entry = readFields(stored);
  return entry?.excludedRoute?.id ? entry : undefined;
});

export interface RouteAddition {
  userId: string;
  /** `YYYY-MM-DD`. */
  date: string;
  client: Cliente;
  destination: KnownRouteRef;
  history: readonly CandidatoRuta[];
}

const isOtherThan = (route: KnownRouteRef) => (other: KnownRouteRef) =>
  other.id !== route.id || other.source !== route.source;

export function enqueueRouteCleanup(addition: RouteAddition): VendedorRouteCleanupSync {
  const { userId, date, client, destination, history } = addition;
  const entry = {
    id: queueEntryId(userId, date, destination.id, routeCodeOf(client)),
    userId,
    clientIds: clientIdsOf(client),
    fromDate: date,
    knownRoutes: [...toKnownRoutes(history).filter(isOtherThan(destination)), destination],
    excludedRoute: destination,
    targetClientId: routeCodeOf(client),
    createdAt: Date.now(),
  };
  routeCleanupQueue.add(entry);
  return entry;
}

/** For a client who leaves the route again: the entry would wait for ever to see the client there. */
export function dropRouteCleanups(clientCode: string, date: string): void {
  routeCleanupQueue.drop(
    ({ clientIds, fromDate }) => fromDate >= date && clientIds.includes(clientCode),
  );
}

const waitingForRoute = () => new Error('La ruta destino todavía no confirmó el cliente.');

async function isOnDestination({ excludedRoute, targetClientId }: VendedorRouteCleanupSync) {
  const documentOf = excludedRoute.source === 'legacy' ? dayRouteDocument : routeDocument;
  const route = await getDocFromServer(documentOf(excludedRoute.id));
  // Even a read from the server shows this device's waiting writes, which confirm nothing.
  if (route.metadata.hasPendingWrites) throw waitingForRoute();
  const listed = routeListOf(route.data() ?? {}).entries.flatMap(entryIdentifiers);
  return listed.map(normalizeClientKey).includes(normalizeClientKey(targetClientId));
}

async function cleanUp(entry: VendedorRouteCleanupSync): Promise<void> {
  if (!(await isOnDestination(entry))) {
    // By the next day no write is on its way: the office has taken the client off that route again.
    if (entry.fromDate < todayLocalISODate()) return;
    // Otherwise the client could end on no route at all.
    throw waitingForRoute();
  }
  await removeClientsFromRoutes({
    clienteIds: entry.clientIds,
    desdeFecha: entry.fromDate,
    vendedorTokens: [entry.userId],
    rutasConocidas: entry.knownRoutes,
    rutaExcluida: entry.excludedRoute,
    consultarRutasAdicionales: !entry.knownRoutes.some(isOtherThan(entry.excludedRoute)),
  });
}

/** Removes the entry when done; rejects when it has to stay. */
export const processRouteCleanupSync = (entry: VendedorRouteCleanupSync): Promise<void> =>
  routeCleanupQueue.process(entry, cleanUp);
