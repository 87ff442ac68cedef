/*
 * Closes a visit by writing its outcome to four documents in one transaction. The CRM activity
 * linked to the visit is looked up first, then the field values are built from it, and the
 * transaction reads the visit again to decide whether there is still something to write. A visit
 * that is already closed is either taken as done or refused, depending on its stored report.
 */
import {
  collection,
  doc,
  getDocsFromServer,
  limit,
  query,
  serverTimestamp,
  where,
} from 'firebase/firestore';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { transact } from '@/core/documents/transactions';
import type { CrmActividad } from '@/core/records/crmRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { Actor } from '@/core/users/actors';
import type { RegistroVisitaMercaderista } from '@/merchandiser/visits/visitCompletion';

export interface VisitReport {
  visitId: string;
  report: string;
  /** Id of the client's document. */
  clientId: string;
  /**
   * Written into the log entry and into a new activity, while clientId picks the document to
   * update; the two can differ.
   */
  clientCode: string;
  clientName: string;
  /** Address of the evidence photo; "" without one. */
  photo: string;
  actor: Actor;
}

const ACTIVITIES = 'crm_actividades';

function describeCompletion(
  { visitId, report, clientCode, clientName, photo, actor }: VisitReport,
  activity: Partial<CrmActividad> | undefined,
): RegistroVisitaMercaderista {
  const { actorId, actorName } = actor;
  // A marker that Firestore replaces with the server's time on writing, so these moments don't
  // hang on the device's clock.
  const now = serverTimestamp();
  const completedBy = { completedById: actorId || null, completedByNombre: actorName };
  const result = `Resultado de la visita: ${report}`;
  const description = toTrimmedText(activity?.descripcion);
  return {
    visit: {
      ...completedBy,
      estado: 'Finalizada',
      comentario: report,
      imageUrl: photo || null,
      updatedAt: now,
      updatedById: actorId,
      updatedByNombre: actorName,
    },
    client: { ultimo_visita: todayLocalISODate(), updatedAt: now },
    comment: {
      clienteCodigo: clientCode,
      clienteNombre: clientName,
      usuario: actorName,
      usuarioId: actorId || null,
      comentario: report,
      createdAt: now,
      updatedAt: now,
      origen: 'VISITA_MERCADERISTA',
      ...(photo && { imageUrl: photo }),
    },
    activity: activity
      ? {
          ...completedBy,
          completada: true,
          updatedAt: now,
          fechaCompletada: now,
          comentario_resultado: report,
          descripcion: description ? `${description}\n\n${result}` : result,
          ...(photo && { imageUrlFinalizacion: photo }),
        }
      : {
          ...completedBy,
          visitaId: visitId,
          cliente_id: clientCode,
          tipo: 'VISITA',
          titulo: 'Visita Mercaderista Finalizada',
          descripcion: result,
          fecha: now,
          completada: true,
          createdAt: now,
          updatedAt: now,
          ...(photo && { imageUrl: photo }),
        },
  };
}

/** Visit, client, client log and CRM activity in one write. Needs a connection, and rejects when a colleague was first. */
export async function completeVisit(completed: VisitReport): Promise<void> {
  const visit = doc(db, 'clientes_visitas', requireDocumentId(completed.visitId));
  const client = doc(db, 'clientes', requireDocumentId(completed.clientId));
  // Queried ahead of the transaction, since transactions in the web SDK read single documents and
  // can't run a query.
  const activities = collection(db, ACTIVITIES);
  // The cache may not know an activity that the office has just made.
  const found = await getDocsFromServer(
    query(activities, where('visitaId', '==', completed.visitId), limit(1)),
  );
  // Undefined when no activity points to this visit; the new one below is then written instead.
  const [activity] = found.docs;
  const record = describeCompletion(completed, activity?.data());

  // Named once, or a repeated transaction would add them again.
  const comment = doc(collection(db, 'clientes_comentarios'));
  // This makes an id without writing anything; it stays unused when an activity was found.
  const newActivity = doc(activities);
  await transact(async (transaction) => {
    // Firestore wants a transaction's reads before its writes. Reading the visit here also makes
    // the transaction run again if a colleague changes it meanwhile.
    const stored = (await transaction.get(visit)).data();
    if (stored?.estado === 'Finalizada') {
      // The answer to an earlier try was lost.
      if (stored.comentario === completed.report) return;
      const who = toTrimmedText(stored.completedByNombre) || 'otra persona';
      throw new Error(`La visita ya fue registrada por ${who}.`);
    }
    transaction.update(visit, record.visit);
    transaction.update(client, record.client);
    transaction.set(comment, record.comment);
    if (activity) transaction.update(activity.ref, record.activity);
    else transaction.set(newActivity, record.activity);
  });
}
