import { rememberForList } from '@/core/lists/rememberForList';
import { readTimestampMillis } from '@/core/time/timestamps';
import { normalizeIdentifier } from '@/core/users/userNames';
import type { CrmActor } from '@/supervision/crm/crmWriteContext';
import type {
  CrmTarea,
  CrmTareaChecklistItem,
  CrmTareaHistorial,
} from '@/supervision/tasks/taskRecords';
import { isOpenTaskState, type TaskState } from '@/supervision/tasks/taskVocabulary';

/** Whether the actor holds `tareas:crear`, `tareas:editar`, `tareas:eliminar` and `tareas:aprobar`. */
export interface TaskPermissions {
  canManage: boolean;
  canEdit: boolean;
  canDelete: boolean;
  canApprove: boolean;
}

/** Who looks at the tasks, with what they may do. */
export interface TaskViewer extends TaskPermissions {
  actor: CrmActor;
}

/** Two people may share a name, so names count only where no ids are stored. */
function namesActor(ids: string[], names: string[], actor: CrmActor): boolean {
  const keys = (ids.length ? [actor.id] : [actor.id, actor.nombre])
    .map(normalizeIdentifier)
    .filter(Boolean);
  return (ids.length ? ids : names).some((entry) => keys.includes(normalizeIdentifier(entry)));
}

const isTaskAssignee = (task: CrmTarea, actor: CrmActor) =>
  namesActor(task.responsableIds, task.responsableNombres, actor);

/** Whoever may approve tasks approves those that name no approver. */
export function isTaskApprover(
  { aprobadorIds, aprobadorNombres }: CrmTarea,
  actor: CrmActor,
  canApprove: boolean,
): boolean {
  const namesNobody = !aprobadorIds.length && !aprobadorNombres.length;
  return canApprove && (namesNobody || namesActor(aprobadorIds, aprobadorNombres, actor));
}

export const canWorkOnTask = (task: CrmTarea, { actor, canEdit }: TaskViewer) =>
  canEdit || isTaskAssignee(task, actor);

/** Completing it would only send it to its approvers. */
export const needsReview = (task: CrmTarea, { actor, canApprove }: TaskViewer) =>
  task.requiereAprobacion && !isTaskApprover(task, actor, canApprove);

const completedIds = rememberForList(
  (tasks: readonly CrmTarea[]) =>
    new Set(tasks.filter(({ estado }) => estado === 'COMPLETADA').map(({ id }) => id)),
);

/** Ids of the tasks that must still be completed first; one that isn't in the list stays pending. */
export function pendingDependencies(task: CrmTarea, tasks: CrmTarea[]): string[] {
  return task.dependenciaIds.filter((id) => !completedIds(tasks).has(id));
}

/** The state that a wish for `target` leads to, or why it is refused. */
export function decideTaskState(
  task: CrmTarea,
  target: TaskState,
  viewer: TaskViewer,
  tasks: CrmTarea[],
): { estado: TaskState } | { refusal: string } {
  if (!canWorkOnTask(task, viewer) && !isTaskApprover(task, viewer.actor, viewer.canApprove)) {
    return { refusal: 'Esta tarea no está asignada a tu usuario.' };
  }
  const advances = target === 'EN_PROGRESO' || target === 'EN_REVISION' || target === 'COMPLETADA';
  if (advances && pendingDependencies(task, tasks).length)
    return { refusal: 'La tarea tiene dependencias pendientes.' };
  return { estado: target === 'COMPLETADA' && needsReview(task, viewer) ? 'EN_REVISION' : target };
}

/** Open, and due before that moment. One without a due date never is. */
export function isTaskOverdue(task: CrmTarea, moment: Date): boolean {
  const due = readTimestampMillis(task.fechaVencimiento);
  return due !== 0 && due < moment.getTime() && isOpenTaskState(task.estado);
}

export const countTicked = (checklist: CrmTareaChecklistItem[]) =>
  checklist.filter(({ completada }) => completada).length;

/** Whole percent; 0 for an empty list. */
export const checklistProgress = (checklist: CrmTareaChecklistItem[]) =>
  checklist.length ? Math.round((countTicked(checklist) * 100) / checklist.length) : 0;

export const actorName = ({ id, nombre }: CrmActor) => nombre || id || 'Usuario';

/** Lists can't hold the server's time, so the moment is the device's. */
export const historyEntry = (accion: string, actor: CrmActor, fecha: Date): CrmTareaHistorial => ({
  accion,
  actorId: actor.id,
  actorNombre: actorName(actor),
  fecha,
});
