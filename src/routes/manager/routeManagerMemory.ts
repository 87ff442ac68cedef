import { getDocFromCache, getDocFromServer } from 'firebase/firestore';
import { type RutaOptimizada, readRoute } from '@/routes/services/routeRecords';
import { routeDocument } from '@/routes/services/routeWrites';

// The routes opened last, for the life of the page.

const KEPT_ROUTES = 8;
const FRESH_FOR = 120_000;

/** `fetchedAt` is 0 for a copy from the device's offline database. */
const openedRouteCache = new Map<string, { route: RutaOptimizada; fetchedAt: number }>();

export function keepRoute(route: RutaOptimizada, fetchedAt: number): void {
  openedRouteCache.delete(route.id);
  openedRouteCache.set(route.id, { route, fetchedAt });
  for (const id of [...openedRouteCache.keys()].slice(0, -KEPT_ROUTES)) openedRouteCache.delete(id);
}

export const keptRoute = (id: string): RutaOptimizada | undefined =>
  openedRouteCache.get(id)?.route;

export const isRouteFresh = (id: string): boolean =>
  Date.now() - (openedRouteCache.get(id)?.fetchedAt ?? 0) < FRESH_FOR;

export function forgetRoute(id: string): void {
  openedRouteCache.delete(id);
}

/** Undefined when the route is gone. */
export async function fetchRoute(id: string): Promise<RutaOptimizada | undefined> {
  const stored = await getDocFromServer(routeDocument(id));
  if (!stored.exists()) return undefined;
  const route = readRoute(id, stored.data());
  keepRoute(route, Date.now());
  return route;
}

/** From the nearest place that has it: the page, the device, the server. */
export async function findRoute(id: string): Promise<RutaOptimizada | undefined> {
  const kept = openedRouteCache.get(id);
  if (kept) {
    keepRoute(kept.route, kept.fetchedAt);
    return kept.route;
  }
  const onDevice = await getDocFromCache(routeDocument(id)).catch(() => undefined);
  if (!onDevice?.exists()) return fetchRoute(id);
  const route = readRoute(id, onDevice.data());
  keepRoute(route, 0);
  return route;
}
