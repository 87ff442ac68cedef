/*
 * Listens to two collections and turns them into maps keyed by person and day, in the form that
 * the report cards look up.
 */
import { OPTIMIZED_ROUTE_SUMMARIES_COLLECTION } from '@/core/documents/collections';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import { readRoute } from '@/routes/services/routeRecords';
import { readDayFigures, routeNameEntries } from './dayCards';

/** Figures and route names of everybody's days, live. */
export function useRouteDays() {
  const days = useCollectionListener('kpi_ruta_diaria', readDayFigures);
  const routes = useCollectionListener(OPTIMIZED_ROUTE_SUMMARIES_COLLECTION, (stored) =>
    routeNameEntries(readRoute(stored.id, stored)),
  );
  // Each route gives a list of up to two entries, hence flat. Where a key repeats, the later entry
  // wins.
  return {
    figures: new Map(days.data.map((day) => [day.key, day])),
    hasFigures: !days.loading,
    routeNames: new Map(routes.data.flat()),
    hasRouteNames: !routes.loading,
  };
}
