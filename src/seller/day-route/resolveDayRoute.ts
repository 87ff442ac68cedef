import { keepTrying } from '@/core/live/reachability';
import {
  type CandidatoRuta,
  candidateKey,
  pickTodayRoute,
  poolCandidates,
} from '@/seller/day-route/sellerRouteCandidates';
import {
  type LiveRoutes,
  lookUpDayRoutes,
  type RouteLookup,
  type RouteSeller,
  watchPlannedRoutes,
} from '@/seller/day-route/sellerRouteQueries';

/** What is known so far about a seller's day. */
export interface RouteFindings {
  /** Every route found. */
  pool: CandidatoRuta[];
  route: CandidatoRuta | null;
  /** The live query has answered or failed. */
  hasAnswered: boolean;
  /** The server has been asked in every way: without a route now, there is none. */
  isComplete: boolean;
}

export interface RouteResolution {
  /** Tells of a route that was changed on this device. */
  noteLocalChange(route: CandidatoRuta): void;
  stop(): void;
}

/**
 * Finds the route of the day by two ways at once: a quick lookup, which also knows aliases, names and older day routes,
 * and a live query of the planned routes.
 */
export function resolveDayRoute(
  seller: RouteSeller,
  date: string,
  onFindings: (findings: RouteFindings) => void,
): RouteResolution {
  let lookup: RouteLookup | null = null;
  let live: LiveRoutes | null = null;
  let isStopped = false;

  /** The office has deleted the route or given it away since it was looked up. */
  const isWithdrawn = (route: CandidatoRuta) =>
    route._routeSource !== 'legacy' &&
    route.vendedor_id === seller.userId &&
    !!live?.isFromServer &&
    !live.routes.some(({ id }) => id === route.id);

  function report(): void {
    if (lookup) lookup.routes = lookup.routes.filter((route) => !isWithdrawn(route));
    const pool = poolCandidates([...(lookup?.routes ?? []), ...(live?.routes ?? [])]);
    onFindings({
      pool,
      route: pickTodayRoute(pool, date),
      hasAnswered: live !== null,
      isComplete: live !== null && !!lookup?.reachedServer,
    });
  }

  function lookUp(): void {
    const wasOnline = live?.isFromServer;
    lookUpDayRoutes(seller, date).then(
      (found) => {
        if (isStopped) return;
        lookup = found;
        // The signal came back between two of its questions.
        if (!found.reachedServer && !wasOnline && live?.isFromServer) lookUp();
        if (live || found.routes.length) report();
      },
      (error) => console.warn('No se pudo resolver rapidamente la ruta del vendedor:', error),
    );
  }

  const stopTrying = keepTrying((onFailed) => {
    lookUp();
    return watchPlannedRoutes(
      seller.userId,
      (delivered) => {
        const isBackOnline = delivered.isFromServer && !live?.isFromServer;
        live = delivered;
        if (isBackOnline && lookup && !lookup.reachedServer) lookUp();
        report();
      },
      (error) => {
        console.error('Error cargando rutas del vendedor (optimized-vendor-id):', error);
        live = { routes: [], isFromServer: false };
        report();
        onFailed();
      },
    );
  });

  return {
    // The lookup isn't repeated, so its copy would undo the change at the next delivery of the live query.
    noteLocalChange(changed) {
      if (!lookup) return;
      const key = candidateKey(changed);
      lookup.routes = lookup.routes.map((route) => (candidateKey(route) === key ? changed : route));
    },
    stop() {
      isStopped = true;
      stopTrying();
    },
  };
}
