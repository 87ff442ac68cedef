/*
 * Tests the master catalogs hook against a local Firestore server instead of mocks. The server
 * must be up and its address in the page before the client's modules are imported, which is why
 * those imports are dynamic and come late. The tests share the server and one document, and use
 * different session keys to keep what the hook remembers apart.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { afterAll, expect, test, vi } from 'vitest';
import { startLocalCloud } from '../../../local-cloud/server/startLocalCloud';

const cloud = await startLocalCloud({ access: 'open' });
// The client is ended before the server it talks to. Both names are defined further down, which
// works because this runs after the tests.
afterAll(async () => {
  await terminate(db);
  await cloud.stop();
});
const { firestore, services } = cloud;
const address = { project: 'maestros', demoProject: 'maestros-demo', firestore, services };
document.body.innerHTML = `<script type="application/json" id="local-cloud">${JSON.stringify(address)}</script>`;
// The address is read when the client's modules are loaded, and the server has loaded one of them.
vi.resetModules();
const { doc, getDoc, setDoc, terminate } = await import('firebase/firestore');
const { db } = await import('@/core/cloud/cloudClient');
const { useAdminMasterCatalogs } = await import('@/admin/masterData/useAdminMasterCatalogs');

const categories = doc(db, 'configuracion/maestroCategorias');
const [drinks, sweets] = [
  { id: 'cat-1', nombre: 'BEBIDAS' },
  { id: 'cat-2', nombre: 'DULCES' },
];
/**
 * Returns renderHook's result object, so current must be read again after each change.
 */
const catalogsOf = (claveSesion: string, habilitada: boolean) =>
  renderHook(useAdminMasterCatalogs, { initialProps: { habilitada, claveSesion } }).result;

test('the lists are read once a session, and saving one keeps the rest of its document', async () => {
  await setDoc(categories, { items: [drinks], nota: 'x' });
  const first = catalogsOf('u-1:admin', true);
  await waitFor(() => expect(first.current.categorias).toEqual([drinks]));
  // Nothing was stored for presentaciones, and that reads as an empty list.
  expect(first.current).toMatchObject({ presentaciones: [], cargandoCatalogos: false });

  await act(() => first.current.guardarCategorias([drinks, sweets]));
  // nota was never given to the hook, so its survival shows that saving touches only the items.
  expect((await getDoc(categories)).data()).toEqual({ items: [drinks, sweets], nota: 'x' });
  // With habilitada false the list still appears, as it is remembered under u-1; the key u-2 has
  // nothing yet.
  expect(catalogsOf('u-1:admin', false).current.categorias).toEqual([drinks, sweets]);
  expect(catalogsOf('u-2:admin', false).current.categorias).toEqual([]);
});

test('a list that was never read is not written over', async () => {
  await setDoc(categories, { items: [drinks] });
  const unread = catalogsOf('u-3:admin', false);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // The refused save leaves the document alone but brings in the stored list, as the next lines
  // check. After that the same hook may save.
  await act(() => expect(unread.current.guardarCategorias([sweets])).rejects.toThrow('revísalos'));
  expect((await getDoc(categories)).get('items')).toEqual([drinks]);
  expect(unread.current.categorias).toEqual([drinks]);
  await act(() => unread.current.guardarCategorias([drinks, sweets]));
  expect((await getDoc(categories)).get('items')).toEqual([drinks, sweets]);
});
