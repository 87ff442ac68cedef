/*
 * Plays a seller's route changes against a local cloud project and compares the screen, the
 * messages and the stored documents. The first two tests start from planned routes for today and
 * tomorrow that share a name, and cover a refused write and a spell without signal. The last one
 * has no planned route for today, so the older day route is changed instead. Waiting work is seen
 * through the storage keys of the device queues.
 */
import { act, waitFor } from '@testing-library/react';
import { disableNetwork, enableNetwork } from 'firebase/firestore';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { todayLocalISODate, toISODateString } from '@/core/calendar/calendarDates';
import { db } from '@/core/cloud/cloudClient';
import { listScopedKeys } from '@/core/storage/scopedStorage';
import { readCandidate } from '@/seller/day-route/sellerRouteCandidates';
import { aClient } from '@/testing/sampleRecords';
import { openSellerDay } from '@/testing/sellerDay';
import {
  fail,
  layOut,
  removeDocuments,
  signInWith,
  stored,
} from '../../../local-cloud/testing/testProject';

const TODAY = todayLocalISODate();
const dayFromToday = (days: number) => toISODateString(new Date(Date.now() + days * 86_400_000));
const clientes = ['C-1', 'C-2', 'C-8', 'C-9'].map((codigo) => aClient({ codigo, nombre: codigo }));
const entries = (...codes: string[]) => codes.map((id) => ({ id, codigo: id }));
/**
 * Every planned route has the same name, which matters when a client leaves one and still stands
 * on another.
 */
const planned = (fecha: string, ...codes: string[]) => ({
  nombre_ruta: 'Centro',
  vendedor_id: 'ven-01',
  fecha,
  fecha_vigencia: fecha,
  activa: true,
  clientes_ordenados: entries(...codes),
});
/**
 * An emptied queue removes its key, so an empty result means that no work waits.
 */
const queueKeys = () => listScopedKeys('vendedor_');

beforeAll(async () => {
  await signInWith(['pedidos:crear', 'visitas:crear'], { id: 'ven-01' });
  // The id goes into the document's path and is left out of its fields.
  await layOut(Object.fromEntries(clientes.map(({ id, ...client }) => [`clientes/${id}`, client])));
});
afterEach(() => vi.restoreAllMocks());

async function openPlannedDay() {
  const routes = {
    hoy: planned(TODAY, 'C-1', 'C-2'),
    luego: planned(dayFromToday(1), 'C-1', 'C-8', 'C-9'),
  };
  await layOut({ 'rutas_optimizadas/hoy': routes.hoy, 'rutas_optimizadas/luego': routes.luego });
  // The screen gets the same routes that were stored. Today's comes first and serves as the active
  // one.
  const history = Object.entries(routes).map(([id, route]) => readCandidate({ ...route, id }));
  return openSellerDay({
    selectedDate: TODAY,
    clientes,
    vendorActiveRoute: history[0],
    vendorRouteHistory: history,
  });
}

test('a refused addition is taken back and promises nothing', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { result, told } = await openPlannedDay();
  // Only writes to today's route are refused.
  await fail({
    call: 'write',
    path: 'rutas_optimizadas/hoy',
    how: 'refuse',
    status: 'PERMISSION_DENIED',
  });
  await act(() => result.current.handleAddClientToTodayRoute('C-9'));
  await waitFor(() =>
    expect(told.at(-1)).toBe('error: No se pudo agregar el cliente a la ruta del día.'),
  );
  // Back to C-1 and C-2: C-9 was shown at first and then taken off.
  await waitFor(() => expect(result.current.totalVisitas).toBe(2));
  // The refusal also drops the queued cleanup, which would otherwise wait to take C-9 off
  // tomorrow's route.
  expect(queueKeys()).toEqual([]);
});

