import {
  collection,
  getDocFromServer,
  getDocsFromServer,
  limit,
  query,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { documentNamedBy } from '@/core/documents/documentNamedBy';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { readStoredVisit } from '@/core/records/storedVisit';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { normalizeIdentifier } from '@/core/users/userNames';
import {
  type ActivityFormValues,
  motiveOf,
  splitDateTime,
} from '@/supervision/crm/activities/activityForm';
import { ACTIVITIES } from '@/supervision/crm/crmCollections';

const VISITS = 'clientes_visitas';

/** Null for a stored id that can't name a document. */
export const visitDocument = (visitId: string | undefined) => documentNamedBy(VISITS, visitId);

async function isHeldByAnother(visitId: string, activityId: string | null): Promise<boolean> {
  const holders = await getDocsFromServer(
    query(collection(db, ACTIVITIES.name), where('visitaId', '==', visitId), limit(2)),
  );
  return holders.docs.some(({ id }) => id !== activityId);
}

/**
 * The merchandiser visit that belongs to a VISITA activity (`activityId` is null for a new one), or null. Never one that
 * another activity holds, and for a new activity no finished one: saving would write over it. Asks the server, since a
 * visit that the device doesn't know would be booked twice.
 */
export async function findLinkedMerchandiserVisit(
  activity: Pick<ActivityFormValues, 'visitaId' | 'cliente_id' | 'fecha' | 'titulo' | 'tipo'>,
  activityId: string | null,
): Promise<VisitaCliente | null> {
  if (activity.tipo !== 'VISITA') return null;
  const document = visitDocument(activity.visitaId);
  const named = document && (await getDocFromServer(document));
  if (named?.exists()) return readStoredVisit({ ...named.data(), id: named.id });

  const clientCode = activity.cliente_id.trim();
  if (!clientCode) return null;
  const { day, time } = splitDateTime(activity.fecha);
  const motive = motiveOf(activity.titulo).toLowerCase();
  const likeness = ({ motivo, hora }: VisitaCliente) => {
    if (!motive || normalizeIdentifier(motivo) !== motive) return 0;
    return hora?.slice(0, 5) === time ? 2 : 1;
  };
  const ofClient = await getDocsFromServer(
    query(collection(db, VISITS), where('clienteCodigo', '==', clientCode), limit(25)),
  );
  const candidates = snapshotRecords(ofClient)
    .map(readStoredVisit)
    .filter(({ tipo, fecha }) => tipo === 'Mercaderista' && fecha === day)
    .filter(({ estado }) => activityId !== null || estado !== 'Finalizada')
    .sort((a, b) => likeness(b) - likeness(a));
  for (const visit of candidates) {
    if (!(await isHeldByAnother(visit.id, activityId))) return visit;
  }
  return null;
}
