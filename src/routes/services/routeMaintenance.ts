import {
  type DocumentData,
  type DocumentReference,
  doc,
  getDoc,
  serverTimestamp,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { OPTIMIZED_ROUTES_COLLECTION } from '@/core/documents/collections';
import { requireDocumentId } from '@/core/documents/documentIds';
import { readWhereIn } from '@/core/documents/readWhereIn';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import type { Cliente } from '@/core/records/cliente';
import { distinctTexts, toTrimmedText } from '@/core/text/trimmedText';
import { type ClientUpdate, slicesOf, writeClientUpdates } from '@/routes/services/clientWrites';
import {
  isClosedRouteState,
  type KnownRouteRef,
  LEGACY_ROUTES_COLLECTION,
  type RouteSource,
  routeListOf,
} from '@/routes/services/legacyRouteRecords';
import { saveRouteDailyKpiSnapshot } from '@/routes/services/routeDailySnapshot';
import { routeDay, toClienteRuta } from '@/routes/services/routeProjection';
import {
  type ClienteRuta,
  FREED_CLIENT,
  type RutaOptimizada,
  readRoute,
  routeEntryId,
} from '@/routes/services/routeRecords';
import {
  type RouteChange,
  routeDocument,
  summaryDocument,
  summaryWrite,
  writeRouteChange,
  writeRouteChangeForLater,
} from '@/routes/services/routeWrites';

type RouteClient = Partial<ClienteRuta> | Cliente;

function requireRouteId(routeId: string): void {
  if (!toTrimmedText(routeId)) throw new Error('ID de ruta requerido');
}

const clientIdsOf = (clients: readonly RouteClient[] = []) =>
  distinctTexts(clients.map(routeEntryId));

/** The same change for each of the clients but the excepted ones. */
function updatesFor(
  ids: readonly string[],
  except: readonly string[],
  data: Partial<Cliente>,
): ClientUpdate[] {
  const excepted = new Set(distinctTexts(except));
  return ids.filter((id) => !excepted.has(id)).map((id) => ({ id, data }));
}

async function loadRoute(routeId: string): Promise<RutaOptimizada | undefined> {
  const stored = await getDoc(routeDocument(routeId));
  return stored.exists() ? readRoute(stored.id, stored.data()) : undefined;
}

/**
 * Deletes the route with its summary and frees its clients, except the untouched ones, who stand on another route, and
 * writes on these what that one gives them. What isn't given is read. Rejects with 'ID de ruta requerido' or the
 * database's own error.
 */
export async function deleteOptimizedRoute(
  routeId: string,
  clients: readonly Partial<ClienteRuta>[] = [],
  route?: RutaOptimizada,
  untouchedClientIds: readonly string[] = [],
  reassigned: readonly ClientUpdate[] = [],
): Promise<void> {
  requireRouteId(routeId);
  const record = route ?? (await loadRoute(routeId));
  const entries = clients.length > 0 ? clients : (record?.clientes_ordenados ?? []);
  if (record) {
    saveRouteDailyKpiSnapshot({ ...record, clientes_ordenados: entries.map(toClienteRuta) });
  }
  const freed = updatesFor(clientIdsOf(entries), untouchedClientIds, FREED_CLIENT);
  await writeClientUpdates([...freed, ...reassigned], {
    after: [
      { action: 'delete', document: routeDocument(routeId) },
      { action: 'delete', document: summaryDocument(routeId) },
    ],
  });
}

export interface RouteClientsUpdateOptions {
  /** Written on each added client, beside its `ruta`. */
  addedClientPatch?: Partial<Cliente>;
  /** Written on the route and its summary. */
  routePatch?: Partial<RutaOptimizada>;
  /** Clients who stand on another route: they aren't freed when they leave this one. */
  untouchedClientIds?: readonly string[];
  /** What the other route gives to some of these. */
  reassigned?: readonly ClientUpdate[];
}

/** Frees the clients that left and assigns those that arrived. */
function toRouteChange(
  routeId: string,
  snapshot: RutaOptimizada,
  clients: readonly RouteClient[],
  options: RouteClientsUpdateOptions = {},
): RouteChange {
  const { addedClientPatch, routePatch, untouchedClientIds = [], reassigned = [] } = options;
  requireRouteId(routeId);
  if (!snapshot) throw new Error('Snapshot de ruta requerido');
  const before = readRoute(routeId, snapshot);
  const oldIds = clientIdsOf(before.clientes_ordenados);
  const newIds = clientIdsOf(clients);
  const change = {
    ...routePatch,
    clientes_ordenados: clients.map(toClienteRuta),
    metricas: { ...before.metricas, total_clientes: clients.length },
  };
  return {
    route: { ...before, ...change, id: routeId, updatedAt: new Date() },
    fields: { ...change, updatedAt: serverTimestamp() },
    clientUpdates: [
      ...updatesFor(oldIds, [...newIds, ...untouchedClientIds], FREED_CLIENT),
      ...reassigned,
      ...updatesFor(newIds, oldIds, { ...addedClientPatch, ruta: before.nombre_ruta }),
    ],
  };
}

/**
 * Replaces the client list of a route. `snapshot` is the route as last loaded: the new list is compared with its list.
 * Rejects with 'ID de ruta requerido', 'Snapshot de ruta requerido', 'La ruta ya no existe.' or the database's own error.
 */
export async function updateOptimizedRouteClients(
  routeId: string,
  snapshot: RutaOptimizada,
  clients: readonly RouteClient[],
  options?: RouteClientsUpdateOptions,
): Promise<void> {
  const change = toRouteChange(routeId, snapshot, clients, options);
  await writeRouteChange(change);
  saveRouteDailyKpiSnapshot(change.route);
}

/** The same for the route's own seller: without a connection the change waits on the device. */
export function keepOptimizedRouteClients(
  snapshot: RutaOptimizada,
  clients: readonly RouteClient[],
  onRefused: (error: unknown) => void,
  onStored: () => void,
  untouchedClientIds: readonly string[] = [],
): void {
  const change = toRouteChange(snapshot.id, snapshot, clients, { untouchedClientIds });
  writeRouteChangeForLater(change, onRefused, () => {
    saveRouteDailyKpiSnapshot(change.route);
    onStored();
  });
}

export interface RemoveClientsFromRoutesInput {
  /** Ids, codes or tax numbers; case and surrounding blanks are ignored. */
  clienteIds: readonly string[];
  /** `YYYY-MM-DD`: routes of earlier days stay as they are. '' or absent: every day. */
  desdeFecha?: string;
  /** Ids or names of the sellers whose routes are searched. */
  vendedorTokens?: readonly string[];
  rutasConocidas?: readonly KnownRouteRef[];
  rutaExcluida?: KnownRouteRef;
  /** False: only the known routes are read. Default true. */
  consultarRutasAdicionales?: boolean;
}

const COLLECTIONS: Record<RouteSource, string> = {
  optimized: OPTIMIZED_ROUTES_COLLECTION,
  legacy: LEGACY_ROUTES_COLLECTION,
};

const ENTRY_IDENTIFIERS = ['id', 'codigo', 'cliente_id', 'clienteId', 'nit'];

/** With their summaries they make 400 writes. */
const ROUTES_PER_BATCH = 200;

const toIdentifier = (value: unknown) => toTrimmedText(value).toLowerCase();

interface FoundRoute {
  document: DocumentReference;
  /** Absent when a known route no longer exists. */
  stored?: DocumentData;
}

async function searchRoutes(
  collection: string,
  field: string,
  sellers: readonly string[],
): Promise<FoundRoute[]> {
  const found = await readWhereIn<{ id: string }>(collection, field, sellers);
  return found.map((stored) => ({ document: doc(db, collection, stored.id), stored }));
}

/** The known routes and those of the sellers, each once. */
async function findRoutes(input: RemoveClientsFromRoutesInput): Promise<FoundRoute[]> {
  const { rutasConocidas = [], rutaExcluida, consultarRutasAdicionales = true } = input;
  const excluded = rutaExcluida && `${COLLECTIONS[rutaExcluida.source]}/${rutaExcluida.id}`;
  const known = rutasConocidas
    .filter(({ id, source }) => toTrimmedText(id) && Object.hasOwn(COLLECTIONS, source))
    .map(({ id, source }) => doc(db, COLLECTIONS[source], requireDocumentId(id)))
    .filter(({ path }) => path !== excluded)
    .map(async (document) => ({ document, stored: (await getDoc(document)).data() }));
  const sellers = consultarRutasAdicionales ? distinctTexts(input.vendedorTokens ?? []) : [];
  const searches = Object.values(COLLECTIONS).flatMap((collection) =>
    ['vendedor_id', 'vendedor_asignado'].map((field) => searchRoutes(collection, field, sellers)),
  );
  const found = (await Promise.all([...known, ...searches])).flat();
  const byPath = new Map(found.map((route) => [route.document.path, route]));
  return [...byPath.values()].filter(({ document }) => document.path !== excluded);
}

interface ShortenedRoute {
  writes: DocumentWrite[];
  /** A planned route as it is afterwards; older routes have neither a summary nor a day record. */
  planned?: RutaOptimizada;
}

/** Null when none of the clients is on the route. */
function withoutClients(
  document: DocumentReference,
  stored: DocumentData,
  identifiers: ReadonlySet<string>,
): ShortenedRoute | null {
  const { field, entries } = routeListOf(stored);
  const kept = entries
    .filter(
      (entry) => !ENTRY_IDENTIFIERS.some((name) => identifiers.has(toIdentifier(entry[name]))),
    )
    .map((entry, index) => ({ ...entry, orden: index + 1 }));
  if (kept.length === entries.length) return null;

  const fields = { [field]: kept, updatedAt: serverTimestamp() };
  if (document.parent.id === LEGACY_ROUTES_COLLECTION) {
    return { writes: [{ action: 'update', document, fields }] };
  }
  const route = readRoute(document.id, { ...stored, clientes_ordenados: kept });
  const metricas = { ...route.metricas, total_clientes: kept.length };
  const planned = { ...route, metricas, updatedAt: new Date() };
  return {
    planned,
    writes: [
      { action: 'update', document, fields: { ...fields, metricas } },
      summaryWrite(document.id, planned),
    ],
  };
}

/**
 * Takes clients out of every open route; the client documents stay as they are. Rejects with 'Identificador de cliente requerido' or the database's own error.
 */
export async function removeClientsFromRoutes(
  input: RemoveClientsFromRoutesInput,
): Promise<{ rutasActualizadas: number }> {
  const identifiers = new Set(input.clienteIds.map(toIdentifier).filter(Boolean));
  if (identifiers.size === 0) throw new Error('Identificador de cliente requerido');
  const firstDay = toTrimmedText(input.desdeFecha).slice(0, 10);

  const shortened = (await findRoutes(input)).flatMap(({ document, stored }) => {
    if (!stored || isClosedRouteState(stored.estado)) return [];
    const day = routeDay(stored);
    if (day && day < firstDay) return [];
    return withoutClients(document, stored, identifiers) ?? [];
  });
  for (const batch of slicesOf(shortened, ROUTES_PER_BATCH)) {
    await writeAtomically(batch.flatMap(({ writes }) => writes));
    for (const { planned } of batch) if (planned) saveRouteDailyKpiSnapshot(planned);
  }
  return { rutasActualizadas: shortened.length };
}
