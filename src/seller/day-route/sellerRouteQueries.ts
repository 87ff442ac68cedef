import {
  collection,
  getDocsFromServer,
  limit,
  onSnapshot,
  type QueryDocumentSnapshot,
  type QuerySnapshot,
  query,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { OPTIMIZED_ROUTES_COLLECTION } from '@/core/documents/collections';
import { mapWithYields } from '@/core/lists/slicedWork';
import { foldText } from '@/core/text/foldText';
import { distinctTexts } from '@/core/text/trimmedText';
import {
  findUserByIdentifier,
  getUserDisplayName,
  type UserIdentity,
} from '@/core/users/userNames';
import { LEGACY_ROUTES_COLLECTION, type RouteSource } from '@/routes/services/legacyRouteRecords';
import {
  type CandidatoRuta,
  compareSellerRouteCandidates,
  poolCandidates,
  readCandidate,
} from '@/seller/day-route/sellerRouteCandidates';

/** The ways in which a route may name its seller; all are matched exactly. */
export interface RouteSeller {
  userId: string;
  /** Other values of `vendedor_id`. */
  aliases: string[];
  /** Values of `vendedor_asignado`. */
  names: string[];
}

export function identifyRouteSeller(
  userId: string,
  sessionName: string,
  users: readonly UserIdentity[],
): RouteSeller {
  const user = findUserByIdentifier(users, userId);
  const ids = distinctTexts([user?.id, user?.authUid, user?.authEmail, user?.email]);
  const shownName = getUserDisplayName(user, sessionName || userId);
  const ownNames = [user?.displayName, user?.username, user?.name, user?.nombre];
  return {
    userId,
    aliases: ids.filter((id) => id !== userId),
    names: distinctTexts([userId, sessionName, user && shownName, ...ownNames]),
  };
}

const COLLECTIONS: Record<RouteSource, string> = {
  optimized: OPTIMIZED_ROUTES_COLLECTION,
  legacy: LEGACY_ROUTES_COLLECTION,
};

const toCandidate = (document: QueryDocumentSnapshot, source: RouteSource, isById: boolean) =>
  readCandidate({
    // A change that still waits on this device must not look older than every other route.
    ...document.data({ serverTimestamps: 'estimate' }),
    id: document.id,
    _routeSource: source,
    _matchedByVendorId: isById,
  });

const isOpen = ({ activa, estado }: CandidatoRuta) =>
  activa === true || ['activa', 'activo', ''].includes(foldText(estado));

export interface RouteLookup {
  /** Best first. */
  routes: CandidatoRuta[];
  /** False when a question didn't get through, so that finding nothing proves nothing. */
  reachedServer: boolean;
}

/** Asks the server for the seller's open routes of one day, the narrowest question first, until one has an answer. */
export async function lookUpDayRoutes(
  { userId, aliases, names }: RouteSeller,
  date: string,
): Promise<RouteLookup> {
  const questions: [RouteSource, 'vendedor_id' | 'vendedor_asignado', string | string[]][] = [
    ['optimized', 'vendedor_id', userId],
    ['optimized', 'vendedor_id', aliases],
    ['legacy', 'vendedor_id', userId],
    ['legacy', 'vendedor_id', aliases],
    ['optimized', 'vendedor_asignado', names],
    ['legacy', 'vendedor_asignado', names],
  ];
  let reachedServer = true;
  for (const [source, field, wanted] of questions) {
    if (wanted.length === 0) continue;
    const ofSeller = where(field, Array.isArray(wanted) ? 'in' : '==', wanted);
    const routes = collection(db, COLLECTIONS[source]);
    const answers = await Promise.allSettled(
      ['fecha_vigencia', 'fecha'].map((dayField) =>
        getDocsFromServer(query(routes, ofSeller, where(dayField, '==', date), limit(5))),
      ),
    );
    const found: CandidatoRuta[] = [];
    for (const answer of answers) {
      if (answer.status === 'fulfilled') {
        found.push(
          ...answer.value.docs.map((d) => toCandidate(d, source, field === 'vendedor_id')),
        );
      } else if (answer.reason?.code === 'unavailable') {
        reachedServer = false;
      }
    }
    const open = poolCandidates(found).filter(isOpen).sort(compareSellerRouteCandidates);
    if (open.length) return { routes: open, reachedServer };
  }
  return { routes: [], reachedServer };
}

export interface LiveRoutes {
  routes: CandidatoRuta[];
  /** False while the device answers from what it remembers. */
  isFromServer: boolean;
}

/** Routes read between two pauses; each brings some fifty clients. */
const ROUTES_A_TURN = 20;

/** The planned routes of all days that carry the seller's id. An unchanged route keeps its object. */
export function watchPlannedRoutes(
  userId: string,
  onRoutes: (live: LiveRoutes) => void,
  onError: (error: unknown) => void,
): () => void {
  const known = new Map<string, CandidatoRuta>();
  let wasFromServer: boolean | undefined;
  let isStopped = false;
  let handled = Promise.resolve();

  const take = async (snapshot: QuerySnapshot) => {
    const changes = snapshot.docChanges();
    const isFromServer = !snapshot.metadata.fromCache;
    if (changes.length === 0 && isFromServer === wasFromServer) return;
    wasFromServer = isFromServer;
    await mapWithYields(
      changes,
      ({ type, doc }) =>
        type === 'removed'
          ? known.delete(doc.id)
          : known.set(doc.id, toCandidate(doc, 'optimized', true)),
      ROUTES_A_TURN,
    );
    const routes = snapshot.docs.flatMap(({ id }) => known.get(id) ?? []);
    if (!isStopped) onRoutes({ routes, isFromServer });
  };
  const stop = onSnapshot(
    query(collection(db, COLLECTIONS.optimized), where('vendedor_id', '==', userId)),
    { includeMetadataChanges: true },
    (snapshot) => {
      handled = handled.then(() => take(snapshot));
    },
    onError,
  );
  return () => {
    isStopped = true;
    stop();
  };
}
