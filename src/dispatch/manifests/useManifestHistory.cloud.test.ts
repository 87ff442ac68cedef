import { act, cleanup, configure, renderHook, waitFor } from '@testing-library/react';
import { setLogLevel } from 'firebase/firestore';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  type ManifestHistoryOptions,
  useManifestHistory,
} from '@/dispatch/manifests/useManifestHistory';
import {
  callsOf,
  fail,
  layOut,
  removeDocuments,
  signInWith,
  storedIn,
} from '../../../local-cloud/testing/testProject';

setLogLevel('silent');
configure({ asyncUtilTimeout: 4000 });

const RUNNING = { estado: 'EN_CURSO' };

/** Manifests m01, m02 and so on, a day apart. */
const manifests = (from: number, to: number) =>
  Object.fromEntries(
    Array.from({ length: to - from + 1 }, (_, index) => {
      const number = from + index;
      // The close is what stores the money collected.
      const state = number % 10 ? { estado: 'FINALIZADO', recaudoTotal: 1000 } : RUNNING;
      const fecha = new Date(2026, 0, number);
      const id = `m${String(number).padStart(2, '0')}`;
      return [`manifiestos_entrega/${id}`, { fecha, ...state }];
    }),
  );

const open = (options: Partial<ManifestHistoryOptions> = {}) =>
  renderHook((props) => useManifestHistory(props), {
    initialProps: { habilitado: true, ...options },
  }).result;
type Feed = ReturnType<typeof open>;
const idsOf = ({ current }: Feed) => current.manifiestos.map(({ id }) => id);
const idsDown = (from: number, to: number) =>
  Object.keys(manifests(to, from))
    .map((path) => path.slice(-3))
    .reverse();

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Each person has a feed of their own.
  await signInWith(['entregas:ver']);
  const before = await storedIn('manifiestos_entrega');
  await removeDocuments(...before.map(({ id }) => `manifiestos_entrega/${id}`));
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

test('the newest manifests are live, older ones come by page, and none is lost or doubled', async () => {
  await layOut(manifests(1, 65));
  const feed = open();
  expect(feed.current).toMatchObject({ cargando: true, manifiestos: [] });
  await waitFor(() => expect(feed.current.cargando).toBe(false));
  expect(idsOf(feed)).toEqual(idsDown(65, 36));
  expect(feed.current).toMatchObject({
    resumen: { total: 65, finalizados: 59, enCurso: 6, recaudo: 59_000 },
    hayMas: true,
    error: '',
  });

  await fail({ call: 'read', path: 'manifiestos_entrega', how: 'refuse' });
  await act(() => expect(feed.current.asegurarCantidad(31)).rejects.toThrow());
  expect(feed.current.error).toBe('No fue posible cargar la página solicitada del historial.');
  await act(() =>
    Promise.all([feed.current.asegurarCantidad(31), feed.current.asegurarCantidad(40)]),
  );
  expect(idsOf(feed)).toEqual(idsDown(65, 6));

  // Newer ones push others out of the live page; a deleted one goes.
  await layOut(manifests(66, 68));
  await removeDocuments('manifiestos_entrega/m60');
  const without60 = idsDown(68, 6).filter((id) => id !== 'm60');
  await waitFor(() => expect(idsOf(feed)).toEqual(without60));
  await waitFor(() => expect(feed.current.totalExacto).toBe(67));

  await act(() => feed.current.cargarTodo());
  expect(idsOf(feed)).toEqual([...without60, ...idsDown(5, 1)]);
  expect(feed.current).toMatchObject({ completo: true, hayMas: false });

  cleanup();
  expect(open()).toMatchObject({ current: { cargando: false, manifiestos: { length: 67 } } });
});

test('the totals count a run that was closed while no screen was open', async () => {
  await layOut(manifests(10, 11));
  const feed = open();
  await waitFor(() => expect(feed.current.resumen).toMatchObject({ enCurso: 1, recaudo: 1000 }));
  await waitFor(() => expect(feed.current.cargando).toBe(false));
  cleanup();

  const closed = { estado: 'FINALIZADO', recaudoTotal: 26_000, updatedAt: new Date() };
  await layOut({ 'manifiestos_entrega/m10': { fecha: new Date(2026, 0, 10), ...closed } });
  const reopened = open();
  await waitFor(() =>
    expect(reopened.current.resumen).toMatchObject({ enCurso: 0, recaudo: 27_000 }),
  );
});

test('a screen that needs all of them gets them, without the totals', async () => {
  await layOut(manifests(1, 60));
  const feed = open({ requiereColeccionCompleta: true, calcularResumenExacto: false });
  await waitFor(() => expect(feed.current).toMatchObject({ completo: true, cargando: false }));
  expect(idsOf(feed)).toEqual(idsDown(60, 1));
  expect(feed.current.totalExacto).toBe(0);
});

test('an empty history is complete, and a closed one reads nothing', async () => {
  const before = (await callsOf('read')).length;
  const closed = open({ habilitado: false });
  await act(() => closed.current.cargarTodo());
  expect(closed.current).toMatchObject({ cargando: false, hayMas: true });
  expect(await callsOf('read')).toHaveLength(before);

  const feed = open();
  await waitFor(() => expect(feed.current).toMatchObject({ completo: true, cargando: false }));
  expect(feed.current).toMatchObject({ manifiestos: [], hayMas: false, error: '' });
});
