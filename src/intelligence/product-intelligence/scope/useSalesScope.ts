import { useState } from 'react';
import { OPTIMIZED_ROUTES_COLLECTION } from '@/core/documents/collections';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { readZone, type ZonaDistribucion } from '@/core/records/zoneRecords';
import { type RutaOptimizada, readRoute } from '@/routes/services/routeRecords';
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
  route: RutaOptimizada | undefined;
  zone: ZonaDistribucion | undefined;
}

/** The choice among the live routes and zones. */
export function useScopeChoice(): ScopeChoice {
  const { data: routes } = useCollectionListener(OPTIMIZED_ROUTES_COLLECTION, (stored) =>
    readRoute(stored.id, stored),
  );
  const { data: zones } = useCollectionListener(ZONES_COLLECTION, (stored) =>
    readZone(stored.id, stored),
  );
  const [mode, setMode] = useState<SalesScopeMode>('ROUTES_CLOSED');
  const [selectionId, select] = useState('');

  const byRoutes = mode === 'ROUTES_CLOSED';
  const options = byRoutes
    ? routeChoicesOf(routes).map(({ id, nombre_ruta }) => ({ id, name: nombre_ruta }))
    : zoneChoicesOf(zones).map(({ id, nombre }) => ({ id, name: nombre }));
  const isSelected = ({ id }: { id: string }) => id === selectionId;
  if (selectionId && !options.some(isSelected)) select('');

  return {
    mode,
    setMode(next) {
      if (next !== mode) select('');
      setMode(next);
    },
    selectionId,
    select,
    options,
    route: byRoutes ? routes.find(isSelected) : undefined,
    zone: byRoutes ? undefined : zones.find(isSelected),
  };
}

/** Worked out again only when the chosen route or zone itself changes, not for any other. */
export function useSalesScope(
  { route, zone }: ScopeChoice,
  clientes: readonly Cliente[],
  orders: readonly Pedido[],
): SalesScope {
  'use memo';
  if (route) return routeScope(route, clientes, orders);
  return zone ? zoneScope(zone, clientes, orders) : wholeScope(orders);
}
