/*
 * Checks the catalogue saver against a test project: documents are laid out, a new catalogue is
 * saved through the hook, and then the recorded writes, the stored documents and the list for the
 * App are compared. The saver compares only with the `before` list it is given, so a laid document
 * that differs from `before` plays the part of a colleague's change.
 */
import { renderHook } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import type { Producto } from '@/core/records/producto';
import {
  type SetCatalogoOptions,
  useCatalogSaver,
} from '@/products/persistence/catalogPersistence';
import { aProduct } from '@/testing/sampleRecords';
import {
  callsOf,
  forgetCalls,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

beforeAll(() => signInWith(['cargue:productos', 'productos:editar_costos'], { id: 'u-1' }));

const product = (sku: string, more: Partial<Producto> = {}) =>
  aProduct({ sku, nombre: sku, stock_disponible: 10, ...more });

/** Stores the catalogue, saves a new one, and gives what the App then shows. */
async function save(
  before: Producto[],
  products: Producto[],
  { live = before, ...options }: SetCatalogoOptions & { live?: Producto[] } = {},
): Promise<Producto[]> {
  const establecerCatalogo = vi.fn();
  const app = {
    catalogo: before,
    establecerCatalogo,
    currentActor: () => ({ actorId: 'u-1', actorName: 'Laura' }),
  };
  const { result } = renderHook(() => useCatalogSaver(app as object as AppHandlerContext));
  // Has to come before the save, so that `callsOf('write')` counts the save's own writes and not
  // those of the layout.
  await forgetCalls();
  await result.current(products, options);
  // The saver hands over a function of the live list instead of a list, so it is called here with
  // `live`, the list as it stands after the write.
  return establecerCatalogo.mock.lastCall?.[0](live);
}

/**
 * The id becomes the path and stays out of the fields, as in the documents that the saver writes.
 */
const lay = (...products: Producto[]) =>
  layOut(Object.fromEntries(products.map(({ id, ...fields }) => [`productos/${id}`, fields])));

const costChange = (sku: string) => ({
  sku,
  producto: sku,
  presentacion: '',
  tipoCambio: 'COSTO',
  valorAnterior: 1,
  valorNuevo: 2,
  fecha: new Date(),
});

test('only what differs is written, where the product lies, and never what the server keeps', async () => {
  // Both documents have the SKU 'A', and in a map by SKU the later one replaces the first.
  // `renamed` is matched with x7 only because the id is looked up first.
  const older = product('A', { id: 'x7', precios: { general: 5, 'p. mayor': 4 } });
  const sameSku = product('A', { nombre: 'Otro' });
  // A colleague has changed a price since the page read it.
  await lay({ ...older, precios: { general: 5, 'p. mayor': 3 } }, sameSku);
  // The price of 'p. mayor' is still 4, as in `before`, so it isn't written and the colleague's 3
  // survives; `general` goes from 5 to 6 and is written. The order of the price keys doesn't
  // count.
  const renamed = {
    ...older,
    nombre: 'Café',
    precios: { 'p. mayor': 4, general: 6 },
    costoManualActual: 9,
  };
  const created = product('B', { activo: true });
  const products = [created, renamed, sameSku];
  expect(await save([older, sameSku], products)).toBe(products);
  const [write] = await callsOf('write');
  expect(write?.paths.toSorted()).toEqual(['productos/B', 'productos/x7']);
  const precios = { general: 6, 'p. mayor': 3 };
  const { id: _, ...fields } = { ...older, nombre: 'Café', precios };
  expect(await stored('productos/x7')).toEqual(fields);
  expect(await stored('productos/B')).toEqual({
    sku: 'B',
    nombre: 'B',
    stock_disponible: 10,
    activo: true,
  });
});

test('what changed on screen during the save stays', async () => {
  const [a, b, gone] = [product('A'), product('B'), product('C')] as const;
  await lay(a, b, gone);
  // A new object, so it no longer counts as the held A: the written cost and price are laid over
  // it, and its stock of 8 stays. B is still the same object and is replaced by its saved version,
  // while C, lost from the live list, doesn't come back.
  const soldA = { ...a, stock_disponible: 8 };
  const brought = product('D');
  const repriced = [a, b, gone].map((held) => ({ ...held, costo: 5, precios: { general: 7 } }));
  const live = [{ ...soldA, precios: { mayorista: 6 } }, b, brought];
  expect(await save([a, b, gone], repriced, { live })).toEqual([
    { ...soldA, costo: 5, precios: { mayorista: 6, general: 7 } },
    { ...b, costo: 5, precios: { general: 7 } },
    brought,
  ]);
});

test('long saves go in batches, and with log entries all or nothing', async () => {
  const before = Array.from({ length: 501 }, (_, place) => product(`P-${place}`));
  await lay(...before);
  const repriced = before.map((held) => ({ ...held, costo: 5 }));
  const inventoryLogs = [costChange('P-0')];
  // 500 products and one log entry make 501 writes, one too many for a single batch, so the save
  // fails before anything is sent.
  await expect(save(before, repriced.slice(0, 500), { inventoryLogs })).rejects.toThrow('500');
  expect(await callsOf('write')).toEqual([]);
  expect(await storedIn('historial_cambios_inventario')).toEqual([]);

  await save(before, repriced);
  expect((await callsOf('write')).map(({ paths }) => paths.length)).toEqual([500, 1]);

  // Nothing differs from `before` here, so the log entry is all there is to write; its user comes
  // from `currentActor`.
  await save(before, before, { inventoryLogs });
  expect(await storedIn('historial_cambios_inventario')).toMatchObject([
    { sku: 'P-0', usuario: 'Laura', usuarioId: 'u-1' },
  ]);
});
