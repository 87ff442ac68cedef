import { doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { firstFilledText } from '@/core/text/trimmedText';
import type { SendWrites } from '@/routes/services/clientWrites';
import { routeListOf } from '@/routes/services/legacyRouteRecords';
import { countChannels, type DatedRoute, routeDay } from '@/routes/services/routeProjection';
import {
  type KpiRutaDiaria,
  namesSeller,
  type RutaOptimizada,
} from '@/routes/services/routeRecords';
import { sendOrKeepWaiting } from '@/routes/services/routeWrites';

export const DAILY_ROUTE_KPI_COLLECTION = 'kpi_ruta_diaria';

/** With the names that older routes use. */
type AnyRoute = Partial<RutaOptimizada> & DatedRoute & { vendedorId?: string; nombre?: string };

function routeComposition(route: AnyRoute): KpiRutaDiaria | null {
  const uid = firstFilledText(route.vendedor_id, route.vendedorId, route.vendedor_asignado);
  const fecha = routeDay(route);
  const { entries } = routeListOf(route);
  if (!namesSeller(uid) || uid.includes('/') || !fecha || entries.length === 0) return null;
  return {
    uid,
    fecha,
    totalVisitas: entries.length,
    routeName: route.nombre_ruta || route.nombre || 'Ruta del Día',
    ...countChannels(entries),
    routeSnapshotUpdatedAt: new Date().toISOString(),
  };
}

/**
 * Writes the route's part of the seller's day record, which outlives the route. Never rejects; does nothing for a
 * route without a seller, a day or clients.
 */
export async function saveRouteDailyKpiSnapshot(
  route: AnyRoute,
  send: SendWrites = sendOrKeepWaiting,
): Promise<void> {
  try {
    const fields = routeComposition(route);
    if (!fields) return;
    const document = doc(db, DAILY_ROUTE_KPI_COLLECTION, `${fields.uid}_${fields.fecha}`);
    await send([{ action: 'merge', document, fields }]);
  } catch (error) {
    console.warn('[kpi_ruta_diaria] No se pudo conservar el resumen de la ruta:', error);
  }
}
