import { routeDay } from '@/routes/services/routeProjection';
import type { RutaOptimizada } from '@/routes/services/routeRecords';

// Which of several routes with one name speaks for the clients that stand on them.

/** Whether clients leave the route, alone or with its deletion, or stay on it with other data. */
export type RouteChangeKind = 'edited' | 'left';

type Route = Pick<RutaOptimizada, 'estado' | 'activa' | 'fecha_vigencia' | 'fecha'>;

/** An open route says more of its clients than a finished one; a draft has given them nothing. */
export function standingOf({ estado, activa }: Route): number {
  if (estado === 'borrador') return 0;
  return activa ? 2 : 1;
}

/** Whether the clients that both hold belong to the other one. */
export function outranks(
  other: Route,
  route: Route,
  kind: RouteChangeKind,
  today: string,
): boolean {
  const standing = standingOf(other);
  if (standing === 0 || standing !== standingOf(route)) return standing > standingOf(route);
  const day = routeDay(route);
  if (kind === 'edited') return routeDay(other) > day;
  // Whoever leaves next week's route is still on this week's.
  return routeDay(other) >= (day < today ? day : today);
}
