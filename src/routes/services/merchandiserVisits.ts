import {
  doc,
  getDoc,
  type PartialWithFieldValue,
  serverTimestamp,
  Timestamp,
} from 'firebase/firestore';
import { toLocalNoon } from '@/core/calendar/calendarDates';
import { db } from '@/core/cloud/cloudClient';
import { underAttemptId } from '@/core/documents/attemptIds';
import { requireDocumentId } from '@/core/documents/documentIds';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import type { Cliente } from '@/core/records/cliente';
import type { CrmActividad, VisitState } from '@/core/records/crmRecords';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { firstFilledText } from '@/core/text/trimmedText';

export interface MerchandiserVisitInput {
  cliente: Partial<Cliente> & Pick<Cliente, 'codigo'>;
  /** `YYYY-MM-DD`. */
  fecha: string;
  /** `HH:mm`; '' or absent books without a time. */
  hora?: string;
  motivo?: string;
  comentario?: string;
  /** Absent or '' books a visit that nobody is assigned to. */
  mercaderistaId?: string;
  mercaderistaNombre?: string;
  /** Who books the visit. */
  actorId?: string | null;
  actorName?: string | null;
  actorRole?: string | null;
  /** 'CRM', 'ADMIN' or a role name. */
  assignmentSource?: string | null;
  /** Default 'Pendiente'. */
  visitStatus?: string;
  /** Re-books this visit instead of creating one. */
  existingVisitId?: string;
  existingActivityId?: string;
  activityTitle?: string;
  activityDescription?: string;
  activityIcon?: string;
  activityColor?: string;
  /** Address of the photo attached to the booking. */
  imageUrlAsignacion?: string | null;
  /** Addresses of all its photos, that one included. */
  photoUrls?: string[];
  /** Clears the visit that the client's record asks for. */
  clearClientScheduleFields?: boolean;
}

const VISITS = 'clientes_visitas';
const ACTIVITIES = 'crm_actividades';

function visitMoment(fecha: string, hora: string): Timestamp {
  const moment = toLocalNoon(fecha);
  const [hours = Number.NaN, minutes = Number.NaN] = hora.split(':').map(Number);
  moment.setHours(hours, minutes, 0, 0);
  if (Number.isNaN(moment.getTime())) {
    throw new Error('La fecha o la hora de la visita no es válida.');
  }
  return Timestamp.fromDate(moment);
}

/** Who booked the visit first: a later change of the booking keeps them. */
function bookedBy(stored: Partial<VisitaCliente>, input: MerchandiserVisitInput) {
  const { actorId, actorName, actorRole, assignmentSource } = input;
  const id = firstFilledText(stored.asignadoPorId, stored.usuarioId, actorId) || null;
  const name = firstFilledText(stored.asignadoPorNombre, stored.usuario, actorName, 'CRM');
  return {
    usuario: name,
    usuarioId: id,
    asignadoPorId: id,
    asignadoPorNombre: name,
    asignadoPorRol: firstFilledText(stored.asignadoPorRol, actorRole, assignmentSource) || null,
    origenAsignacion: firstFilledText(stored.origenAsignacion, assignmentSource, actorRole) || null,
  };
}

/** The CRM reads the merchandiser's name back out of this sentence. */
function describeBooking(actorName: string, merchandiserName: string, comment: string): string {
  const sentence = `Visita programada por ${actorName} para ser realizada por ${merchandiserName || 'Sin asignar'}`;
  return comment ? `${sentence}. Comentario: ${comment}` : sentence;
}

interface BookedVisit {
  visitId: string;
  activityId: string;
}

/**
 * Books a merchandiser visit together with its CRM activity. Rejects for an unreadable date and with the database's
 * own error; nothing is written then.
 */
export function scheduleMerchandiserVisit(input: MerchandiserVisitInput): Promise<BookedVisit> {
  const { cliente, fecha, hora, motivo, comentario, mercaderistaId } = input;
  const booking = [cliente.codigo, fecha, hora, motivo, comentario, mercaderistaId];
  return underAttemptId(booking, (newId) => bookVisit(input, newId));
}

