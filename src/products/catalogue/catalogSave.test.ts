/*
 * Checks what saveCatalogProduct stores and logs for a new and for an edited product, with mocks
 * in place of the store and the change log.
 */
import { expect, test, vi } from 'vitest';
import type { Producto } from '@/core/records/producto';
import { type CatalogProduct, saveCatalogProduct } from '@/products/catalogue/catalogSave';

const held: Producto = {
  id: 'A',
  sku: 'A',
  nombre: 'Café',
  categoria: 'BEBIDAS',
  min_pedido: 2,
  empaquePredeterminado: 'CAJA',
  stock_disponible: 7,
  costo: 5,
  precios: { general: 9 },
};
const other: Producto = { id: 'B', sku: 'B', nombre: 'Té' };

/**
 * saved holds the arguments of the last store call: the product list, then the options if there
 * are any. Each log call has one argument, so flattening the calls gives a plain list of changes.
 */
async function save(product: CatalogProduct, isEdit: boolean) {
  const setCatalogo = vi.fn(async () => {});
  const onLogChange = vi.fn(async () => {});
  const currentUser = { id: 'u-1', username: ' Laura ', roleId: 'admin' };
  const context = { catalogo: [held, other], setCatalogo, onLogChange, currentUser };
  await saveCatalogProduct(product, isEdit, context);
  return { saved: setCatalogo.mock.lastCall as unknown[], logged: onLogChange.mock.calls.flat() };
}

test('a new product comes first, without stock and with nothing in the change log', async () => {
  // The minimum order of 0 is falsy and therefore becomes 1.
  const { saved, logged } = await save({ sku: 'C', nombre: 'Cacao', min_pedido: 0 }, false);
  expect(saved[0]).toEqual([
    expect.objectContaining({
      id: 'C',
      activo: true,
      categoria: 'General',
      stock_disponible: 0,
      validar_stock: true,
      min_pedido: 1,
      precios: {},
    }),
    held,
    other,
  ]);
  expect(logged).toEqual([]);
});

test('an edited product keeps what the form lacks, and each change is logged under its name before', async () => {
  const { id, sku, precios } = held;
  // The form has neither stock nor packaging, so 7 and 'CAJA' must survive from the held product.
  // Category and minimum order are sent unchanged and must leave no log entry.
  const form = { id, sku, precios, nombre: 'Café molido', categoria: 'BEBIDAS', costo: 6 };
  const { saved, logged } = await save({ ...form, presentacion: 'BOLSA', min_pedido: 2 }, true);
  const [products, options] = saved;
  expect(products).toEqual([
    { ...held, ...form, presentacion: 'BOLSA', updatedAt: expect.any(String) },
    other,
  ]);
  // Entries carry the name from before the edit, and the user name without its outer spaces.
  const by = { sku: 'A', producto: 'Café', usuario: 'Laura', usuarioId: 'u-1' };
  // The cost change travels with the store call itself, so it must not turn up among the logged
  // changes below.
  expect(options).toMatchObject({
    inventoryLogs: [{ ...by, tipoCambio: 'COSTO', valorAnterior: 5, valorNuevo: 6 }],
  });
  expect(logged).toMatchObject([
    { ...by, tipoCambio: 'NOMBRE', valorAnterior: 'Café', valorNuevo: 'Café molido' },
    { ...by, tipoCambio: 'PRESENTACION', valorAnterior: 'N/A', valorNuevo: 'BOLSA' },
  ]);
});
