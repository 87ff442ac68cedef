import { createRecordReader, listOf, recordOf } from '@/core/documents/fieldKinds';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { KnownRouteRef, RouteSource, Ruta } from '@/routes/services/legacyRouteRecords';
import type { RutaOptimizada } from '@/routes/services/routeRecords';

interface CandidateMarks {
  /** Found by the seller's id or an alias of it, not by a name. */
  _matchedByVendorId?: boolean;
}

/** A route that may be the seller's route of the day; without `_routeSource` it is a planned one. */
export type CandidatoRuta =
  | (RutaOptimizada & CandidateMarks & { _routeSource?: 'optimized' })
  | (Ruta & CandidateMarks & { _routeSource: 'legacy' });

const CLOSED_STATE = /^(?:completad[ao]|historica|cancelad[ao]|inactiv[ao])$/;

const entries = listOf(recordOf({}));
const ROUTE_KINDS = {
  nombre_ruta: 'text',
  vendedor_asignado: 'text',
  estado: 'text',
  clientes_ordenados: entries,
  clientes: entries,
  items: entries,
} as const;
const readDayRoute = createRecordReader<CandidatoRuta>(ROUTE_KINDS);
const readPlannedRoute = createRecordReader<CandidatoRuta>(ROUTE_KINDS, { clientes_ordenados: [] });

/** A stored or cached route, with its marks, in a form that a screen can walk. */
export const readCandidate = (stored: Record<string, unknown>): CandidatoRuta =>
  stored._routeSource === 'legacy' ? readDayRoute(stored) : readPlannedRoute(stored);

const sourceOf = (route: CandidatoRuta): RouteSource =>
  route._routeSource === 'legacy' ? 'legacy' : 'optimized';

/** The two collections may use the same id. */
export const candidateKey = (route: CandidatoRuta): string => `${sourceOf(route)}:${route.id}`;

const isActive = (route: CandidatoRuta) =>
  route.activa === true || foldText(route.estado) === 'activa';

const changedAt = (route: CandidatoRuta) =>
  readTimestampMillis(
    route.updatedAt || route.ultima_modificacion || route.createdAt || route.fecha_creacion,
  );

/** For sorting, best first: planned before older, active before inactive, newest change first. */
export function compareSellerRouteCandidates(a: CandidatoRuta, b: CandidatoRuta): number {
  return (
    Number(sourceOf(a) === 'legacy') - Number(sourceOf(b) === 'legacy') ||
    Number(isActive(b)) - Number(isActive(a)) ||
    changedAt(b) - changedAt(a)
  );
}

/** One candidate for each route, in order of first appearance; of a route met twice the later fields win. */
export function poolCandidates(candidates: readonly CandidatoRuta[]): CandidatoRuta[] {
  const pool = new Map<string, CandidatoRuta>();
  for (const route of candidates) {
    const key = candidateKey(route);
    const earlier = pool.get(key);
    const _matchedByVendorId = !!(earlier?._matchedByVendorId || route._matchedByVendorId);
    pool.set(key, earlier ? Object.assign({}, earlier, route, { _matchedByVendorId }) : route);
  }
  return [...pool.values()];
}

/** `date` is `YYYY-MM-DD`. A closed route still counts when it carries the seller's id; a name is too weak for that. */
export function pickTodayRoute(
  candidates: readonly CandidatoRuta[],
  date: string,
): CandidatoRuta | null {
  const isOfDay = (day: unknown) => toTrimmedText(day).slice(0, 10) === date;
  const [best] = candidates
    .filter((route) => isOfDay(route.fecha_vigencia) || isOfDay(route.fecha))
    .filter((route) => route._matchedByVendorId || !CLOSED_STATE.test(foldText(route.estado)))
    .sort(compareSellerRouteCandidates);
  return best ?? null;
}

/** One reference for each source and id. */
export const toKnownRoutes = (routes: readonly CandidatoRuta[]): KnownRouteRef[] =>
  poolCandidates(routes.filter(({ id }) => id)).map((route) => ({
    id: route.id,
    source: sourceOf(route),
  }));
