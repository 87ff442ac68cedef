/*
 * Exercises the route services end to end against a test project: publishing, changing, deleting
 * and finding routes. A test lays out documents, signs in with the permissions it needs, calls a
 * service and then reads what was stored. Documents are laid out before the service runs, and
 * `fail` is set just before the call that it should disturb. Several services also write a
 * summary, client records and a day record for the seller, so one call is often checked in more
 * than one collection.
 */
import {
  disableNetwork,
  enableNetwork,
  getDoc,
  getDocFromCache,
  updateDoc,
  waitForPendingWrites,
} from 'firebase/firestore';
import { describe, expect, test, vi } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import { getActiveRouteForSeller } from '@/routes/services/activeSellerRoute';
import {
  deleteOptimizedRoute,
  keepOptimizedRouteClients,
  removeClientsFromRoutes,
  updateOptimizedRouteClients,
} from '@/routes/services/routeMaintenance';
import {
  guardarRutaGenerada,
  newRouteId,
  publicarRutaGenerada,
} from '@/routes/services/routePersistence';
import { FREED_CLIENT, NO_METRICS, type RutaOptimizada } from '@/routes/services/routeRecords';
import { routeDocument } from '@/routes/services/routeWrites';
import {
  callsOf,
  fail,
  forgetCalls,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

const DAY = '2026-03-23';

/**
 * The accent in the channel matters: it has to be folded before the day record can count it as
 * `distribucion`.
 */
const stops = (...ids: string[]) =>
  ids.map((id, index) => ({ id, codigo: id, canal: 'Distribución', orden: index + 1 }));

/**
 * Each id gives its own seller, which keeps the day records apart: route p on `DAY` belongs to
 * `v-p_2026-03-23`. `more` comes last and can replace any field.
 */
const aRoute = (id: string, ids: string[], more: Partial<RutaOptimizada> = {}) => ({
  id,
  nombre_ruta: 'NORTE',
  clientes_ordenados: stops(...ids),
  metricas: { ...NO_METRICS, km_totales: 9, total_clientes: ids.length },
  fecha_vigencia: DAY,
  vendedor_id: `v-${id}`,
  ...more,
});

/**
 * The clients hold the name that `aRoute` gives its routes, so they start out as assigned to it.
 */
const layOutClients = (ids: string[]) =>
  layOut(Object.fromEntries(ids.map((id) => [`clientes/${id}`, { codigo: id, ruta: 'NORTE' }])));

const moveTo = (ruta: string, ids: string[]) => ids.map((id) => ({ id, data: { ruta } }));

describe('A new route', () => {
  test('reaches its clients although one is deleted, one is older and one has no usable id', async () => {
    await layOut({ 'clientes/A': { codigo: 'A' }, 'clientes/antiguo': { codigo: 'B' } });
    await signInWith(['visitas:crear']);
    // A is found by its document name and B by the `codigo` of the document `antiguo`. BORRADO has
    // no document. The slashes in the last one would lead into a subcollection of client A.
    const ids = ['A', 'B', 'BORRADO', 'A/x/y'];
    // `_esResumen`, the undefined `zona` and the draft's own `id` must not reach the stored route;
    // the key filter below looks for all three.
    const route = aRoute('p', ids, { _esResumen: false, zona: undefined });
    const id = await publicarRutaGenerada({ route, clientUpdates: moveTo('NORTE', ids) });

    const saved = await stored(`rutas_optimizadas/${id}`);
    expect(saved).toMatchObject({ estado: 'activa', createdAt: expect.any(Date) });
    expect(Object.keys(saved ?? {}).filter((key) => /^(id|_|zona)/.test(key))).toEqual([]);
    expect(await stored(`rutas_optimizadas_resumen/${id}`)).toMatchObject({
      fecha_creacion: expect.any(Date),
      metricas: { total_clientes: 4 },
    });
    // The whole collection is compared, which also shows that no document was created for BORRADO.
    expect(await storedIn('clientes')).toEqual([
      { id: 'A', codigo: 'A', ruta: 'NORTE' },
      { id: 'antiguo', codigo: 'B', ruta: 'NORTE' },
    ]);
    // Publishing doesn't wait for the day record, so it has to be polled for.
    await expect
      .poll(() => stored(`kpi_ruta_diaria/v-p_${DAY}`))
      .toMatchObject({ totalVisitas: 4, distribucion: 4, potencial: 0, routeName: 'NORTE' });
  });

  test('that failed halfway is completed by the next attempt, and not written anew', async () => {
    // Too many clients to share one batch with the route, so a failure can fall between two
    // batches.
    const ids = Array.from({ length: 449 }, (_, index) => `G-${index}`);
    await layOutClients(ids);
    await signInWith(['visitas:crear']);
    const routeId = newRouteId();
    const publication = { routeId, route: aRoute('g', ids), clientUpdates: moveTo('GRANDE', ids) };
    vi.spyOn(console, 'error').mockReturnValue();
    await fail({ call: 'write', path: 'clientes/', how: 'refuse', status: 'PERMISSION_DENIED' });
    await expect(publicarRutaGenerada(publication)).rejects.toThrow(
      'No se pudo publicar la ruta en el sistema. El usuario actual no tiene permiso',
    );
    // The route is there although the call rejected: the refused batch came after the one that
    // held it.
    const first = await stored(`rutas_optimizadas/${routeId}`);
    expect(first).toBeDefined();

    await publicarRutaGenerada(publication);
    // Writing the route again would have given it a new `createdAt`. The transaction finds it
    // stored and leaves out the route and its summary, while the client updates are sent again.
    expect(await stored(`rutas_optimizadas/${routeId}`)).toEqual(first);
    expect(await stored('clientes/G-448')).toMatchObject({ ruta: 'GRANDE' });
  });

  test('is saved once when the answer is lost, and says so when it is too large', async () => {
    await signInWith(['visitas:crear']);
    const draft = aRoute('b', ['A'], { nombre_ruta: 'BORRADOR', vendedor_id: '0' });
    // The write takes effect but its answer never arrives. The route id is drawn once per call, so
    // a repeated transaction meets the same document instead of adding a second route.
    await fail({ call: 'write', path: 'rutas_optimizadas/', how: 'loseAnswer' });
    await guardarRutaGenerada(draft);
    const routes = await storedIn('rutas_optimizadas');
    expect(routes.filter(({ nombre_ruta }) => nombre_ruta === 'BORRADOR')).toHaveLength(1);

    vi.spyOn(console, 'error').mockReturnValue();
    // The route stays small; the wording of the refusal alone has to lead to the sentence about
    // the size.
    const message = 'Its size exceeds the maximum allowed size of 1,048,576 bytes.';
    await fail({
      call: 'write',
      path: 'rutas_optimizadas/',
      how: 'refuse',
      status: 'INVALID_ARGUMENT',
      message,
    });
    await expect(guardarRutaGenerada(draft)).rejects.toThrow(
      'No se pudo guardar la ruta en el sistema. La ruta supera el tamaño permitido por Firestore.',
    );
  });
});

describe('A new list of clients', () => {
  test('frees those who left, unless they have moved on, and assigns those who came', async () => {
    const route = aRoute('l', ['L1', 'L2', 'L3', 'BORRADO']);
    await layOut({ 'rutas_optimizadas/l': route, 'clientes/L4': { ruta: 'SIN RUTA' } });
    await layOutClients(['L1', 'L2', 'L3']);
    await signInWith(['visitas:editar']);
    // L3 stays, L4 comes, and L1, L2 and BORRADO leave. L2 is listed as untouched, so it keeps its
    // route although it is no longer on the list.
    const list = [...route.clientes_ordenados.slice(2, 3), { codigo: 'L4', nit: '9' }];
    await updateOptimizedRouteClients('l', route, list, {
      addedClientPatch: { vendedor: 'Ana' },
      routePatch: { venta_proyectada: 5 },
      untouchedClientIds: ['L2'],
    });

    expect(await stored('clientes/L1')).toMatchObject(FREED_CLIENT);
    expect(await stored('clientes/L2')).toEqual({ codigo: 'L2', ruta: 'NORTE' });
    expect(await stored('clientes/L4')).toEqual({ ruta: 'NORTE', vendedor: 'Ana' });
    // L3 keeps its positive `orden` of 3, while L4 has none and gets its position, 1 + 1 = 2. L4's
    // `id` is filled from `codigo`, and `nit` is dropped because it isn't a stored field of a
    // route entry.
    expect((await stored('rutas_optimizadas/l'))?.clientes_ordenados).toEqual([
      route.clientes_ordenados[2],
      { id: 'L4', codigo: 'L4', orden: 2 },
    ]);
    expect(await stored('rutas_optimizadas_resumen/l')).toMatchObject({
      venta_proyectada: 5,
      metricas: { total_clientes: 2, km_totales: 9 },
    });
  });

  test('changes no client when the route is gone', async () => {
    await layOutClients(['D1']);
    await signInWith(['visitas:editar']);
    // The empty list would free D1, but the route was never laid out, so the client has to stay as
    // it is.
    await expect(updateOptimizedRouteClients('d', aRoute('d', ['D1']), [])).rejects.toThrow(
      'La ruta ya no existe.',
    );
    expect(await stored('clientes/D1')).toMatchObject({ ruta: 'NORTE' });
  });

  test('waits on the device without a connection; a seller changes only the own list', async () => {
    const { id: vendedor_id } = await signInWith(['pedidos:crear', 'visitas:crear']);
    const [own, other] = [aRoute('s', ['S1'], { vendedor_id }), aRoute('t', ['S1'])];
    await layOut({ 'rutas_optimizadas/s': own, 'rutas_optimizadas/t': other });
    await layOutClients(['S1', 'S2']);
    const refused = { code: 'permission-denied' };
    // The first write is refused because the route has another seller, the second because `estado`
    // isn't part of the list, even on the seller's own route.
    await expect(updateOptimizedRouteClients('t', other, [])).rejects.toMatchObject(refused);
    await expect(updateDoc(routeDocument('s'), { estado: 'x' })).rejects.toMatchObject(refused);

    // Reading the route while online puts it in the device's cache, where the change made offline
    // is then looked up.
    await getDoc(routeDocument('s'));
    await disableNetwork(db);
    const onStored = vi.fn();
    // Not awaited: Firestore settles a write only when the server confirms it, which can't happen
    // offline. The cache shows the three clients at once, and `onStored` follows after the
    // reconnection.
    keepOptimizedRouteClients(own, stops('S1', 'S2', 'BORRADO'), vi.fn(), onStored);
    expect((await getDocFromCache(routeDocument('s'))).get('clientes_ordenados')).toHaveLength(3);
    await enableNetwork(db);
    await vi.waitFor(() => expect(onStored).toHaveBeenCalled());
    expect(await stored('rutas_optimizadas/s')).toMatchObject({ metricas: { total_clientes: 3 } });
    expect(await stored('clientes/S2')).toMatchObject({ ruta: 'NORTE' });
  });
});

test('A damaged route is deleted with its summary; its day record stays', async () => {
  const { metricas, ...route } = aRoute('x', ['X1', 'X2', 'BORRADO']);
  // The damage is a null entry and the absence of `metricas`. The call passes an empty client
  // list, so X1 can be freed only through the stored entries.
  await layOut({
    'rutas_optimizadas/x': { ...route, clientes_ordenados: [null, ...route.clientes_ordenados] },
    'rutas_optimizadas_resumen/x': { nombre_ruta: 'NORTE' },
    [`kpi_ruta_diaria/v-x_${DAY}`]: { visitasRealizadas: 2 },
  });
  await layOutClients(['X1', 'X2']);
  await signInWith(['visitas:eliminar']);
  await deleteOptimizedRoute('x', [], undefined, ['X2']);
  // Waits until the server has confirmed the writes that are still under way, before the results
  // are read.
  await waitForPendingWrites(db);

  expect(await stored('rutas_optimizadas/x')).toBeUndefined();
  expect(await stored('rutas_optimizadas_resumen/x')).toBeUndefined();
  expect(await stored('clientes/X1')).toMatchObject(FREED_CLIENT);
  expect(await stored('clientes/X2')).toMatchObject({ ruta: 'NORTE' });
  // The null entry isn't counted, which leaves 3 visits; the 2 visits already made are kept.
  expect(await stored(`kpi_ruta_diaria/v-x_${DAY}`)).toMatchObject({
    totalVisitas: 3,
    visitasRealizadas: 2,
  });
});

test('A closed shop leaves the open routes from a day on, and no client is written', async () => {
  // Every copy has the same `id` field, so the paths written below must come from the document
  // names.
  const ofAna = (more: Partial<RutaOptimizada>) =>
    aRoute('r', ['C-10 ', 'C-11'], { vendedor_id: 'ana', ...more });
  // `abierta` matches by seller and day. `conocida` has another seller and no day, and is reached
  // because the caller names it. `cerrada` counts as completed despite the space and the capital,
  // `pasada` lies one day too early, and `excluida` is held back by name. `vieja` is found by its
  // seller's name.
  await layOut({
    'rutas_optimizadas/abierta': ofAna({ vendedor_asignado: 'Ana' }),
    'rutas_optimizadas/conocida': ofAna({ vendedor_id: 'otro', fecha_vigencia: '' }),
    'rutas_optimizadas/cerrada': ofAna({ estado: ' Completada' }),
    'rutas_optimizadas/pasada': ofAna({ fecha_vigencia: '2026-03-22' }),
    'rutas_optimizadas/excluida': ofAna({}),
    'rutas/vieja': { vendedor_asignado: 'Ana', items: [{ nit: 'c-10' }, { id: 'Z', nota: 'a' }] },
  });
  await signInWith(['clientes:editar']);
  // Forgets the writes of the setup, so that the list below holds those of the service.
  await forgetCalls();
  const result = await removeClientsFromRoutes({
    clienteIds: ['c-10', ''],
    desdeFecha: DAY,
    vendedorTokens: ['ana', 'Ana'],
    rutasConocidas: [
      { id: 'conocida', source: 'optimized' },
      { id: 'borrada', source: 'legacy' },
    ],
    rutaExcluida: { id: 'excluida', source: 'optimized' },
  });

  expect(result).toEqual({ rutasActualizadas: 3 });
  const written = (await callsOf('write')).flatMap(({ paths }) => paths);
  // No path under `clientes/` appears, so the client records were left alone. The older route has
  // no summary to update.
  expect(written.filter((path) => !path.startsWith('kpi_')).sort()).toEqual([
    'rutas/vieja',
    'rutas_optimizadas/abierta',
    'rutas_optimizadas/conocida',
    'rutas_optimizadas_resumen/abierta',
    'rutas_optimizadas_resumen/conocida',
  ]);
  // C-11 moves up from 2 to 1. The client total follows the list, but the distance isn't computed
  // again.
  expect(await stored('rutas_optimizadas/abierta')).toMatchObject({
    clientes_ordenados: [{ id: 'C-11', orden: 1 }],
    metricas: { total_clientes: 1, km_totales: 9 },
  });
  expect((await stored('rutas/vieja'))?.items).toEqual([{ id: 'Z', nota: 'a', orden: 1 }]);
});

test("A seller's day has its published route, else the older one that was changed last", async () => {
  // The day is read from the first ten characters, so a time after it does no harm.
  const older = { vendedor_id: 'eva', estado: '', fecha: `${DAY}T08:00` };
  await layOut({
    'rutas_optimizadas/e1': { ...older, updatedAt: new Date(1000) },
    'rutas_optimizadas/e2': { ...older, createdAt: new Date(2000) },
    'rutas_optimizadas/e3': { ...older, estado: 'borrador', updatedAt: new Date(3000) },
    'rutas_optimizadas/e4': { vendedor_id: 'eva', fecha_vigencia: '2026-03-24', activa: true },
  });
  await signInWith([]);
  // e3 is the newest but a draft. Without `updatedAt`, e2 counts by its `createdAt` of 2000 and
  // beats e1 with 1000.
  expect(await getActiveRouteForSeller('eva', DAY)).toMatchObject({ id: 'e2' });
  // e4 was stored without clients or metrics; the reader fills in an empty list and zero metrics.
  expect(await getActiveRouteForSeller('eva', '2026-03-24')).toMatchObject({
    id: 'e4',
    clientes_ordenados: [],
    metricas: NO_METRICS,
  });
  expect(await getActiveRouteForSeller('eva', '2026-03-25')).toBeNull();
});