test('changes and no-sales without signal count at once, and none undoes another when it is back', async () => {
  const { result, told } = await openPlannedDay();
  // Both are needed: the app's own code asks `navigator.onLine`, while `disableNetwork` holds back
  // Firestore itself.
  const signal = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await disableNetwork(db);
  // All three start together and C-9 comes twice, yet each client may be listed only once and no
  // addition may overwrite another.
  await act(() =>
    Promise.all(['C-9', 'C-9', 'C-8'].map(result.current.handleAddClientToTodayRoute)),
  );
  // This drops the cleanup that C-8's addition queued, so C-8 has to stay on tomorrow's route.
  await act(() =>
    result.current.handleRemoveClientFromTodayRoute('C-8', { skipConfirmation: true }),
  );
  expect(result.current.selectedClientId).toBe('');
  // C-2 stays on the route as a visit without a sale, while the closed business C-1 leaves it.
  for (const [code, reason] of Object.entries({
    'C-2': 'SIN DINERO',
    'C-1': 'Negocio - acabado',
  })) {
    act(() => result.current.setSelectedClientId(code));
    await act(() => result.current.handleSaveNoSale(reason, ''));
  }
  expect(result.current.routeWithStatus).toMatchObject([
    { clienteId: 'C-2', visitStatus: { status: 'NO VENTA' } },
    { clienteId: 'C-9', visitStatus: { status: 'POR VISITAR' } },
  ]);
  // One of the two clients left on the route has been dealt with, hence 50.
  expect(result.current).toMatchObject({
    porcentajeProgreso: 50,
    hasNoVentaToday: true,
    currentScreen: 'RUTA',
  });
  // These are keys, one for each queue in use, and not entries.
  expect(queueKeys()).toHaveLength(2);
  // The office renames the client while the device's change still waits; that change must not
  // bring the old name back.
  await layOut({ 'clientes/C-1': { codigo: 'C-1', nombre: 'Renamed by the office' } });

  // The mocked signal fires no event by itself, so `online` is sent by hand, after Firestore has
  // its network again.
  signal.mockRestore();
  await enableNetwork(db);
  window.dispatchEvent(new Event('online'));
  await waitFor(() => expect(queueKeys()).toEqual([]));
  expect(await stored('rutas_optimizadas/hoy')).toMatchObject({
    clientes_ordenados: entries('C-2', 'C-9'),
  });
  // C-1 is gone because the business closed and C-9 because it moved to today; only C-8 is left.
  expect(await stored('rutas_optimizadas/luego')).toMatchObject({
    clientes_ordenados: entries('C-8'),
  });
  expect(await stored(`clientes_visitas/NO_VENTA__${TODAY}__ven-01__C-2`)).toMatchObject({
    motivo: 'SIN DINERO',
    estado: 'Finalizada',
  });
  expect(await stored('clientes/C-2')).toMatchObject({ last_order_status: 'Sin venta' });
  expect(await stored('clientes/C-1')).toMatchObject({
    nombre: 'Renamed by the office',
    activo: false,
    ruta: 'SIN RUTA',
  });
  // Still on tomorrow's route, which has the same name.
  expect(await stored('clientes/C-8')).toMatchObject({ ruta: 'Centro' });
  expect(told.filter((text) => !text.startsWith('success'))).toEqual([]);
});

test('a day route is changed in the list that it has, and only with signal', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // A planned route for today would be found first, and the day route would never be touched.
  await removeDocuments('rutas_optimizadas/hoy');
  const today = { vendedor_id: 'ven-01', fecha: TODAY, items: entries('C-1') };
  // Without an `estado`, `visitado` decides, so this entry isn't pending and has to stay on
  // yesterday's route.
  const visited = { id: 'C-9', visitado: true };
  await layOut({
    'rutas_optimizadas/luego': planned(dayFromToday(1), 'C-8'),
    'rutas/hoy': today,
    'rutas/ayer': { ...today, fecha: dayFromToday(-1), items: [...entries('C-2'), visited] },
  });
  const vendorActiveRoute = readCandidate({ ...today, id: 'hoy', _routeSource: 'legacy' });
  const { result, told } = openSellerDay({ selectedDate: TODAY, clientes, vendorActiveRoute });
  await waitFor(() => expect(result.current.pendingVisits).toMatchObject([{ cliente_id: 'C-2' }]));

  await act(() => result.current.handleMoveToToday(result.current.pendingVisits));
  await act(() => result.current.handleAddClientToTodayRoute('C-8'));
  // The cleanup runs after the addition has been answered, so the check of tomorrow's route has to
  // wait for it.
  await waitFor(() => expect(queueKeys()).toEqual([]));
  await act(() =>
    result.current.handleRemoveClientFromTodayRoute('C-1', { skipConfirmation: true }),
  );
  expect(result.current.routeWithStatus.map(({ clienteId }) => clienteId)).toEqual(['C-2', 'C-8']);
  // The list is still `items`, the field in which the route was laid out.
  expect(await stored('rutas/hoy')).toMatchObject({ items: entries('C-2', 'C-8') });
  expect(await stored('rutas/ayer')).toMatchObject({ items: [visited] });
  expect(await stored('rutas_optimizadas/luego')).toMatchObject({ clientes_ordenados: [] });

  // A day route is read from the server before it changes, so without signal the addition fails
  // instead of waiting.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await act(() => result.current.handleAddClientToTodayRoute('C-9'));
  expect(told.at(-1)).toBe('error: No se pudo agregar el cliente a la ruta del día.');
});
