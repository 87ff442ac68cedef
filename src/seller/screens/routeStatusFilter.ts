import type { RouteRowWithStatus } from '@/seller/indicators/routeRows';
import type { RouteVisitStatus } from '@/seller/route-panels/routeVisitStatus';

export type RouteStatusFilter = 'ALL' | 'PENDING' | 'BOUGHT' | 'COMPLETED';

export interface StatusFilterProps {
  statusFilter: RouteStatusFilter;
  /** Choosing the current filter again clears it. */
  onToggleStatusFilter(filter: RouteStatusFilter): void;
}

const KEPT_CLASSES: Record<Exclude<RouteStatusFilter, 'ALL'>, RouteVisitStatus['class'][]> = {
  PENDING: ['por-visitar-blue', 'unsent'],
  BOUGHT: ['ok'],
  COMPLETED: ['ok', 'no-venta', 'visited'],
};

export function filterByRouteStatus(
  rows: readonly RouteRowWithStatus[],
  filter: RouteStatusFilter,
): RouteRowWithStatus[] {
  return rows.filter(
    (row) => filter === 'ALL' || KEPT_CLASSES[filter].includes(row.visitStatus.class),
  );
}

/** The filter as the route's header takes it. */
export const statusFilterButtons = (
  filter: RouteStatusFilter,
  toggle?: (filter: RouteStatusFilter) => void,
) => ({
  pendingFilterActive: filter === 'PENDING',
  completedFilterActive: filter === 'COMPLETED',
  buyingFilterActive: filter === 'BOUGHT',
  onShowPendingClients: toggle && (() => toggle('PENDING')),
  onShowCompletedClients: toggle && (() => toggle('COMPLETED')),
  onShowBuyingClients: toggle && (() => toggle('BOUGHT')),
});
