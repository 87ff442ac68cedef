import { beforeAll, expect, test, vi } from 'vitest';
import type { ProductImportRow } from '@/products/import/productImportRows';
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
  ...more,
});

test('a stored product keeps its other fields and its other price lists', async () => {
  await layOut({
    'productos/A': { sku: 'A', nombre: 'Cero', nota: 'x', precios: { general: 9, mayorista: 8 } },
  });
  await uploadProducts([row('A', { precios: { general: 10 } }), row('B')], () => {});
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

test('rows go in batches of 500, and a code that names another place stops them', async () => {
  const rows = Array.from({ length: 1001 }, (_, place) => row(`P-${place}`));
  const onProgress = vi.fn();
  const before = (await callsOf('write')).length;
  await uploadProducts(rows, onProgress);
  expect(onProgress.mock.calls).toEqual([[500], [1000], [1001]]);
  await expect(uploadProducts([row('A/B/C')], onProgress)).rejects.toThrow('A/B/C');
  expect(await callsOf('write')).toHaveLength(before + 3);
});
