// What each kind of notification says.
import { formatCount } from '@/core/formatting/numberFormats';
import type { CrmActivityType } from '@/core/records/crmRecords';
import type { CrmNotificacion } from '@/supervision/notifications/crmNotificationRecord';
import type { TaskPriority } from '@/supervision/tasks/taskVocabulary';

/** A notification before it has a recipient. */
export type Notice = Omit<CrmNotificacion, 'id' | 'userId' | 'read' | 'createdAt'>;

export interface AnnouncedTask {
  id: string;
  titulo: string;
  prioridad?: TaskPriority;
}

export interface AnnouncedOpportunity {
  id: string;
  titulo: string;
  valor?: number;
}

export interface AnnouncedActivity {
  id: string;
  titulo: string;
  tipo: CrmActivityType;
  clienteNombre?: string;
}

export interface TaskCommentNotice {
  taskId: string;
  taskTitulo: string;
  autorId: string;
  autorNombre: string;
  comentario: string;
  comentarioId: string;
}

/**
 * Counted in UTF-16 units, as length and slice count, not in visible characters.
 */
const EXCERPT_LENGTH = 80;

/**
 * An empty titulo reads "Sin título" and a missing prioridad becomes MEDIA, so the notice has a
 * priority either way.
 */
export const taskNotice = ({ id, titulo, prioridad }: AnnouncedTask): Notice => ({
  tipo: 'TAREA',
  titulo: 'Nueva tarea asignada',
  mensaje: `Se te ha asignado la tarea: "${titulo || 'Sin título'}"`,
  entidadId: id,
  entidadTipo: 'TAREA',
  prioridad: prioridad || 'MEDIA',
});

/**
 * The amount is added only when valor is there and not zero; otherwise the message ends after the
 * quoted title.
 */
export const opportunityNotice = ({ id, titulo, valor }: AnnouncedOpportunity): Notice => ({
  tipo: 'OPORTUNIDAD',
  titulo: 'Nueva oportunidad asignada',
  mensaje: `Se te ha asignado la oportunidad: "${titulo}"${valor ? ` por $${formatCount(valor)}` : ''}`,
  entidadId: id,
  entidadTipo: 'OPORTUNIDAD',
  prioridad: 'MEDIA',
});

/**
 * The tipo taken in is the activity's own type and serves only the sentence; the notice's tipo is
 * fixed. Without a clienteNombre the "para" part is dropped.
 */
export const activityNotice = ({ id, titulo, tipo, clienteNombre }: AnnouncedActivity): Notice => ({
  tipo: 'ACTIVIDAD',
  titulo: 'Nueva actividad programada',
  mensaje: `Se te ha programado una ${tipo.toLowerCase()}: "${titulo}"${clienteNombre ? ` para ${clienteNombre}` : ''}`,
  entidadId: id,
  entidadTipo: 'ACTIVIDAD',
  prioridad: 'MEDIA',
});

/**
 * entidadId points to the task, not the comment; autorId and comentarioId are stored so that
 * deleteCommentNotifications can find the notice again. A text of 80 units stays whole and one of
 * 81 becomes its first 80 and an ellipsis. If the 80th is the first half of a surrogate pair, it
 * goes too and 79 are left.
 */
export function commentNotice(comment: TaskCommentNotice): Notice {
  const { comentario: text, autorId, comentarioId } = comment;
  // A cut through an emoji would leave half of it, which no database takes as text.
  const excerpt =
    text.length > EXCERPT_LENGTH
      ? `${text.slice(0, EXCERPT_LENGTH).replace(/[\ud800-\udbff]$/, '')}…`
      : text;
  return {
    tipo: 'COMENTARIO',
    titulo: 'Nuevo comentario en tarea',
    mensaje: `${comment.autorNombre} comentó en "${comment.taskTitulo}": ${excerpt}`,
    entidadId: comment.taskId,
    entidadTipo: 'TAREA',
    prioridad: 'MEDIA',
    autorId,
    comentarioId,
  };
}
