/*
 * Turns the task form into stored fields, writes them and then notifies the assignees gained. A
 * new task is written with its first history entry; an existing one goes through `changeTask`,
 * which reads the stored task again so that the edits land on its present state. Both paths share
 * `describeTask`, which derives names, progress and the completion moment.
 */
import { changedFields } from '@/core/documents/changedFields';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { distinctTexts } from '@/core/text/trimmedText';
import { readTimestampDate } from '@/core/time/timestamps';
import type { CrmActor, CrmUser, SaveTarget } from '@/supervision/crm/crmWriteContext';
import { notifyTaskAssignees } from '@/supervision/notifications/crmNotifications';
import { type CrmTaskForm, readChecklistText, toTaskForm } from '@/supervision/tasks/taskForm';
import type { CrmTarea } from '@/supervision/tasks/taskRecords';
import { type RelationSources, relationChoices } from '@/supervision/tasks/taskRelations';
import { actorName, checklistProgress, historyEntry } from '@/supervision/tasks/taskRules';
import { changeTask, taskDocument } from '@/supervision/tasks/taskService';

export interface TaskSaveInput extends RelationSources {
  users: CrmUser[];
  actor: CrmActor;
}

function describeRelation(
  { relacionTipo, relacionId, relacionNombre }: CrmTaskForm,
  sources: RelationSources,
) {
  // Drops an id or name left in the form from a kind chosen earlier.
  if (relacionTipo === 'NINGUNA') return { relacionId: '', relacionNombre: '' };
  // The listed record's present name wins. A free reference, or an id that is no longer listed,
  // keeps the name in the form.
  const chosen = relationChoices(relacionTipo, sources)?.find(({ id }) => id === relacionId);
  return { relacionId: relacionId.trim(), relacionNombre: (chosen?.name ?? relacionNombre).trim() };
}

/** The state is stored as chosen: the form applies neither dependencies nor approval. */
function describeTask(
  form: CrmTaskForm,
  previous: CrmTarea | null,
  input: TaskSaveInput,
  now: Date,
) {
  const { checklistText, ...chosen } = form;
  // An unknown user is named by the id, so the names stay in step with the ids, place by place.
  const nameOf = (id: string) => input.users.find((user) => user.id === id)?.nombre ?? id;
  const checklist = readChecklistText(checklistText, previous?.checklist ?? [], now);
  const isDone = form.estado === 'COMPLETADA';
  // Counts only where the checklist is empty; otherwise the ticks decide, so 1 of 3 gives 33.
  const progressWithoutChecklist = isDone ? 100 : (previous?.progreso ?? 0);
  // Approvers left in the form are dropped when no approval is required, or `liveTasks` would
  // still list the task for them.
  const aprobadorIds = form.requiereAprobacion ? form.aprobadorIds : [];
  // The raw form values come first so that the trimmed and derived ones below replace them.
  return {
    ...chosen,
    ...describeRelation(form, input),
    titulo: form.titulo.trim(),
    descripcion: form.descripcion.trim(),
    evidencia: form.evidencia.trim(),
    responsableNombres: form.responsableIds.map(nameOf),
    aprobadorIds,
    aprobadorNombres: aprobadorIds.map(nameOf),
    fechaInicio: readTimestampDate(form.fechaInicio),
    fechaVencimiento: readTimestampDate(form.fechaVencimiento),
    checklist,
    progreso: checklist.length ? checklistProgress(checklist) : progressWithoutChecklist,
    completedAt: isDone ? (previous?.completedAt ?? now) : null,
    lastActionById: input.actor.id,
    lastActionByNombre: actorName(input.actor),
  };
}

async function createTask(form: CrmTaskForm, id: string, input: TaskSaveInput): Promise<void> {
  const { actor } = input;
  const now = new Date();
  const fields = {
    ...describeTask(form, null, input, now),
    createdById: actor.id,
    createdByNombre: actorName(actor),
    createdByRole: actor.role,
    createdAt: now,
    updatedAt: now,
    comentarios: [],
    historial: [historyEntry('Tarea creada', actor, now)],
  };
  await writeAtomically([{ action: 'merge', document: taskDocument(id), fields }]);
}

/**
 * Creates the task, or lays what was changed in the form since it opened on `stored` over the task as it is by now.
 * Notifies the assignees that it gained.
 */
export async function saveTask(
  form: CrmTaskForm,
  { id, stored }: SaveTarget<CrmTarea>,
  input: TaskSaveInput,
): Promise<void> {
  if (stored) {
    // Compared with the form as it was when opened, not with the task as it is now, so changes by
    // others don't pass for edits.
    const edits = changedFields(form, toTaskForm(stored));
    // Untouched fields take their present value: a task completed while the form stood open stays
    // completed when only its title was edited.
    await changeTask(id, input.actor, (task, now) => ({
      accion: 'Tarea actualizada',
      fields: describeTask({ ...toTaskForm(task), ...edits }, task, input, now),
    }));
  } else {
    await createTask(form, id, input);
  }

  // A new task has no earlier assignees, so everyone chosen counts as gained.
  const earlier = distinctTexts(stored?.responsableIds ?? []);
  const gained = form.responsableIds.filter((userId) => !earlier.includes(userId.trim()));
  const { prioridad } = form;
  // Not awaited: the task is already written, so a failed notification is logged and doesn't make
  // the save fail.
  notifyTaskAssignees(gained, { id, titulo: form.titulo.trim(), prioridad }).catch((error) =>
    console.error(
      `[crm_notificaciones] No se pudo notificar ${stored ? 'reasignación' : 'asignación'}:`,
      error,
    ),
  );
}
