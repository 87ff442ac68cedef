import { getDoc } from 'firebase/firestore';
import { useState } from 'react';
import { type Read, useRead } from '@/controls/useRead';
import { OPTIMIZED_ROUTE_SUMMARIES_COLLECTION } from '@/core/documents/collections';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { readZone, type ZonaDistribucion } from '@/core/records/zoneRecords';
import { type RutaOptimizada, readRoute } from '@/routes/services/routeRecords';
import { routeDocument } from '@/routes/services/routeWrites';
import { ZONES_COLLECTION } from '@/routes/zones/zoneStore';
import {
  routeChoicesOf,
  routeScope,
  type SalesScope,
  type SalesScopeMode,
  wholeScope,
  zoneChoicesOf,
  zoneScope,
} from './salesScope';

export interface ScopeChoice {
  mode: SalesScopeMode;
  /** Also clears the selection. */
  setMode(mode: SalesScopeMode): void;
  /** Id of the route or zone; "" for all orders. */
  selectionId: string;
  select(id: string): void;
  /** What can be chosen in the mode. */
  options: readonly { id: string; name: string }[];
  /** The chosen route with its clients; until it is there, what is worked out is the whole company's. */
  route: Read<RutaOptimizada>;
  zone: ZonaDistribucion | undefined;
}

/** The choice among the live routes and zones. All routes with their clients would take a phone seconds. */
export function useScopeChoice(): ScopeChoice {
  const { data: summaries } = useCollectionListener(
    OPTIMIZED_ROUTE_SUMMARIES_COLLECTION,
    (stored) => readRoute(stored.id, stored),
  );
  const { data: zones } = useCollectionListener(ZONES_COLLECTION, (stored) =>
    readZone(stored.id, stored),
  );
  const [mode, setMode] = useState<SalesScopeMode>('ROUTES_CLOSED');
  const [selectionId, select] = useState('');

  const byRoutes = mode === 'ROUTES_CLOSED';
  const options = byRoutes
    ? routeChoicesOf(summaries).map(({ id, nombre_ruta }) => ({ id, name: nombre_ruta }))
    : zoneChoicesOf(zones).map(({ id, nombre }) => ({ id, name: nombre }));
  const isSelected = ({ id }: { id: string }) => id === selectionId;
  if (selectionId && !options.some(isSelected)) select('');

  const summary = byRoutes ? summaries.find(isSelected) : undefined;
  // The summary changes with its route.
  const route = useRead(
    summary?.id ?? null,
    async () => readRoute(selectionId, (await getDoc(routeDocument(selectionId))).data()),
    { refreshOn: [summary] },
  );

  return {
    mode,
    setMode(next) {
      if (next !== mode) select('');
      setMode(next);
    },
    selectionId,
    select,
    options,
    route,
    zone: byRoutes ? undefined : zones.find(isSelected),
  };
}

/** Worked out again only when the chosen route or zone itself changes, not for any other. */
export function useSalesScope(
  { route: { data: route }, zone }: ScopeChoice,
  clientes: readonly Cliente[],
  orders: readonly Pedido[],
): SalesScope {
  'use memo';
  if (route) return routeScope(route, clientes, orders);
  return zone ? zoneScope(zone, clientes, orders) : wholeScope(orders);
}
