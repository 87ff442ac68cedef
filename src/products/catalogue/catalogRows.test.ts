/*
 * Checks the two pure list builders of the catalogue: the rows of the exported workbook and the
 * purchases of one product. Both get small hand-made records, without rendering or storage.
 */
import { expect, test } from 'vitest';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import { buildCatalogRows } from '@/products/catalogue/catalogWorkbook';
import { listProductPurchases } from '@/products/catalogue/productPurchases';

test('the exported columns follow the rights', () => {
  // The two prices are stored in different shapes, an object with precio_base and a bare number;
  // both must come out as plain numbers.
  const product: Producto = {
    id: 'A',
    sku: 'A',
    nombre: 'Café',
    costo: 5,
    precios: { 'l-1': { precio_base: 9 }, 'l-2': 7 },
  };
  const plain = {
    sku: 'A',
    nombre: 'Café',
    categoria: 'General',
    presentacion: 'Unidad',
    empaque: 'Unidad',
    stock_disponible: 0,
    min_pedido: 1,
  };
  // The double space in the first name must become a single underscore: precio_al_mayor.
  const priceLists = [
    { id: 'l-1', nombre: 'AL  MAYOR' },
    { id: 'l-2', nombre: 'GENERAL' },
  ];
  expect(buildCatalogRows([product], { withCosts: false, priceLists: [] })).toEqual([plain]);
  expect(buildCatalogRows([product], { withCosts: true, priceLists })).toEqual([
    { ...plain, costo: 5, precio_al_mayor: 9, precio_general: 7 },
  ]);
});

test('purchases of a product are added up per invoice, newest first', () => {
  const invoice = (fechaCreacion: string, ...lineas: object[]) =>
    ({ fechaCreacion, lineas }) as FacturaCompra;
  // 1000 less 10% is 900, and with 19% VAT 1071 a unit, so ten units make 10,710. The line of B
  // must not count, while ' a' must match 'A'.
  const older = invoice(
    '2026-03-01',
    { sku: ' a', cantidad: 10, precioUnitario: 1000, descuentoPorcentaje: 10 },
    { sku: 'B', cantidad: 1, precioUnitario: 1 },
  );
  // A negative quantity counts as 0, yet the invoice stays listed, with a unit cost of 0 instead
  // of a division by zero. The invoice without lines drops out.
  const newer = invoice('2026-03-02', { sku: 'A', qty: -1, precio: 5 });
  const purchases = listProductPurchases('A', [older, invoice('2026-03-03'), newer]);
  expect(purchases).toEqual([
    { invoice: newer, quantity: 0, total: 0, unitCost: 0 },
    { invoice: older, quantity: 10, total: expect.closeTo(10_710), unitCost: expect.closeTo(1071) },
  ]);
});
