import { useEffect, useEffectEvent, useState } from 'react';
import { getErrorText } from '@/core/messages/errorText';
import type { RutaOptimizada } from '@/routes/services/routeRecords';
import {
  isRouteSummariesCacheFresh,
  readRouteSummariesCache,
  readRouteSummariesFromCache,
  refreshRouteSummaries,
  routeSummariesUpdatedEvent,
  writeRouteSummariesCache,
} from '@/routes/services/routeSummaries';
import { type RouteSummaryEntry, toRouteSummaryEntry } from '@/routes/services/routeSummaryEntries';

export interface RouteList {
  /** Newest first. */
  routes: readonly RouteSummaryEntry[];
  /** Nothing to show yet. */
  isLoading: boolean;
  updateRouteInList(route: RutaOptimizada): void;
  removeRouteFromList(id: string): void;
}

/** The summaries cache lives as long as the page, so it is also the screen's memory. */
const knownRoutes = () => readRouteSummariesCache()?.routes ?? [];

/** A change of this device never makes the cache count as complete or fresh. */
function keepKnownRoutes(routes: readonly RouteSummaryEntry[]): void {
  const cache = readRouteSummariesCache();
  writeRouteSummariesCache(routes, cache?.serverFetchedAt ?? 0, cache?.complete ?? false);
}

async function loadRouteList(show: (routes: readonly RouteSummaryEntry[]) => void): Promise<void> {
  const cache = readRouteSummariesCache();
  // The offline copy may hold only what the live query saw: it never replaces a complete list.
  if (!cache?.complete) {
    const onDevice = await readRouteSummariesFromCache().catch(() => []);
    if (onDevice.length && !readRouteSummariesCache()?.complete) {
      keepKnownRoutes(onDevice);
      show(onDevice);
    }
  }
  if (!isRouteSummariesCacheFresh(cache, Date.now())) show(await refreshRouteSummaries());
}

function failureText(error: unknown): string {
  const beginning = knownRoutes().length
    ? 'No se pudo actualizar las rutas. Se muestra la última versión guardada. '
    : 'Error al cargar rutas: ';
  return beginning + getErrorText(error);
}

/** All routes: at once what is known, then the server's, then every change that the dashboard's feed announces. */
export function useRouteList(onFailure: (text: string) => void): RouteList {
  const [routes, setRoutes] = useState<readonly RouteSummaryEntry[]>(knownRoutes);
  const [isSettled, setSettled] = useState(false);
  const tellFailure = useEffectEvent((error: unknown) => onFailure(failureText(error)));

  useEffect(() => {
    const follow = ({ detail }: CustomEvent<RouteSummaryEntry[]>) => {
      if (Array.isArray(detail)) setRoutes(detail);
    };
    window.addEventListener(routeSummariesUpdatedEvent, follow);
    loadRouteList(setRoutes)
      .catch((error) => tellFailure(error))
      .then(() => setSettled(true));
    return () => window.removeEventListener(routeSummariesUpdatedEvent, follow);
  }, []);

  const replace = (changed: readonly RouteSummaryEntry[]) => {
    keepKnownRoutes(changed);
    setRoutes(changed);
  };
  return {
    routes,
    isLoading: !isSettled && routes.length === 0,
    updateRouteInList: (route) =>
      replace(
        knownRoutes().map((entry) =>
          entry.id === route.id ? toRouteSummaryEntry(route.id, route) : entry,
        ),
      ),
    removeRouteFromList: (id) => replace(knownRoutes().filter((entry) => entry.id !== id)),
  };
}
