import { arrayUnion } from 'firebase/firestore';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { distinctTexts } from '@/core/text/trimmedText';
import { readTimestampDate } from '@/core/time/timestamps';
import type { CrmActor, CrmUser, SaveTarget } from '@/supervision/crm/crmWriteContext';
import { notifyTaskAssignees } from '@/supervision/notifications/crmNotifications';
import { type CrmTaskForm, readChecklistText } from '@/supervision/tasks/taskForm';
import type { CrmTarea } from '@/supervision/tasks/taskRecords';
import { type RelationSources, relationChoices } from '@/supervision/tasks/taskRelations';
import { actorName, checklistProgress, historyEntry } from '@/supervision/tasks/taskRules';
import { taskDocument } from '@/supervision/tasks/taskService';

export interface TaskSaveInput extends RelationSources {
  users: CrmUser[];
  actor: CrmActor;
}

function describeRelation(
  { relacionTipo, relacionId, relacionNombre }: CrmTaskForm,
  sources: RelationSources,
) {
  if (relacionTipo === 'NINGUNA') return { relacionId: '', relacionNombre: '' };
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
  const nameOf = (id: string) => input.users.find((user) => user.id === id)?.nombre ?? id;
  const checklist = readChecklistText(checklistText, previous?.checklist ?? [], now);
  const isDone = form.estado === 'COMPLETADA';
  const progressWithoutChecklist = isDone ? 100 : (previous?.progreso ?? 0);
  const aprobadorIds = form.requiereAprobacion ? form.aprobadorIds : [];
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
    updatedAt: now,
    lastActionById: input.actor.id,
    lastActionByNombre: actorName(input.actor),
  };
}

/** Creates or changes the task, and notifies the assignees that it gained. */
export async function saveTask(
  form: CrmTaskForm,
  { id, stored }: SaveTarget<CrmTarea>,
  input: TaskSaveInput,
): Promise<void> {
  const { actor } = input;
  const now = new Date();
  const document = taskDocument(id);
  const fields = describeTask(form, stored, input, now);
  const creation = {
    createdById: actor.id,
    createdByNombre: actorName(actor),
    createdByRole: actor.role,
    createdAt: now,
    comentarios: [],
    historial: [historyEntry('Tarea creada', actor, now)],
  };
  await writeAtomically([
    stored
      ? {
          action: 'update',
          document,
          fields: {
            ...fields,
            historial: arrayUnion(historyEntry('Tarea actualizada', actor, now)),
          },
        }
      : { action: 'merge', document, fields: { ...fields, ...creation } },
  ]);

  const earlier = distinctTexts(stored?.responsableIds ?? []);
  const gained = form.responsableIds.filter((userId) => !earlier.includes(userId.trim()));
  notifyTaskAssignees(gained, { id, titulo: fields.titulo, prioridad: fields.prioridad }).catch(
    (error) =>
      console.error(
        `[crm_notificaciones] No se pudo notificar ${stored ? 'reasignación' : 'asignación'}:`,
        error,
      ),
  );
}
