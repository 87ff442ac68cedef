import {
  collection,
  getDocsFromCache,
  getDocsFromServer,
  type QuerySnapshot,
} from 'firebase/firestore';
import { useEffect, useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useSlicedResult } from '@/controls/useSlicedResult';
import { db } from '@/core/cloud/cloudClient';
import type { GestorRutasProps } from '@/routes/manager/routeManagerRecords';
import { DAILY_ROUTE_KPI_COLLECTION } from '@/routes/services/routeDailySnapshot';
import {
  computeRouteEffectiveness,
  type DailyRouteKpiRow,
  type RouteEffectiveness,
} from '@/routes/services/routeEffectiveness';
import type { RouteSummaryEntry } from '@/routes/services/routeSummaryEntries';

const FRESH_FOR = 300_000;

/** The sellers' day records, for the life of the page. */
let dailyRouteKpiRows: readonly DailyRouteKpiRow[] = [];
let fetchedAt = 0;
let runningRead: Promise<void> | undefined;

const rowsOf = ({ docs }: QuerySnapshot): DailyRouteKpiRow[] =>
  docs.map((stored) => {
    const { uid, fecha, routeName, visitasRealizadas, clientesCompraron } = stored.data();
    return { id: stored.id, uid, fecha, routeName, visitasRealizadas, clientesCompraron };
  });

/** A failed read leaves the rows in hand: the figures are then rebuilt from orders and visits. */
async function loadDailyRows(show: (rows: readonly DailyRouteKpiRow[]) => void): Promise<void> {
  const records = collection(db, DAILY_ROUTE_KPI_COLLECTION);
  if (!dailyRouteKpiRows.length) {
    const onDevice = await getDocsFromCache(records).then(rowsOf, () => []);
    if (!dailyRouteKpiRows.length) dailyRouteKpiRows = onDevice;
    if (dailyRouteKpiRows.length) show(dailyRouteKpiRows);
  }
  if (Date.now() - fetchedAt < FRESH_FOR) return;
  runningRead ??= getDocsFromServer(records)
    .then((snapshot) => {
      dailyRouteKpiRows = rowsOf(snapshot);
      fetchedAt = Date.now();
    })
    .catch(() => {})
    .finally(() => {
      runningRead = undefined;
    });
  await runningRead;
  show(dailyRouteKpiRows);
}

/** By route id; null until orders and visits have come and been counted. */
export function useRouteEffectiveness(
  routes: readonly RouteSummaryEntry[],
  { pedidos, allVisitas, clientes }: GestorRutasProps,
): ReadonlyMap<string, RouteEffectiveness> | null {
  const [rows, setRows] = useState(() => dailyRouteKpiRows);
  useEffect(() => void loadDailyRows(setRows), []);
  const isAwaited = useIsAwaited('orders', 'visits');
  return useSlicedResult(async (signal) =>
    isAwaited
      ? null
      : computeRouteEffectiveness(routes, pedidos, allVisitas, rows, clientes, signal),
  );
}
