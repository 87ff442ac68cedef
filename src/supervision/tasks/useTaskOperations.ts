import { useRef } from 'react';
import { confirmAction, showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { distinctTexts } from '@/core/text/trimmedText';
import { confirmDeletion } from '@/supervision/crm/confirmDeletion';
import type { CrmActor } from '@/supervision/crm/crmWriteContext';
import {
  deleteCommentNotifications,
  notifyTaskComment,
} from '@/supervision/notifications/crmNotifications';
import type { CrmTarea } from '@/supervision/tasks/taskRecords';
import {
  actorName,
  canWorkOnTask,
  decideTaskState,
  type TaskViewer,
} from '@/supervision/tasks/taskRules';
import {
  appendComment,
  rewriteComment,
  taskDocument,
  writeChecklistTick,
  writeEvidence,
  writeTaskState,
} from '@/supervision/tasks/taskService';
import type { TaskState } from '@/supervision/tasks/taskVocabulary';

/** Each tells the user its outcome and gives whether it was stored; none rejects. */
export interface TaskOperations {
  changeTaskState(task: CrmTarea, target: TaskState): Promise<boolean>;
  toggleTaskChecklistItem(task: CrmTarea, itemId: string, completada: boolean): Promise<boolean>;
  saveTaskEvidence(task: CrmTarea, text: string): Promise<boolean>;
  addTaskComment(task: CrmTarea, text: string): Promise<boolean>;
  editTaskComment(task: CrmTarea, commentId: string, text: string): Promise<boolean>;
  /** Asks first and returns at once. */
  deleteTaskComment(task: CrmTarea, commentId: string): void;
  /** Asks first and returns at once. */
  deleteTask(task: CrmTarea): void;
}

async function tellOutcome(
  write: Promise<unknown>,
  {
    success,
    failure,
    logLine = '[crm_tareas]',
  }: { success?: string; failure: string; logLine?: string },
): Promise<boolean> {
  try {
    await write;
  } catch (error) {
    console.error(logLine, error);
    showErrorAlert(failure);
    return false;
  }
  if (success) showSuccessAlert(success);
  return true;
}

async function announceComment(
  task: CrmTarea,
  comment: { id: string; texto: string },
  actor: CrmActor,
): Promise<void> {
  const recipients = distinctTexts([
    ...task.responsableIds,
    task.createdById,
    ...task.aprobadorIds,
  ]);
  const written = await notifyTaskComment(recipients, {
    taskId: task.id,
    taskTitulo: task.titulo || 'Sin título',
    autorId: actor.id,
    autorNombre: actorName(actor),
    comentario: comment.texto,
    comentarioId: comment.id,
  });
  if (written === 0) {
    console.warn(
      '[crm_notificaciones] Comentario guardado pero 0 notificaciones (¿solo hay un participante?)',
      { recipients, autorId: actor.id },
    );
  }
}

export function useTaskOperations(tasks: CrmTarea[], viewer: TaskViewer): TaskOperations {
  const { actor } = viewer;
  /** By task and text: a comment that is sent again after a failure keeps its id. */
  const unconfirmedComments = useRef(new Map<string, string>());

  return {
    async changeTaskState(task, target) {
      const decision = decideTaskState(task, target, viewer, tasks);
      if ('refusal' in decision) {
        showErrorAlert(decision.refusal);
        return false;
      }
      return tellOutcome(writeTaskState(task.id, decision.estado, viewer), {
        success:
          decision.estado === 'EN_REVISION' ? 'Tarea enviada a revisión.' : 'Estado actualizado.',
        failure: 'No fue posible actualizar la tarea.',
      });
    },
    async toggleTaskChecklistItem(task, itemId, completada) {
      if (!canWorkOnTask(task, viewer)) return false;
      return tellOutcome(writeChecklistTick(task.id, itemId, completada, actor), {
        failure: 'No fue posible actualizar el checklist.',
      });
    },
    async saveTaskEvidence(task, text) {
      if (!canWorkOnTask(task, viewer)) return false;
      return tellOutcome(writeEvidence(task.id, text.trim(), actor), {
        success: 'Evidencia guardada.',
        failure: 'No fue posible guardar la evidencia.',
      });
    },
    async addTaskComment(task, text) {
      const texto = text.trim();
      if (!texto) return false;
      const attempt = `${task.id}/${texto}`;
      const id =
        unconfirmedComments.current.get(attempt) ?? `${Date.now()}-${actor.id || 'usuario'}`;
      unconfirmedComments.current.set(attempt, id);
      const write = appendComment(task.id, { id, texto }, actor).then((stored) => {
        unconfirmedComments.current.delete(attempt);
        void announceComment(stored, { id, texto }, actor);
      });
      return tellOutcome(write, {
        success: 'Comentario agregado.',
        failure: 'No fue posible agregar el comentario.',
        logLine: '[crm_tareas] Error al comentar:',
      });
    },
    async editTaskComment(task, commentId, text) {
      if (!text.trim()) return false;
      return tellOutcome(rewriteComment(task.id, commentId, text.trim(), actor), {
        success: 'Comentario actualizado.',
        failure: 'No fue posible editar el comentario.',
      });
    },
    deleteTaskComment(task, commentId) {
      if (!task.comentarios.some(({ id, autorId }) => id === commentId && autorId === actor.id))
        return;
      confirmAction('¿Eliminar este comentario?', async () => {
        const isDeleted = await tellOutcome(rewriteComment(task.id, commentId, null, actor), {
          success: 'Comentario eliminado.',
          failure: 'No fue posible eliminar el comentario.',
        });
        if (isDeleted) void deleteCommentNotifications(task.id, commentId, actor.id);
      });
    },
    deleteTask(task) {
      if (!viewer.canDelete) return;
      confirmDeletion(
        taskDocument(task.id),
        {
          question: '¿Eliminar esta tarea? Esta acción no se puede deshacer.',
          failure: 'No fue posible eliminar la tarea.',
        },
        () => showSuccessAlert('Tarea eliminada.'),
      );
    },
  };
}
