import { documentId } from 'firebase/firestore';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { OPTIMIZED_ROUTES_COLLECTION } from '@/core/documents/collections';
import { readWhereIn, VALUES_A_QUERY } from '@/core/documents/readWhereIn';
import { type ClientIndex, liveClientOf } from '@/routes/manager/routeClientEnrichment';
import { toMatchKey } from '@/routes/services/orderFacts';
import { routeDay } from '@/routes/services/routeProjection';
import { type RutaOptimizada, readRoute, routeEntryId } from '@/routes/services/routeRecords';
import { outranks, type RouteChangeKind, standingOf } from '@/routes/services/routeStanding';
import { loadRouteSummaries } from '@/routes/services/routeSummaries';

// Weekly routes keep their name, and a draft has that of the route which is published after it. So a client's record,
// which names the route, doesn't tell on which of them the client stands.

/** Ids of the clients for whom another route of the same name speaks. Rejects without a connection. */
export async function clientsOfNamesakes(
  route: RutaOptimizada,
  index: ClientIndex,
  kind: RouteChangeKind,
): Promise<string[]> {
  const name = toMatchKey(route.nombre_ruta);
  const today = todayLocalISODate();
  const namesakes = (await loadRouteSummaries())
    .filter(({ id, nombre_ruta }) => id !== route.id && toMatchKey(nombre_ruta) === name)
    .filter((other) => outranks(other, route, kind, today))
    // Years of weekly routes: whoever is on none of the latest has left them.
    .sort((a, b) => standingOf(b) - standingOf(a) || routeDay(b).localeCompare(routeDay(a)))
    .slice(0, VALUES_A_QUERY);
  const stored = await readWhereIn<{ id: string }>(
    OPTIMIZED_ROUTES_COLLECTION,
    documentId(),
    namesakes.map(({ id }) => id),
    { fromServer: true },
  );
  return stored
    .flatMap((other) => readRoute(other.id, other).clientes_ordenados)
    .map((entry) => routeEntryId(liveClientOf(entry, index) ?? entry));
}