async function bookVisit(input: MerchandiserVisitInput, newId: string): Promise<BookedVisit> {
  const { cliente } = input;
  const fecha = firstFilledText(input.fecha);
  const hora = firstFilledText(input.hora).slice(0, 5) || '00:00';
  const motivo = firstFilledText(input.motivo);
  const comentario = firstFilledText(input.comentario);
  const mercaderistaId = firstFilledText(input.mercaderistaId);
  const mercaderistaNombre = firstFilledText(input.mercaderistaNombre);
  const actorId = firstFilledText(input.actorId);
  const actorName = firstFilledText(input.actorName, 'CRM');
  const estado = firstFilledText(input.visitStatus, 'Pendiente');
  const photo = firstFilledText(input.imageUrlAsignacion);
  const moment = visitMoment(fecha, hora);

  const visitId = firstFilledText(input.existingVisitId);
  const activityId = firstFilledText(input.existingActivityId);
  const visitDocument = doc(db, VISITS, requireDocumentId(visitId || newId));
  const activityDocument = doc(db, ACTIVITIES, requireDocumentId(activityId || newId));
  const stored: Partial<VisitaCliente> = visitId
    ? ((await getDoc(visitDocument)).data() ?? {})
    : {};
  const booker = bookedBy(stored, input);
  const ruta = firstFilledText(cliente.ruta);
  const ciudad = firstFilledText(cliente.ciudad);

  const visit: PartialWithFieldValue<VisitaCliente> = {
    ...booker,
    clienteCodigo: cliente.codigo,
    clienteNombre: firstFilledText(cliente.nombre_negocio, cliente.nombre, cliente.codigo),
    fecha,
    hora,
    motivo,
    tipo: 'Mercaderista',
    estado,
    comentario,
    mercaderistaId,
    mercaderistaNombre,
    ...(ruta && { ruta }),
    ...(ciudad && { ciudad }),
    ...(photo && { imageUrlAsignacion: photo }),
    ...(!!input.photoUrls?.length && { photoUrls: input.photoUrls }),
    updatedAt: serverTimestamp(),
    updatedById: actorId,
    updatedByNombre: actorName,
  };
  const activity: PartialWithFieldValue<CrmActividad> = {
    visitaId: visitDocument.id,
    cliente_id: cliente.codigo,
    tipo: 'VISITA',
    titulo: firstFilledText(input.activityTitle, `Visita Mercaderista: ${motivo}`),
    descripcion: firstFilledText(
      input.activityDescription,
      describeBooking(actorName, mercaderistaNombre, comentario),
    ),
    fecha: moment,
    completada: estado === 'Finalizada',
    estado_visita: estado as VisitState,
    horario: hora,
    owner_id: mercaderistaId || null,
    owner_nombre: mercaderistaNombre || null,
    icon: firstFilledText(input.activityIcon, 'users'),
    color: firstFilledText(input.activityColor, '#10B981'),
    updatedAt: serverTimestamp(),
    ...(photo && { imageUrl: photo }),
  };

  const author = { createdById: actorId || null, createdByNombre: booker.usuario };
  const writes: DocumentWrite[] = [
    visitId
      ? { action: 'update', document: visitDocument, fields: visit }
      : {
          action: 'create',
          document: visitDocument,
          fields: { ...visit, createdAt: serverTimestamp() },
        },
    activityId
      ? { action: 'update', document: activityDocument, fields: activity }
      : {
          action: 'create',
          document: activityDocument,
          fields: { ...activity, ...author, createdAt: serverTimestamp() },
        },
  ];
  if (input.clearClientScheduleFields) {
    // Older clients lie under another id than their code.
    writes.push({
      action: 'update',
      document: doc(db, 'clientes', requireDocumentId(cliente.id || cliente.codigo)),
      fields: {
        mercaderista_visita_fecha: '',
        mercaderista_visita_horario: '',
        mercaderista_visita_motivo: '',
        updatedAt: serverTimestamp(),
      },
    });
  }
  await writeAtomically(writes);
  return { visitId: visitDocument.id, activityId: activityDocument.id };
}
