import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { useAdminMasterCatalogs } from '@/shell/data/masterData/useAdminMasterCatalogs';
import { layOut, signInWith, stored } from '../../../../local-cloud/testing/testProject';

const CATEGORIES = 'configuracion/maestroCategorias';
const [drinks, sweets] = [
  { id: 'cat-1', nombre: 'BEBIDAS' },
  { id: 'cat-2', nombre: 'DULCES' },
];
const catalogsOf = (claveSesion: string, habilitada: boolean) =>
  renderHook(useAdminMasterCatalogs, { initialProps: { habilitada, claveSesion } }).result;

beforeAll(async () => {
  await signInWith(['ajustes:ver', 'ajustes:editar_maestros']);
});

test('the lists are read once a session, and saving one keeps the rest of its document', async () => {
  await layOut({ [CATEGORIES]: { items: [drinks], nota: 'x' } });
  const first = catalogsOf('u-1:admin', true);
  await waitFor(() => expect(first.current.categorias).toEqual([drinks]));
  expect(first.current).toMatchObject({ presentaciones: [], cargandoCatalogos: false });

  await act(() => first.current.guardarCategorias([drinks, sweets]));
  expect(await stored(CATEGORIES)).toEqual({ items: [drinks, sweets], nota: 'x' });
  expect(catalogsOf('u-1:admin', false).current.categorias).toEqual([drinks, sweets]);
  expect(catalogsOf('u-2:admin', false).current.categorias).toEqual([]);
});

test('a list that was never read is not written over', async () => {
  await layOut({ [CATEGORIES]: { items: [drinks] } });
  const unread = catalogsOf('u-3:admin', false);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await act(() => expect(unread.current.guardarCategorias([sweets])).rejects.toThrow('revísalos'));
  expect(await stored(CATEGORIES)).toEqual({ items: [drinks] });
  expect(unread.current.categorias).toEqual([drinks]);
  await act(() => unread.current.guardarCategorias([drinks, sweets]));
  expect(await stored(CATEGORIES)).toEqual({ items: [drinks, sweets] });
});
