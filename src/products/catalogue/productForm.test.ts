/*
 * Checks how the product form is filled from a product and read back into one to save, including
 * refusals and edits made while the catalogue changed.
 */
import { describe, expect, test } from 'vitest';
import type { Producto } from '@/core/records/producto';
import {
  initialFields,
  type ProductFormFields,
  type ProductFormLists,
  readProductForm,
} from '@/products/catalogue/productForm';

/**
 * 'RETIRADA' is missing from the presentations below, and min_pedido is not set, so both fallbacks
 * of initialFields come into play.
 */
const held: Producto = {
  id: 'x7',
  sku: 'sh-001',
  nombre: 'Champú',
  categoria: 'ASEO',
  presentacion: 'RETIRADA',
  empaquePredeterminado: 'CAJA, UNIDAD',
  costo: 5,
  precios: { general: 9 },
};
const lists: ProductFormLists = {
  catalogo: [held],
  categorias: [
    { id: 'c-1', nombre: 'BEBIDAS' },
    { id: 'c-2', nombre: 'ASEO' },
  ],
  presentaciones: [{ id: 'p-1', nombre: 'BOTELLA' }],
  empaques: [
    { id: 'e-1', nombre: 'UNIDAD' },
    { id: 'e-2', nombre: 'CAJA' },
  ],
};
const filled: ProductFormFields = {
  sku: ' ga-1',
  nombre: ' Galletas ',
  categoriaId: 'c-1',
  presentacionId: 'p-1',
  empaqueIds: ['e-2', 'e-1'],
  minPedido: 0,
};

describe('a new product', () => {
  test('is read from the form', () => {
    // The packagings come out in the order of the master list, not in that of the selection. A
    // minimum order of 0 passes through, as only NaN is replaced here.
    expect(readProductForm(filled, lists, null)).toEqual({
      product: {
        id: undefined,
        sku: 'GA-1',
        nombre: 'Galletas',
        categoria: 'BEBIDAS',
        presentacion: 'BOTELLA',
        min_pedido: 0,
        empaquePredeterminado: 'UNIDAD, CAJA',
        costo: 0,
        precios: {},
      },
    });
  });

  // Each case spoils one field of a valid form. 'SH-001 ' collides with the stored 'sh-001'
  // because both are normalized before comparing.
  test.each<[Partial<ProductFormFields>, string]>([
    [{ nombre: ' ' }, 'SKU y Nombre son obligatorios.'],
    [{ empaqueIds: [] }, 'Debe seleccionar al menos un Empaque.'],
    [{ sku: 'SH-001 ' }, 'Error: Ese SKU ya existe. Debe ser unico.'],
    [{ sku: 'A/B/C' }, 'El código "A/B/C" no es válido: no puede contener "/" ni ser solo puntos.'],
    [{ categoriaId: '' }, 'Debe seleccionar Categoria y Presentacion.'],
  ])('with %j is refused', (changed, refusal) => {
    expect(readProductForm({ ...filled, ...changed }, lists, null)).toEqual({ refusal });
  });
});

test('an edited product keeps its code, and the cost and prices of this moment', () => {
  // The unknown presentation falls back to the first in the list, p-1.
  const fields = initialFields(held, lists);
  expect(fields).toMatchObject({
    categoriaId: 'c-2',
    presentacionId: 'p-1',
    empaqueIds: ['e-1', 'e-2'],
    minPedido: 1,
  });
  // Stands for a cost changed after the form was opened; the 6 must win over the 5 in held.
  const repriced = { ...held, costo: 6 };
  expect(readProductForm(fields, { ...lists, catalogo: [repriced] }, held)).toEqual({
    product: expect.objectContaining({ id: 'x7', sku: 'sh-001', costo: 6, precios: held.precios }),
  });
});

test('only what the user changed is laid over what a colleague saved meanwhile', () => {
  const live = { ...held, nombre: 'Champú grande', categoria: 'BEBIDAS', min_pedido: 6 };
  // The name was touched but equals the opened one, so the colleague's 'Champú grande' stays. The
  // minimum order differs from the opened value, so 12 replaces 6.
  const touched = { minPedido: 12, nombre: 'Champú' };
  const fields = { ...initialFields(held, lists), ...touched };
  expect(readProductForm(fields, { ...lists, catalogo: [live] }, held, touched)).toEqual({
    product: { ...live, min_pedido: 12 },
  });
});
