import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { disableNetwork, enableNetwork, setLogLevel } from 'firebase/firestore';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import { useConfigDocument } from '@/core/live/useConfigDocument';
import {
  layOut,
  leave,
  removeDocuments,
  signInWith,
} from '../../../local-cloud/testing/testProject';

setLogLevel('silent');

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await signInWith(['admin:full_access']);
});
afterEach(async () => {
  cleanup();
  await leave();
  vi.restoreAllMocks();
});

const nameOf = ({ id, nombre }: { id: string; nombre?: string }) => `${id} ${nombre}`;

test('a list keeps the order of the database through live changes, and a restart does not double it', async () => {
  await layOut({
    'clientes/a': { nombre: 'Ana' },
    'clientes/c': { nombre: 'Camilo' },
    'clientes/e': { nombre: 'Elena' },
  });
  const { result, rerender } = renderHook(
    (options) => useCollectionListener('clientes', nameOf, options),
    { initialProps: { orderByField: 'nombre', limitNum: 50, enabled: true } },
  );
  expect(result.current).toMatchObject({ data: [], loading: true });
  const shows = (...names: string[]) =>
    waitFor(() => expect(result.current).toMatchObject({ data: names, loading: false }));
  await shows('a Ana', 'c Camilo', 'e Elena');

  await layOut({ 'clientes/b': { nombre: 'Berta' }, 'clientes/a': { nombre: 'Dora' } });
  await removeDocuments('clientes/e');
  await shows('b Berta', 'c Camilo', 'a Dora');

  rerender({ orderByField: 'nombre', limitNum: 2, enabled: true });
  expect(result.current).toMatchObject({ data: { length: 3 }, loading: true });
  await shows('b Berta', 'c Camilo');

  rerender({ orderByField: 'nombre', limitNum: 2, enabled: false });
  expect(result.current).toMatchObject({ data: [], loading: false });
});

test('what was refused without an identity starts again when somebody signs in', async () => {
  await layOut({
    'productos/p': { nombre: 'Arroz' },
    'configuracion/maestroRutas': { items: [1] },
  });
  await leave();
  const none: number[] = [];
  const { result } = renderHook(() => ({
    products: useCollectionListener('productos', nameOf),
    routes: useConfigDocument('configuracion/maestroRutas', 'items', none),
  }));
  await waitFor(() => {
    expect(result.current.products).toMatchObject({ data: [], loading: false });
    expect(result.current.routes).toMatchObject({ data: none, loading: false, readFailed: true });
  });

  await signInWith(['clientes:ver']);
  await waitFor(() => {
    expect(result.current.products.data).toEqual(['p Arroz']);
    expect(result.current.routes).toMatchObject({ data: [1], loading: false, readFailed: false });
  });
});

test('a field of the wrong kind and a missing document give the default, and count as read', async () => {
  await layOut({
    'configuracion/mixto': { texto: 'a', registro: { a: 1 }, lista: [], nada: null },
  });
  const list = ['x'];
  const record = { x: 1 };
  const { result } = renderHook(() => [
    useConfigDocument<object>('configuracion/mixto', 'texto', list),
    useConfigDocument<object>('configuracion/mixto', 'registro', list),
    useConfigDocument<object>('configuracion/mixto', 'registro', record),
    useConfigDocument<object>('configuracion/mixto', 'lista', list),
    useConfigDocument<object>('configuracion/mixto', 'nada', record),
    useConfigDocument<object>('configuracion/ninguno', 'lista', list),
    useConfigDocument<object>('configuracion/mixto', '', record, {
      select: ({ registro }) => registro,
    }),
  ]);
  await waitFor(() => {
    expect(result.current.every(({ readFailed }) => !readFailed)).toBe(true);
  });
  const values = [list, list, { a: 1 }, [], record, list, { a: 1 }];
  expect(result.current.map(({ data }) => data)).toEqual(values);
});

test('a watched document that is missing counts as read, also when the device knew so before', async () => {
  const none: object[] = [];
  for (const _visit of ['first', 'second']) {
    const { result, unmount } = renderHook(() =>
      useConfigDocument('configuracion/sinCrear', 'items', none, { live: true }),
    );
    await waitFor(() =>
      expect(result.current).toMatchObject({ data: none, loading: false, readFailed: false }),
    );
    unmount();
  }
  expect(console.warn).not.toHaveBeenCalled();
});

test('a list that this device never held stays awaited until the server is reached', async () => {
  await disableNetwork(db);
  const { result, unmount } = renderHook(() => useCollectionListener('sinNada', nameOf));
  await waitFor(() => expect(result.current).toMatchObject({ loading: true, isCutOff: true }));
  await enableNetwork(db);
  await waitFor(() => expect(result.current).toMatchObject({ loading: false, isCutOff: false }));
  unmount();
});

test('a watched document follows the cloud; out of reach, a new one is not taken for missing', async () => {
  await layOut({ 'configuracion/maestroNumeraciones': { numeraciones: [{ id: 1 }] } });
  const none: { id: number }[] = [];
  const { result, rerender } = renderHook(
    (path) => useConfigDocument(path, 'numeraciones', none, { live: true }),
    { initialProps: 'configuracion/maestroNumeraciones' },
  );
  await waitFor(() => expect(result.current.data).toEqual([{ id: 1 }]));
  await layOut({ 'configuracion/maestroNumeraciones': { numeraciones: [{ id: 2 }] } });
  await waitFor(() => expect(result.current.data).toEqual([{ id: 2 }]));

  await layOut({ 'configuracion/otras': { numeraciones: [{ id: 3 }] } });
  await disableNetwork(db);
  rerender('configuracion/otras');
  expect(result.current).toMatchObject({ data: none, loading: true, readFailed: true });
  await waitFor(() => expect(result.current.loading).toBe(false));
  expect(result.current).toMatchObject({ data: none, loading: false, readFailed: true });

  await enableNetwork(db);
  window.dispatchEvent(new Event('online'));
  await waitFor(() => expect(result.current.data).toEqual([{ id: 3 }]));
  expect(result.current.readFailed).toBe(false);
});

test('a document that the server was too slow to send is read again, though the browser stayed online', async () => {
  await layOut({ 'configuracion/lenta': { numeraciones: [{ id: 4 }] } });
  const none: { id: number }[] = [];
  await disableNetwork(db);
  const { result } = renderHook(() =>
    useConfigDocument('configuracion/lenta', 'numeraciones', none),
  );
  await waitFor(() =>
    expect(result.current).toMatchObject({ data: none, loading: false, readFailed: true }),
  );
  await enableNetwork(db);
  await waitFor(() => expect(result.current.data).toEqual([{ id: 4 }]));
});
