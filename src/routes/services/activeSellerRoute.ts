import { collection, getDocs, limit, type QueryConstraint, query, where } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { OPTIMIZED_ROUTES_COLLECTION } from '@/core/documents/collections';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import { type RutaOptimizada, readRoute } from '@/routes/services/routeRecords';

async function readSellerRoutes(sellerId: string, ...constraints: QueryConstraint[]) {
  const routes = collection(db, OPTIMIZED_ROUTES_COLLECTION);
  const found = await getDocs(query(routes, where('vendedor_id', '==', sellerId), ...constraints));
  return found.docs.map((route) => readRoute(route.id, route.data()));
}

/** Older routes have no `activa`. */
const isActive = ({ activa, estado }: RutaOptimizada) =>
  activa === true || ['activa', 'activo', ''].includes(toTrimmedText(estado).toLowerCase());

const isOfDay = ({ fecha_vigencia, fecha }: RutaOptimizada, day: string) =>
  [fecha_vigencia, fecha].some((date) => date?.slice(0, 10) === day);

/** The seller's active route of `day` (`YYYY-MM-DD`). Never rejects: a failure gives null. */
export async function getActiveRouteForSeller(
  sellerId: string,
  day: string,
): Promise<RutaOptimizada | null> {
  try {
    const [published] = await readSellerRoutes(
      sellerId,
      where('fecha_vigencia', '==', day),
      where('activa', '==', true),
      limit(1),
    );
    if (published) return published;
    const all = await readSellerRoutes(sellerId);
    const [changedLast] = sortNewestFirst(
      all.filter((route) => isActive(route) && isOfDay(route, day)),
      (route) => readTimestampMillis(route.updatedAt || route.createdAt),
    );
    return changedLast ?? null;
  } catch {
    // The seller's day has other sources for its route.
    return null;
  }
}
