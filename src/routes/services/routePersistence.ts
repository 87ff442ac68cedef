import { collection, doc, serverTimestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { OPTIMIZED_ROUTES_COLLECTION } from '@/core/documents/collections';
import { transact } from '@/core/documents/transactions';
import { type DocumentWrite, stageWrites, writeAtomically } from '@/core/documents/writeAtomically';
import type { VisitaCliente } from '@/core/records/visitRecords';
import {
  type ClientUpdate,
  type SendWrites,
  writeClientUpdates,
} from '@/routes/services/clientWrites';
import { saveRouteDailyKpiSnapshot } from '@/routes/services/routeDailySnapshot';
import { toClienteRuta } from '@/routes/services/routeProjection';
import type { RutaOptimizada } from '@/routes/services/routeRecords';
import { describeRouteWriteError } from '@/routes/services/routeWriteErrors';
import { routeDocument, summaryWrite, toStoredFields } from '@/routes/services/routeWrites';

export interface RoutePublication {
  route: Omit<RutaOptimizada, 'id'>;
  clientUpdates: readonly ClientUpdate[];
  /** New visits. */
  visits?: readonly { data: Omit<VisitaCliente, 'id'> }[];
  /** From `newRouteId`, the same at every attempt: a route that an earlier one stored isn't written again. */
  routeId?: string;
}

export const newRouteId = (): string => doc(collection(db, OPTIMIZED_ROUTES_COLLECTION)).id;

/** The batch that holds the route leaves out `creation` when the route is there already. */
function creatingOnce(routeId: string, creation: readonly DocumentWrite[]): SendWrites {
  return (writes) => {
    const others = writes.filter((write) => !creation.includes(write));
    if (others.length === writes.length) return writeAtomically(writes);
    return transact(async (transaction) => {
      const stored = await transaction.get(routeDocument(routeId));
      stageWrites(transaction, stored.exists() ? others : writes);
    });
  };
}

async function createRoute({
  route: given,
  clientUpdates,
  visits = [],
  routeId = newRouteId(),
}: RoutePublication): Promise<string> {
  const clients = Array.isArray(given.clientes_ordenados) ? given.clientes_ordenados : [];
  const route = {
    ...given,
    clientes_ordenados: clients.map(toClienteRuta),
    estado: given.estado || 'activa',
  };
  const fields = { ...toStoredFields(route), createdAt: serverTimestamp() };
  const before: DocumentWrite[] = [
    { action: 'merge', document: routeDocument(routeId), fields },
    summaryWrite(routeId, { ...route, createdAt: new Date() }),
  ];
  // Named after the route, so that a second attempt books no visit twice.
  const after = visits.map(
    ({ data }, index): DocumentWrite => ({
      action: 'merge',
      document: doc(db, 'clientes_visitas', `${routeId}-${index + 1}`),
      fields: { ...stripUndefinedDeep(data), updatedAt: serverTimestamp() },
    }),
  );
  await writeClientUpdates(clientUpdates, { before, after, send: creatingOnce(routeId, before) });
  saveRouteDailyKpiSnapshot(route);
  return routeId;
}

/** Saves a draft and gives its id. Rejects with a sentence that can be shown. */
export async function guardarRutaGenerada(
  route: RoutePublication['route'],
  routeId?: string,
): Promise<string> {
  try {
    return await createRoute({ route, clientUpdates: [], routeId });
  } catch (cause) {
    console.error('[guardarRutaGenerada] Firestore rechazó la ruta:', cause);
    const reason = describeRouteWriteError(cause);
    throw new Error(`No se pudo guardar la ruta en el sistema. ${reason}`, { cause });
  }
}

/** Writes the route with its client updates and gives its id. Rejects with a sentence that can be shown. */
export async function publicarRutaGenerada(publication: RoutePublication): Promise<string> {
  try {
    return await createRoute(publication);
  } catch (cause) {
    console.error('[publicarRutaGenerada] Firestore rechazó la publicación:', cause);
    const reason = describeRouteWriteError(cause);
    throw new Error(`No se pudo publicar la ruta en el sistema. ${reason}`, { cause });
  }
}
