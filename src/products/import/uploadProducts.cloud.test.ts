import { beforeAll, expect, test, vi } from 'vitest';
import type { Producto } from '@/core/records/producto';
import { type ProductImportRow, readProductRows } from '@/products/import/productImportRows';
import { uploadProducts } from '@/products/import/uploadProducts';
import { callsOf, layOut, signInWith, stored } from '../../../local-cloud/testing/testProject';

beforeAll(() => signInWith(['cargue:productos']));

const row = (sku: string, more: Partial<ProductImportRow> = {}): ProductImportRow => ({
  sku,
  nombre: 'Uno',
  categoria: 'General',
  presentacion: 'Unidad',
  empaque: 'CAJA',
  costo: 5,
  stock_disponible: 3,
  min_pedido: 1,
  precios: {},
  emptyColumns: [],
  emptyPrices: [],
  ...more,
});

const holding = (...catalogo: Producto[]) => ({
  catalogo,
  listasDePrecios: [
    { id: 'prc-1', nombre: 'TIENDAS' },
    { id: 'prc-2', nombre: 'POR MAYOR' },
  ],
});

test('a stored product keeps its other fields and its other price lists', async () => {
  await layOut({
    'productos/A': { sku: 'A', nombre: 'Cero', nota: 'x', precios: { general: 9, mayorista: 8 } },
  });
  await uploadProducts(
    [row('A', { precios: { general: 10 } }), row('B')],
    holding({ id: 'A', sku: 'A', nombre: 'Cero' }),
    () => {},
  );
  const now = expect.stringMatching(/^\d{4}-\d\d-\d\dT/);
  expect(await stored('productos/A')).toEqual({
    sku: 'A',
    nombre: 'Uno',
    categoria: 'General',
    presentacion: 'Unidad',
    empaquePredeterminado: 'CAJA',
    costo: 5,
    stock_disponible: 3,
    min_pedido: 1,
    validar_stock: true,
    activo: true,
    precios: { general: 10, mayorista: 8 },
    nota: 'x',
    createdAt: now,
    updatedAt: now,
  });
  expect(await stored('productos/B')).toMatchObject({ precios: { general: 0 } });
});

test('an empty cell erases nothing, and a product is found whose id is not its code', async () => {
  const product = {
    sku: 'c-1',
    nombre: 'Cero',
    categoria: 'Granos',
    empaquePredeterminado: 'BULTO',
    costo: 7,
    stock_disponible: 40,
    min_pedido: 6,
    precios: { general: 9 },
  };
  await layOut({ 'productos/antiguo': product });
  const { rows } = readProductRows([
    { Codigo: 'C-2', Descripcion: 'Sal', costo: 5, precio: 6 },
    { Codigo: 'C-1', Descripcion: 'Arroz', precio: '$ 9' },
    { Codigo: 'C-3', Descripcion: 'Panela' },
  ]);
  await uploadProducts(rows, holding({ id: 'antiguo', ...product }), () => {});
  expect(await stored('productos/antiguo')).toMatchObject({
    ...product,
    sku: 'C-1',
    nombre: 'Arroz',
  });
  expect(await stored('productos/C-1')).toBeFalsy();
  expect(await stored('productos/C-3')).toMatchObject({
    categoria: 'General',
    costo: 0,
    stock_disponible: 0,
    precios: { general: 0 },
  });
});

test('a changed price replaces the one under the id of its list', async () => {
  const precios = {
    'prc-1': { precio_base: 9, margen: 30 },
    'prc-2': { precio_base: 8, margen: 20 },
  };
  const product = { sku: 'D', nombre: 'Sal', precios };
  await layOut({ 'productos/D': product });
  const { rows } = readProductRows([
    { sku: 'D', nombre: 'Sal', precio_tiendas: 9, precio_por_mayor: 7 },
  ]);
  await uploadProducts(rows, holding({ id: 'D', ...product }), () => {});
  expect(await stored('productos/D')).toMatchObject({ precios: { ...precios, 'prc-2': 7 } });
});

test('a product that the catalogue in hand lacks keeps its stock and its cost', async () => {
  const product = { nombre: 'Sal', stock_disponible: 50, costo: 900 };
  await layOut({
    'productos/E': { sku: 'E', ...product },
    'productos/otro': { sku: 'F', ...product },
  });
  const { rows } = readProductRows([
    { sku: 'E', nombre: 'Sal fina' },
    { sku: 'F', nombre: 'Sal fina' },
  ]);
  await uploadProducts(rows, holding(), () => {});
  for (const path of ['productos/E', 'productos/otro']) {
    expect(await stored(path)).toMatchObject({ ...product, nombre: 'Sal fina' });
  }
});

test('rows go in batches of 500, and a code that names another place stops them', async () => {
  const rows = Array.from({ length: 1001 }, (_, place) => row(`P-${place}`));
  const onProgress = vi.fn();
  const before = (await callsOf('write')).length;
  await uploadProducts(rows, holding(), onProgress);
  expect(onProgress.mock.calls).toEqual([[500], [1000], [1001]]);
  await expect(uploadProducts([row('A/B/C')], holding(), onProgress)).rejects.toThrow('A/B/C');
  expect(await callsOf('write')).toHaveLength(before + 3);
});
