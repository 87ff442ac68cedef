import { documentId } from 'firebase/firestore';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { OPTIMIZED_ROUTES_COLLECTION } from '@/core/documents/collections';
import { readWhereIn, VALUES_A_QUERY } from '@/core/documents/readWhereIn';
import { type ClientIndex, liveClientOf } from '@/routes/manager/routeClientEnrichment';
import { toMatchKey } from '@/routes/services/orderFacts';
import { routeDay } from '@/routes/services/routeProjection';
import { type RutaOptimizada, readRoute, routeEntryId } from '@/routes/services/routeRecords';
import { loadRouteSummaries } from '@/routes/services/routeSummaries';

// Weekly routes keep their name, and a draft has that of the route which is published after it. So a client's record,
// which names the route, doesn't tell on which of them the client stands.

/** Whether clients leave the route, alone or with its deletion, or stay on it with other data. */
export type RouteChangeKind = 'edited' | 'left';

type Route = Pick<RutaOptimizada, 'estado' | 'activa' | 'fecha_vigencia' | 'fecha'>;

/** An open route says more of its clients than a finished one; a draft has given them nothing. */
function standingOf({ estado, activa }: Route): number {
  if (estado === 'borrador') return 0;
  return activa ? 2 : 1;
}

/** Whether the clients that both hold belong to the other one. */
function outranks(other: Route, route: Route, kind: RouteChangeKind, today: string): boolean {
  const standing = standingOf(other);
  if (standing === 0 || standing !== standingOf(route)) return standing > standingOf(route);
  const day = routeDay(route);
  if (kind === 'edited') return routeDay(other) > day;
  // Whoever leaves next week's route is still on this week's.
  return routeDay(other) >= (day < today ? day : today);
}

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
