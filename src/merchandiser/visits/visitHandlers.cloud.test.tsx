/*
 * Runs the booking and closing of visits through the handlers, and once through the scheduling
 * service directly, then checks the stored documents, the answers and the client list in memory.
 * Signing in and the alert dialog are set up once, while the collections are emptied and the
 * client is laid out again before each test. Within the closing test the calls build on each
 * other, so their order matters.
 */
import { act, render, renderHook, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import { AlertModal } from '@/core/messages/AlertModal';
import type { Cliente } from '@/core/records/cliente';
import { useMerchandiserVisitHandlers } from '@/merchandiser/visits/visitHandlers';
import { scheduleMerchandiserVisit } from '@/routes/services/merchandiserVisits';
import {
  fail,
  layOut,
  removeDocuments,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

const VISITS = 'clientes_visitas';
const ACTIVITIES = 'crm_actividades';
const LOG = 'clientes_comentarios';

/** An older client: the document's id isn't the code. */
const client: Cliente = {
  id: 'a1b2',
  codigo: 'C-1',
  nombre: 'Ana',
  nombre_negocio: 'Tienda La 15',
  ruta: 'Norte',
  mercaderista_visita_motivo: 'Pidió ayuda',
};

/**
 * Gives the handlers a small app context with real state for the clients, so that a change they
 * make shows up in the returned list after the next render.
 */
function useHandlers(category: string) {
  const [clientes, establecerClientes] = useState([client]);
  const app = {
    sesion: { user: 'u-1' },
    categoriaRol: category,
    clientes,
    establecerClientes,
    currentActor: () => ({ actorId: 'u-1', actorName: 'Laura' }),
    resolveActorName: (id: string) => (id === 'm-1' ? 'Paula Rincón' : id),
  };
  // The double cast lets this partial object pass as the whole context; a handler that began to
  // read another field would find undefined here.
  const handlers = useMerchandiserVisitHandlers(app as object as AppHandlerContext);
  return { ...handlers, clientes };
}

beforeAll(async () => {
  await signInWith(
    ['visitas:crear', 'visitas:editar', 'visitas:finalizar', 'clientes:agregar_comentarios'],
    { id: 'u-1' },
  );
  // The photo warning at the end of the booking test is read from this dialog.
  render(<AlertModal />);
});

beforeEach(async () => {
  for (const collection of [VISITS, ACTIVITIES, LOG]) {
    const left = await storedIn(collection);
    // Removed by id, one collection after the other, and skipped when there is nothing to remove.
    if (left.length) await removeDocuments(...left.map(({ id }) => `${collection}/${id}`));
  }
  await layOut({ 'clientes/a1b2': { ...client, id: undefined } });
});

test('a visit is booked with its activity, and the client no longer asks for one', async () => {
  const { result } = renderHook(() => useHandlers('admin'));
  // A text file in place of a picture: its upload is meant to fail while the booking still
  // succeeds.
  const photo = new File(['x'], 'mi foto.txt', { type: 'text/plain' });
  // The empty hour is expected to be stored as 00:00, and the comment without its outer spaces.
  const book = () =>
    result.current.onSaveVisit('m-1', 'C-1', '2026-06-12', '', 'Surtir', ' Llevar afiches ', photo);
  expect(await act(book)).toBe(true);

  const [visit] = await storedIn(VISITS);
  expect(visit).toMatchObject({
    clienteCodigo: 'C-1',
    clienteNombre: 'Tienda La 15',
    fecha: '2026-06-12',
    hora: '00:00',
    estado: 'Pendiente',
    tipo: 'Mercaderista',
    comentario: 'Llevar afiches',
    mercaderistaNombre: 'Paula Rincón',
    usuario: 'Laura',
    asignadoPorRol: 'admin',
    origenAsignacion: 'ADMIN',
    ruta: 'Norte',
  });
  // Day and hour become one moment at UTC-5, so midnight on 12 June is 05:00 UTC. The array match
  // also fixes the number of activities at one.
  expect(await storedIn(ACTIVITIES)).toMatchObject([
    {
      visitaId: visit?.id,
      descripcion:
        'Visita programada por Laura para ser realizada por Paula Rincón. Comentario: Llevar afiches',
      fecha: new Date('2026-06-12T00:00:00-05:00'),
      completada: false,
    },
  ]);
  expect(await stored('clientes/a1b2')).toMatchObject({ mercaderista_visita_motivo: '' });
  expect(result.current.clientes[0]?.mercaderista_visita_motivo).toBe('');
  // The photo wasn't taken: that is what has to be read at the end.
  await screen.findByText(/imagen subida error/i);
});

test('a visit that can not be booked leaves nothing behind', async () => {
  // The calls fail at different points: the empty day at the check for required fields, C-404 at
  // the client lookup, and "mañana" only in the scheduling service.
  const { result } = renderHook(() => useHandlers('vendedor'));
  const book = (code: string, day: string) =>
    act(() => result.current.onSaveVisit('m-1', code, day, '09:30', 'Surtir', ''));
  expect(await book('C-1', '')).toBe(false);
  expect(await book('C-404', '2026-06-12')).toBe(false);
  expect(await book('C-1', 'mañana')).toBe(false);
  // With the activity's write refused, the visit must not be left behind on its own.
  await fail({ call: 'write', path: ACTIVITIES, how: 'refuse', status: 'PERMISSION_DENIED' });
  expect(await book('C-1', '2026-06-12')).toBe(false);
  expect(await storedIn(VISITS)).toEqual([]);
});

test('who books a visit anew does not take it over', async () => {
  await layOut({
    [`${VISITS}/v-1`]: { usuario: 'Carlos', usuarioId: 'u-9', origenAsignacion: 'vendedor' },
  });
  // No actor is passed, so the updater is expected to be named "CRM", like the assignment source,
  // while Carlos stays the one who booked it.
  await scheduleMerchandiserVisit({
    cliente: client,
    fecha: '2026-06-12',
    hora: '09:30:45',
    existingVisitId: 'v-1',
    assignmentSource: 'CRM',
    visitStatus: 'Finalizada',
  });
  expect(await stored(`${VISITS}/v-1`)).toMatchObject({
    hora: '09:30',
    usuario: 'Carlos',
    asignadoPorId: 'u-9',
    origenAsignacion: 'vendedor',
    updatedByNombre: 'CRM',
  });
  // A visit scheduled as finished gets an activity that is already completed.
  expect(await storedIn(ACTIVITIES)).toMatchObject([{ visitaId: 'v-1', completada: true }]);
});

// One run finds an activity through its visitaId and extends its description; the other finds none
// and has one created. Both must end with exactly one.
test.each([
  ['its activity', { visitaId: 'v-1', tipo: 'VISITA', descripcion: 'Surtir' }, /^Surtir\n\nResul/],
  ['a new activity', null, /^Resultado de la visita: Todo lleno$/],
])('a report closes the visit with %s', async (_, activity, description) => {
  await layOut({ [`${VISITS}/v-1`]: { clienteCodigo: 'C-1', estado: 'En Proceso' } });
  if (activity) await layOut({ [`${ACTIVITIES}/a-1`]: activity });
  const { result } = renderHook(() => useHandlers('mercaderista'));
  const complete = (visitId: string, report = ' Todo lleno ') =>
    act(() => result.current.onCompleteVisit(visitId, report, 'C-1', 'Tienda La 15'));

  // An unknown visit fails as a whole, which the empty log on the next line proves.
  expect(await complete('v-404')).toBe(false);
  expect(await storedIn(LOG)).toEqual([]);
  expect(await complete('v-1')).toBe(true);
  // A second press after a lost answer, and a colleague's report on the same visit.
  expect(await complete('v-1')).toBe(true);
  // Another text on a closed visit is refused, and the checks below expect the first report to
  // stand.
  expect(await complete('v-1', 'Cerrado')).toBe(false);
  expect(await stored(`${VISITS}/v-1`)).toMatchObject({
    estado: 'Finalizada',
    comentario: 'Todo lleno',
    imageUrl: null,
    completedById: 'u-1',
  });
  expect(await storedIn(ACTIVITIES)).toMatchObject([
    { completada: true, descripcion: expect.stringMatching(description) },
  ]);
  // The array match compares lengths too, so a second entry from the repeated press would fail
  // here.
  expect(await storedIn(LOG)).toMatchObject([
    { origen: 'VISITA_MERCADERISTA', comentario: 'Todo lleno', usuarioId: 'u-1' },
  ]);
  // Only the form of the day is checked, so the result doesn't depend on when the test runs.
  const day = expect.stringMatching(/^\d{4}-\d\d-\d\d$/);
  // The handler was given C-1, yet the document a1b2 must change: its id is looked up in the
  // client list.
  expect(await stored('clientes/a1b2')).toMatchObject({ ultimo_visita: day });
  expect(result.current.clientes[0]?.ultimo_visita).toEqual(day);
});
