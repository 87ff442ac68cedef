/*
 * Checks the rules for changing a task's state, the summary counts and the reading of checklist
 * lines, on plain values without a store. `readTask` completes the partial tasks, so a case states
 * only the fields that matter to it.
 */
import { expect, test } from 'vitest';
import { readChecklistText } from '@/supervision/tasks/taskForm';
import { type CrmTarea, readTask } from '@/supervision/tasks/taskRecords';
import { decideTaskState, type TaskPermissions } from '@/supervision/tasks/taskRules';
import { summarizeTasks } from '@/supervision/tasks/taskSummary';
import type { TaskState } from '@/supervision/tasks/taskVocabulary';

/**
 * The refusals are compared word for word with those of `decideTaskState`.
 */
const NOT_MINE = { refusal: 'Esta tarea no está asignada a tu usuario.' };
const BLOCKED = { refusal: 'La tarea tiene dependencias pendientes.' };
const mine = { responsableIds: ['ana'] };
const reviewed = { ...mine, requiereAprobacion: true };

// Each row holds a title, the task's fields, the rights granted, the state wished for and the
// expected result.
test.each<[string, Partial<CrmTarea>, Partial<TaskPermissions>, TaskState, object]>([
  [
    'a namesake is no assignee',
    { responsableIds: ['otra'], responsableNombres: ['Ana Ruiz'] },
    {},
    'EN_PROGRESO',
    NOT_MINE,
  ],
  [
    'a name counts where no ids are stored',
    { responsableNombres: ['ana ruiz'] },
    {},
    'EN_PROGRESO',
    { estado: 'EN_PROGRESO' },
  ],
  [
    "completing goes to another's review",
    { ...reviewed, aprobadorIds: ['jefa'] },
    { canApprove: true },
    'COMPLETADA',
    { estado: 'EN_REVISION' },
  ],
  [
    'a named approver needs the right too',
    { ...reviewed, aprobadorIds: ['ana'] },
    {},
    'COMPLETADA',
    { estado: 'EN_REVISION' },
  ],
  [
    'the right is enough where nobody is named',
    { requiereAprobacion: true },
    { canApprove: true },
    'COMPLETADA',
    { estado: 'COMPLETADA' },
  ],
  [
    'a deleted dependency blocks',
    { ...mine, dependenciaIds: ['done', 'gone'] },
    {},
    'COMPLETADA',
    BLOCKED,
  ],
  [
    'a completed one does not',
    { ...mine, dependenciaIds: ['done'] },
    {},
    'COMPLETADA',
    { estado: 'COMPLETADA' },
  ],
  [
    'pausing is never blocked',
    { ...mine, dependenciaIds: ['gone'] },
    {},
    'PAUSADA',
    { estado: 'PAUSADA' },
  ],
])('%s', (_, task, rights, target, expected) => {
  const actor = { id: 'ana', nombre: 'Ana Ruiz', role: '' };
  // Rights start out denied, so a row passes only through those it grants or through being
  // assigned.
  const viewer = {
    actor,
    canManage: false,
    canEdit: false,
    canDelete: false,
    canApprove: false,
    ...rights,
  };
  // The only other task there is: 'gone' isn't in this list and so stands for a deleted
  // dependency.
  const others = [readTask({ id: 'done', estado: 'COMPLETADA' })];
  expect(decideTaskState(readTask(task), target, viewer, others)).toEqual(expected);
});

test('alerts are open tasks in review or due within a day', () => {
  const now = new Date('2026-06-10T10:00');
  const due = (hours: number, estado = 'PENDIENTE') => ({
    estado,
    fechaVencimiento: new Date(now.getTime() + hours * 3_600_000),
  });
  // The last entry has an unreadable checklist and neither state nor due date; it must still count
  // as a pending task.
  const tasks = [
    due(-1),
    due(24),
    due(25),
    due(90, 'EN_REVISION'),
    due(-1, 'COMPLETADA'),
    { checklist: 'rota' },
  ];
  // Pending is the six less the completed one. The alerts are the tasks due at -1 and 24 hours and
  // the one in review; 25 hours is just too late. The completed task is past its date but not
  // overdue.
  expect(summarizeTasks(tasks.map(readTask), now)).toEqual({
    total: 6,
    pending: 5,
    overdue: 1,
    review: 1,
    completed: 1,
    alerts: 3,
  });
});

test('checklist lines keep id and tick by their text, and a repeated line is an item of its own', () => {
  const earlier = [
    { id: 'a', texto: 'Contar', completada: true },
    { id: 'b', texto: 'Informar', completada: false },
  ];
  // Matching ignores case and outer blanks, and the earlier item's id goes with it. CONTAR uses up
  // item a with its tick, so the second contar starts unticked under a new id that begins with the
  // given moment, 7 ms.
  expect(readChecklistText('Informar\n\n CONTAR \ncontar', earlier, new Date(7))).toEqual([
    { id: 'b', texto: 'Informar', completada: false },
    { id: 'a', texto: 'CONTAR', completada: true },
    { id: '7-2', texto: 'contar', completada: false },
  ]);
});
