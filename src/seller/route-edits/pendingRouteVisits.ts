import { collection, getDocs, orderBy, query, where } from 'firebase/firestore';
import { toISODateString } from '@/core/calendar/calendarDates';
import { db } from '@/core/cloud/cloudClient';
import { listOf, recordOf } from '@/core/documents/fieldKinds';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { LEGACY_ROUTES_COLLECTION, type RutaEntrada } from '@/routes/services/legacyRouteRecords';

/** A client on one of the past week's day routes who was never visited. */
export interface PendingRouteVisit extends RutaEntrada {
  originalRouteId: string;
  /** Day of that route, `YYYY-MM-DD` or ''. */
  originalDate: string;
  cliente_id: string;
  /** The entry exactly as stored, and the list that holds it: the move removes it from there. */
  storedEntry: RutaEntrada;
  storedField: 'clientes' | 'items';
}

const DAYS_BACK = 7;

const readEntries = listOf(recordOf<RutaEntrada>({}));

const isPending = ({ estado, visitado }: RutaEntrada) =>
  estado ? estado === 'PENDIENTE' : !visitado;

/** Of the days before `date` (`YYYY-MM-DD`), latest day first. Rejects when the read fails. */
export async function loadPendingRouteVisits(
  sellerId: string,
  date: string,
): Promise<PendingRouteVisit[]> {
  const firstDay = new Date();
  firstDay.setDate(firstDay.getDate() - DAYS_BACK);
  const routes = await getDocs(
    query(
      collection(db, LEGACY_ROUTES_COLLECTION),
      where('vendedor_id', '==', sellerId),
      where('fecha', '<', date),
      where('fecha', '>=', toISODateString(firstDay)),
      orderBy('fecha', 'desc'),
    ),
  );
  return routes.docs.flatMap((route) => {
    const stored = route.data();
    const storedField = stored.clientes ? 'clientes' : 'items';
    return readEntries(stored[storedField])
      .filter(isPending)
      .map(
        (entry): PendingRouteVisit => ({
          ...entry,
          originalRouteId: route.id,
          originalDate: toTrimmedText(stored.fecha),
          cliente_id: firstFilledText(entry.cliente_id, entry.id, entry.codigo),
          storedEntry: entry,
          storedField,
        }),
      );
  });
}
