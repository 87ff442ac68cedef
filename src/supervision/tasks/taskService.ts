// Reading tasks, and the writes of a task's card. Each write reads the task as it is stored and changes one thing in it.
// Its moment is fixed beforehand, so a transaction that runs again appends the same history entry, which then counts once.
import {
  arrayUnion,
  collection,
  type DocumentData,
  doc,
  query,
  type Transaction,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireDocumentId } from '@/core/documents/documentIds';
import { transact } from '@/core/documents/transactions';
import { readTimestampDate, readTimestampMillis } from '@/core/time/timestamps';
import type { CrmActor } from '@/supervision/crm/crmWriteContext';
import { type LiveSource, liveQuery, liveUnion } from '@/supervision/crm/liveRecords';
import { sortEarliestFirst } from '@/supervision/crm/sortEarliestFirst';
import { nextRecurrenceDate } from '@/supervision/tasks/taskDates';
import {
  type CrmTarea,
  type CrmTareaComentario,
  readTask,
  TASKS_COLLECTION,
} from '@/supervision/tasks/taskRecords';
import {
  actorName,
  checklistProgress,
  countTicked,
  historyEntry,
  type TaskViewer,
} from '@/supervision/tasks/taskRules';
import { describeTaskState, type TaskState } from '@/supervision/tasks/taskVocabulary';

export const taskDocument = (id: string) => doc(db, TASKS_COLLECTION, requireDocumentId(id));

/** Earliest due date first. With a user's id only the tasks that they have to do or to approve. */
export function liveTasks(userId: string | null): LiveSource<CrmTarea> {
  const all = collection(db, TASKS_COLLECTION);
  const questions =
    userId === null
      ? [all]
      : ['responsableIds', 'aprobadorIds'].map((field) =>
          query(all, where(field, 'array-contains', userId)),
        );
  return liveUnion(
    questions.map((question) =>
      liveQuery(question, readTask, { orderField: 'updatedAt', dropsOrder: () => true }),
    ),
    (tasks) =>
      sortEarliestFirst(tasks, ({ fechaVencimiento }) => readTimestampMillis(fechaVencimiento)),
  );
}

interface TaskChange {
  /** For the history. */
  accion: string;
  fields: DocumentData;
}

/** Gives the task as it was before. `describe` gives null when there is nothing left to do. */
export function changeTask(
  taskId: string,
  actor: CrmActor,
  describe: (task: CrmTarea, now: Date, transaction: Transaction) => TaskChange | null,
): Promise<CrmTarea> {
  const now = new Date();
  return transact(async (transaction) => {
    const snapshot = await transaction.get(taskDocument(taskId));
    if (!snapshot.exists()) throw new Error('La tarea ya no existe.');
    const task = readTask({ ...snapshot.data(), id: taskId });
    const change = describe(task, now, transaction);
    if (change) {
      const historial = arrayUnion(historyEntry(change.accion, actor, now));
      transaction.update(snapshot.ref, { ...change.fields, historial, updatedAt: now });
    }
    return task;
  });
}

function nextOccurrence(
  { id, ...task }: CrmTarea,
  actor: CrmActor,
  now: Date,
): Omit<CrmTarea, 'id'> {
  const start = readTimestampDate(task.fechaInicio);
  return {
    ...task,
    estado: 'PENDIENTE',
    progreso: 0,
    checklist: task.checklist.map((item) => ({ ...item, completada: false })),
    fechaInicio: start && nextRecurrenceDate(start, task.recurrencia),
    fechaVencimiento: nextRecurrenceDate(
      readTimestampDate(task.fechaVencimiento) ?? now,
      task.recurrencia,
    ),
    evidencia: '',
    comentarios: [],
    historial: [historyEntry(`Tarea recurrente creada desde ${id}`, actor, now)],
    createdAt: now,
    updatedAt: now,
    completedAt: null,
    previousOccurrenceId: id,
    nextOccurrenceId: '',
  };
}

/** A recurring task that is completed by somebody who may create tasks gets its next occurrence in the same write. */
export async function writeTaskState(
  taskId: string,
  estado: TaskState,
  { actor, canManage }: TaskViewer,
): Promise<void> {
  const isDone = estado === 'COMPLETADA';
  const lastAction = { lastActionById: actor.id, lastActionByNombre: actorName(actor) };
  await changeTask(taskId, actor, (task, now, transaction) => {
    const repeats =
      isDone &&
      canManage &&
      task.recurrencia &&
      task.recurrencia !== 'NINGUNA' &&
      !task.nextOccurrenceId;
    const next = repeats ? doc(collection(db, TASKS_COLLECTION)) : null;
    if (next) transaction.set(next, nextOccurrence({ ...task, ...lastAction }, actor, now));
    return {
      accion: `Estado cambiado a ${describeTaskState(estado).label}`,
      fields: {
        ...lastAction,
        estado,
        progreso: isDone ? 100 : task.progreso,
        completedAt: isDone ? now : null,
        ...(next && { nextOccurrenceId: next.id }),
      },
    };
  });
}

export async function writeChecklistTick(
  taskId: string,
  itemId: string,
  completada: boolean,
  actor: CrmActor,
): Promise<void> {
  await changeTask(taskId, actor, (task) => {
    if (!task.checklist.some((item) => item.id === itemId && item.completada !== completada))
      return null;
    const checklist = task.checklist.map((item) =>
      item.id === itemId ? { ...item, completada } : item,
    );
    return {
      accion: `Checklist actualizado (${countTicked(checklist)}/${checklist.length})`,
      fields: {
        checklist,
        progreso: task.estado === 'COMPLETADA' ? 100 : checklistProgress(checklist),
      },
    };
  });
}

export async function writeEvidence(
  taskId: string,
  evidencia: string,
  actor: CrmActor,
): Promise<void> {
  const accion = evidencia ? 'Evidencia actualizada' : 'Evidencia eliminada';
  await changeTask(taskId, actor, () => ({ accion, fields: { evidencia } }));
}

/** A comment whose id is there already isn't added again. Gives the task as it is stored. */
export function appendComment(
  taskId: string,
  { id, texto }: { id: string; texto: string },
  actor: CrmActor,
): Promise<CrmTarea> {
  return changeTask(taskId, actor, ({ comentarios }, fecha) => {
    if (comentarios.some((comment) => comment.id === id)) return null;
    const comment: CrmTareaComentario = {
      id,
      texto,
      autorId: actor.id,
      autorNombre: actorName(actor),
      fecha,
    };
    return { accion: 'Comentario agregado', fields: { comentarios: arrayUnion(comment) } };
  });
}

/** Gives one of the actor's own comments another text, or deletes it for null. */
export async function rewriteComment(
  taskId: string,
  commentId: string,
  texto: string | null,
  actor: CrmActor,
): Promise<void> {
  const isMeant = ({ id, autorId }: CrmTareaComentario) => id === commentId && autorId === actor.id;
  await changeTask(taskId, actor, ({ comentarios }) => {
    if (texto === null) {
      const kept = comentarios.filter((comment) => !isMeant(comment));
      return kept.length < comentarios.length
        ? { accion: 'Comentario eliminado', fields: { comentarios: kept } }
        : null;
    }
    if (!comentarios.some(isMeant)) throw new Error('El comentario ya no existe.');
    const edited = comentarios.map((comment) =>
      isMeant(comment) ? { ...comment, texto } : comment,
    );
    return { accion: 'Comentario editado', fields: { comentarios: edited } };
  });
}
