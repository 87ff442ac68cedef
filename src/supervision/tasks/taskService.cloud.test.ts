/*
 * Runs task writes and notifications against a test cloud project and compares what is stored
 * afterwards. The tests lay out documents, sign in with chosen rights, act and read back. Lost
 * answers and parallel calls check that a write that runs again, or meets another, neither doubles
 * nor drops anything.
 */
import { expect, test } from 'vitest';
import {
  backfillTaskNotifications,
  deleteCommentNotifications,
  notifyTaskComment,
} from '@/supervision/notifications/crmNotifications';
import { saveTask } from '@/supervision/tasks/saveTask';
import { toTaskForm } from '@/supervision/tasks/taskForm';
import { readTask } from '@/supervision/tasks/taskRecords';
import {
  appendComment,
  rewriteComment,
  writeChecklistTick,
  writeTaskState,
} from '@/supervision/tasks/taskService';
import {
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

/**
 * The actor carries the signed-in user's id, which the laid-out tasks and comments refer to.
 */
const actorOf = ({ id }: { id: string }) => ({ id, nombre: 'Ana', role: '' });
const loseAnswer = () => fail({ call: 'write', path: 'crm_tareas', how: 'loseAnswer' });

test('a completion whose answer is lost makes one next occurrence', async () => {
  const actor = actorOf(await signInWith(['tareas:ver', 'tareas:crear']));
  await layOut({
    'crm_tareas/daily': {
      estado: 'PENDIENTE',
      responsableIds: [actor.id],
      recurrencia: 'DIARIA',
      fechaVencimiento: new Date('2026-06-10T17:00'),
    },
  });
  // Must be set up before the write. The completion is stored but its answer is lost; a second run
  // then finds `nextOccurrenceId` filled and creates no further task.
  await loseAnswer();
  // `canManage` is what lets the completion create the next occurrence; being the assignee alone
  // wouldn't.
  await writeTaskState('daily', 'COMPLETADA', {
    actor,
    canManage: true,
    canEdit: false,
    canDelete: false,
    canApprove: false,
  });

  const next = (await storedIn('crm_tareas')).filter(
    (task) => task.previousOccurrenceId === 'daily',
  );
  // A daily task moves from 10 to 11 June and keeps its 17:00. The array must match in length, so
  // a second occurrence would fail here.
  expect(next).toMatchObject([
    { estado: 'PENDIENTE', fechaVencimiento: new Date('2026-06-11T17:00') },
  ]);
  // One history entry even after a second run, because `changeTask` fixes the moment outside the
  // transaction and equal entries merge.
  expect(await stored('crm_tareas/daily')).toMatchObject({
    nextOccurrenceId: next[0]?.id,
    historial: [{ accion: 'Estado cambiado a Completada' }],
  });
});

test('ticks and comments at the same time all stay, each once', async () => {
  const actor = actorOf(await signInWith(['tareas:ver']));
  await layOut({
    'crm_tareas/busy': {
      responsableIds: [actor.id],
      checklist: ['a', 'b', 'c'].map((id) => ({ id, texto: id, completada: false })),
      comentarios: [
        { id: 'own', texto: 'antes', autorId: actor.id },
        { id: 'other', texto: 'ajeno', autorId: 'luis' },
      ],
    },
  });
  await loseAnswer();
  // If the write runs again, it finds the id 'new' among the comments and changes nothing.
  await appendComment('busy', { id: 'new', texto: 'nuevo' }, actor);
  // Three writes to one document at once: each must build on the others' result, or a tick or the
  // new text would be lost.
  await Promise.all([
    writeChecklistTick('busy', 'a', true, actor),
    writeChecklistTick('busy', 'c', true, actor),
    rewriteComment('busy', 'own', 'después', actor),
  ]);
  // Deleting somebody else's comment does nothing and raises no error; giving it another text
  // would throw.
  await rewriteComment('busy', 'other', null, actor);
  // Two of three ticks give 66.7, rounded to 67.
  expect(await stored('crm_tareas/busy')).toMatchObject({
    progreso: 67,
    comentarios: [{ texto: 'después' }, { texto: 'ajeno' }, { texto: 'nuevo' }],
  });
});

test('an edit keeps what its assignee did while the form stood open', async () => {
  const task = {
    titulo: 'Conteo',
    estado: 'PENDIENTE',
    responsableIds: ['luis'],
    checklist: [{ id: 'a', texto: 'Bodega', completada: false }],
  };
  await layOut({ 'crm_tareas/edited': task });
  // The task as the form saw it, before the tick and the completion below.
  const opened = readTask({ ...task, id: 'edited' });
  const actor = actorOf(await signInWith(['tareas:editar']));
  const may = { canManage: true, canEdit: true, canDelete: true, canApprove: true };
  await writeChecklistTick('edited', 'a', true, actor);
  await writeTaskState('edited', 'COMPLETADA', { actor, ...may });

  // Only the title differs from `opened`, so it is the only edit that `saveTask` lays over the
  // stored task.
  const form = { ...toTaskForm(opened), titulo: 'Conteo de bodega' };
  const input = { users: [], clients: [], opportunities: [], actor };
  await saveTask(form, { id: 'edited', stored: opened }, input);
  // State and tick come from the stored task, and progress is worked out again from the checklist:
  // 1 of 1 is 100.
  expect(await stored('crm_tareas/edited')).toMatchObject({
    titulo: 'Conteo de bodega',
    estado: 'COMPLETADA',
    progreso: 100,
    checklist: [{ id: 'a', completada: true }],
  });
});

test('two backfills announce each open task once, and none that the user has heard of', async () => {
  const { id } = await signInWith([]);
  // 'known' has only a comment notification, which is enough for the user to have heard of it;
  // 'closed' is cancelled and so not open.
  await layOut({
    'crm_tareas/open': { responsableIds: [id], prioridad: 'BAJA' },
    'crm_tareas/closed': { responsableIds: [id], estado: 'CANCELADA' },
    'crm_tareas/known': { responsableIds: [id] },
    'crm_notificaciones/comment': {
      userId: id,
      tipo: 'COMENTARIO',
      entidadTipo: 'TAREA',
      entidadId: 'known',
    },
  });
  // Both run at once, so neither can count on seeing the other's notification beforehand.
  await Promise.all([backfillTaskNotifications(id), backfillTaskNotifications(id)]);
  expect(
    (await storedIn('crm_notificaciones')).filter(({ tipo }) => tipo === 'TAREA'),
  ).toMatchObject([
    {
      userId: id,
      entidadId: 'open',
      prioridad: 'BAJA',
      mensaje: 'Se te ha asignado la tarea: "Sin título"',
    },
  ]);
});

test('a comment reaches everybody but its author, who can take it back', async () => {
  const { id } = await signInWith(['tareas:ver']);
  const comment = {
    taskId: 't',
    taskTitulo: 'Conteo',
    autorId: id,
    autorNombre: 'Ana',
    comentario: 'x'.repeat(81),
    comentarioId: 'k',
  };
  const sent = async () =>
    (await storedIn('crm_notificaciones')).filter(({ comentarioId }) => comentarioId === 'k');
  // Ids are compared without case or outer blanks: the first is the author, the two spellings of
  // luis are one person and the empty one is dropped, which leaves 1.
  expect(await notifyTaskComment([id.toUpperCase(), 'luis', ' luis ', ''], comment)).toBe(1);
  // The comment has 81 characters, one more than the message quotes, so it ends in an ellipsis.
  expect(await sent()).toMatchObject([
    { userId: 'luis', mensaje: `Ana comentó en "Conteo": ${'x'.repeat(80)}…` },
  ]);
  // Taken back by task, comment and author together.
  await deleteCommentNotifications('t', 'k', id);
  expect(await sent()).toEqual([]);
});
