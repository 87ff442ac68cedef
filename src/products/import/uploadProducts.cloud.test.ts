import { beforeAll, expect, test, vi } from 'vitest';
import type { Producto } from '@/core/records/producto';
import { type ProductImportRow, readProductRows } from '@/products/import/productImportRows';
import { uploadProducts } from '@/products/import/uploadProducts';
import {
  callsOf,
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

beforeAll(() => signInWith(['cargue:productos'], { id: 'u-1' }));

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
  actor: { id: 'u-1', name: 'Marta' },
});

test('a stored product keeps its other fields and its other price lists', async () => {
  await layOut({
    'productos/A': {
      sku: 'A',
      nombre: 'Cero',
      nota: 'x',
      costo: 5,
      precios: { general: 9, mayorista: 8 },
    },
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

test('names stand as their lists have them, whatever capitals and accents the sheet has', async () => {
  const items = (...names: string[]) => ({
    items: names.map((nombre) => ({ id: nombre, nombre })),
  });
  await layOut({
    'configuracion/maestroCategorias': items('GRANOS'),
    'configuracion/maestroPresentaciones': items('LÍQUIDO'),
    'configuracion/maestroEmpaques': items('UNIDAD', 'BULTO'),
  });
  const names = { categoria: 'Granos', presentacion: 'liquido', empaque: 'Bulto,Unidad, Saco' };
  await uploadProducts([row('S', names)], holding(), () => {});
  expect(await stored('productos/S')).toMatchObject({
    categoria: 'GRANOS',
    presentacion: 'LÍQUIDO',
    empaquePredeterminado: 'BULTO, UNIDAD, Saco',
  });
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
    precios: { general: 9, mayorista: 8 },
  };
  await layOut({ 'productos/antiguo': product });
  const { rows } = readProductRows([
    { Codigo: 'C-2', Descripcion: 'Sal', costo: 5, precio: 6, precio_mayorista: 5 },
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

test('a price also stands under the id of its list, whose name may change', async () => {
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

  const more = readProductRows([
    { sku: 'D1', nombre: 'Sal', precio_tiendas: 9 },
    { sku: 'D2', nombre: 'Sal', precio_tiendas: 9 },
  ]);
  await layOut({ 'productos/D2': { sku: 'D2', nombre: 'Sal', precios: { tiendas: 9 } } });
  await uploadProducts(more.rows, holding(), () => {});
  for (const path of ['productos/D1', 'productos/D2']) {
    expect(await stored(path)).toMatchObject({ precios: { 'prc-1': 9, tiendas: 9 } });
  }
});

test('a new cost comes into effect by its entry in the log, and only a new one has one', async () => {
  const product = (sku: string) => ({ sku, nombre: 'Sal', costo: 1071 });
  await layOut({ 'productos/G': product('G'), 'productos/H': product('H') });
  const { rows } = readProductRows([
    { sku: 'G', nombre: 'Sal', costo: 1300 },
    { sku: 'H', nombre: 'Sal', costo: 1071 },
    { sku: 'I', nombre: 'Sal', costo: 900 },
  ]);
  const before = (await storedIn('historial_cambios_inventario')).length;
  // The screen still has the cost that the sheet brings.
  const target = holding({ id: 'G', ...product('G'), costo: 1300 });
  await fail({ call: 'write', how: 'loseAnswer' });
  await uploadProducts(rows, target, () => {});
  await uploadProducts(readProductRows([{ sku: 'G', nombre: 'Sal fina' }]).rows, target, () => {});
  const log = await storedIn('historial_cambios_inventario');
  expect(log).toHaveLength(before + 1);
  expect(log).toContainEqual(
    expect.objectContaining({
      sku: 'G',
      tipoCambio: 'COSTO',
      valorAnterior: 1071,
      valorNuevo: 1300,
      usuario: 'Marta',
      usuarioId: 'u-1',
    }),
  );
  expect(await stored('productos/G')).toMatchObject({ costo: 1300, costoManualActual: 1300 });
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
