import { useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useSlicedResult } from '@/controls/useSlicedResult';
import { OPTIMIZED_ROUTES_COLLECTION } from '@/core/documents/collections';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { readZone } from '@/core/records/zoneRecords';
import { readSalesList, readSalesListName } from '@/core/storage/rotationSalesList';
import { keysOnOpenRoute } from '@/routes/creator/data/assignedClients';
import {
  buildClientOrderFigures,
  type OrderSums,
  sumOrdersByClient,
} from '@/routes/creator/data/clientOrderFigures';
import { isPayee, segmentOf } from '@/routes/creator/data/creatorRecords';
import { matchSalesListClients } from '@/routes/creator/data/salesListClients';

const NO_ORDERS: OrderSums = new Map();

/** What the creator plans with. Nothing here is worked out again for a filter or a tick. */
export function useCreatorSources(clientes: readonly Cliente[], pedidos: readonly Pedido[]) {
  const { data: zones, loading: awaitsZones } = useCollectionListener(
    'zonas_distribucion',
    (zone) => readZone(zone.id, zone),
    { failureLabel: 'Error obteniendo zonas en tiempo real: ' },
  );
  const { data: routes } = useCollectionListener(OPTIMIZED_ROUTES_COLLECTION, keysOnOpenRoute, {
    failureLabel: '[OrganizadorRutas] No se pudo cargar asignaciones activas de rutas:',
  });
  const awaitsOrders = useIsAwaited('orders');
  const sums = useSlicedResult(async (signal) =>
    awaitsOrders ? null : sumOrdersByClient(pedidos, signal),
  );
  const [salesEntries] = useState(readSalesList);
  const [salesListName] = useState(readSalesListName);

  const pool = clientes.filter((client) => !isPayee(client));
  return {
    /** All clients but suppliers and beneficiaries. */
    pool,
    /** By client key. */
    figures: buildClientOrderFigures(sums ?? NO_ORDERS, pool),
    /** The orders aren't counted yet: every client would pass for an inactive one. */
    awaitsFigures: sums === null,
    segments: [...new Set(pool.map(segmentOf))].sort(),
    salesListKeys: matchSalesListClients(salesEntries, pool),
    salesListName,
    salesListCount: new Set(salesEntries.map(({ clientId }) => clientId)).size,
    zones,
    awaitsZones,
    /** Match keys of the clients on open routes. */
    assigned: new Set(routes.flat()),
  };
}
