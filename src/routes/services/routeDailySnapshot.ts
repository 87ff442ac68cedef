/*
 * Condenses a route into the day record of its seller and queues it for writing. A route that
 * lacks what the record needs is dropped without an error, and a failed write only reaches the
 * console, so callers neither wait for the result nor handle it.
 */
import { doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { writeForLater } from '@/core/documents/writeForLater';
import { firstFilledText } from '@/core/text/trimmedText';
import { routeListOf } from '@/routes/services/legacyRouteRecords';
import { countChannels, type DatedRoute, routeDay } from '@/routes/services/routeProjection';
import {
  type KpiRutaDiaria,
  namesSeller,
  type RutaOptimizada,
} from '@/routes/services/routeRecords';

export const DAILY_ROUTE_KPI_COLLECTION = 'kpi_ruta_diaria';

/** With the names that older routes use. */
type AnyRoute = Partial<RutaOptimizada> & DatedRoute & { vendedorId?: string; nombre?: string };

function routeComposition(route: AnyRoute): KpiRutaDiaria | null {
  // The older field names stand in when the current ones are blank.
  const uid = firstFilledText(route.vendedor_id, route.vendedorId, route.vendedor_asignado);
  const fecha = routeDay(route);
  const { entries } = routeListOf(route);
  // The uid becomes part of a document id, where a slash would split the path.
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
 * Writes the route's part of the seller's day record, which outlives the route; nothing for a route without a seller, a
 * day or clients.
 */
export function saveRouteDailyKpiSnapshot(route: AnyRoute): void {
  const fields = routeComposition(route);
  if (!fields) return;
  // Seller and day form the id, as in u-7_2026-03-10, so saving a route again reaches the same
  // document. It is merged because the record also has counters, such as visitasRealizadas, that
  // aren't composed here.
  const document = doc(db, DAILY_ROUTE_KPI_COLLECTION, `${fields.uid}_${fields.fecha}`);
  writeForLater([{ action: 'merge', document, fields }], (error) =>
    console.warn('[kpi_ruta_diaria] No se pudo conservar el resumen de la ruta:', error),
  );
}
