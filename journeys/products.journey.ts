/*
 * Takes a product catalogue through creation, editing, deletion and bulk loading in a browser,
 * comparing what the page shows with what is stored. The steps share one company, and later ones
 * rely on earlier ones: the count of history entries covers both the new product and the edit.
 * Several checks turn on the difference between a product's code, its letter case and the name of
 * its document.
 */
import { expect, journey } from './kit/journey';

/**
 * The header is row 1, so the 70 good products fill rows 2 to 71 and the one without a name is row
 * 72, the number that the page must report.
 */
const sheet = [
  'SKU,Nombre,Stock,Costo,precio_general',
  ...Array.from({ length: 70 }, (_, place) => `im-${place},Importado ${place},5,100,200`),
  'im-sin-nombre,,1,1,1',
].join('\n');

journey('The office keeps its catalogue', async ({ company, arrive }) => {
  company.role('catalogo', [
    'productos:ver',
    'productos:crear',
    'productos:editar',
    'productos:eliminar',
    'cargue:productos',
    'compras:ver',
  ]);
  const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'catalogo' });
  const items = (...names: string[]) => ({
    items: names.map((nombre) => ({ id: nombre.toLowerCase(), nombre })),
  });
  // The invoice writes the code in capitals and the product in small letters, yet the product's
  // purchases must include it.
  company.store({
    'configuracion/maestroCategorias': items('BEBIDAS', 'ASEO'),
    'configuracion/maestroPresentaciones': items('BOTELLA', 'CAJA'),
    'configuracion/maestroEmpaques': items('UNIDAD', 'DISPLAY'),
    // Its document has another name than its code.
    'productos/x7': { sku: 'sh-001', nombre: 'Champú', stock_disponible: 5, validar_stock: true },
    'facturas_compra/FC-1': {
      numeroFactura: 'F-7',
      fechaCreacion: '2026-06-02',
      lineas: [{ sku: 'SH-001', cantidad: 5, precioUnitario: 1000 }],
    },
  });
  const person = await arrive('desk');
  const { page } = person;
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const row = (name: string) => page.getByRole('row').filter({ hasText: name });
  await person.enterAs(marta);
  await page
    .getByRole('button', { name: /^productos$/i })
    .first()
    .click();
  await expect(row('Champú')).toContainText('VALIDADO');

  // An invoice that was opened from a product's purchases leads back to them.
  await row('Champú').getByTitle('Ver facturas de ingreso').click();
  await button('Ver factura').click();
  await expect(page.getByLabel('Nº factura')).toHaveValue('F-7');
  await button('Cerrar y volver a la lista').click();
  await expect(page.getByRole('dialog')).toContainText('F-7');
  await button('Cerrar').click();

  // The code is taken, whatever its letters; what was typed stays.
  await button('Crear producto').click();
  // A locator is looked up anew at each use, so `form` later also stands for the editing dialog.
  const form = page.getByRole('dialog');
  // Other capitals and a trailing space must still count as the existing 'sh-001'. That product is
  // stored as 'x7', so looking for a document named after the code would not find it.
  await form.getByLabel('SKU').fill('Sh-001 ');
  await form.getByLabel('Nombre').fill('Jabón');
  await form.getByLabel('Categoria').selectOption('ASEO');
  await form.getByLabel('UNIDAD').check();
  await form.getByRole('button', { name: 'Crear' }).click();
  await expect(page.getByRole('alert')).toContainText('Error: Ese SKU ya existe.');
  await form.getByLabel('SKU').fill('ja-001');
  // The failed save must leave the form open and filled in, because the same button is pressed
  // again without any retyping.
  await person.withoutSignal(async () => {
    await form.getByRole('button', { name: 'Crear' }).click();
    await expect(page.getByRole('alert')).toContainText('Error al guardar el producto');
  });
  await form.getByRole('button', { name: 'Crear' }).click();
  await expect(form).toBeHidden();
  await expect(row('Jabón')).toContainText('JA-001');
  // The code is typed in small letters but stored, and used as document name, in capitals.
  // 'BOTELLA' was never chosen in the form; it is the first of the stored presentations.
  expect(company.read('productos/JA-001')).toMatchObject({
    sku: 'JA-001',
    categoria: 'ASEO',
    presentacion: 'BOTELLA',
    empaquePredeterminado: 'UNIDAD',
    stock_disponible: 0,
    precios: {},
  });
  // The refused creation must not have overwritten the product that holds the code.
  expect(company.read('productos/x7')).toMatchObject({ nombre: 'Champú', stock_disponible: 5 });

  await button('Editar Producto: Champú').click();
  await form.getByLabel('Nombre').fill('Champú de coco');
  await form.getByLabel('DISPLAY').check();
  await form.getByRole('button', { name: 'Guardar' }).click();
  await expect(row('Champú de coco')).toBeVisible();
  // Changing the name must neither rewrite the old code in capitals nor move the document.
  expect(company.read('productos/x7')).toMatchObject({ sku: 'sh-001', stock_disponible: 5 });
  // Polled, since the history may be written after the row has changed. The entry for the new name
  // is looked up among the five without relying on their order.
  await expect
    .poll(() => company.list('historial_cambios_inventario').map(({ tipoCambio }) => tipoCambio))
    .toHaveLength(5);
  expect(company.list('historial_cambios_inventario')).toContainEqual(
    expect.objectContaining({
      tipoCambio: 'NOMBRE',
      valorAnterior: 'Champú',
      valorNuevo: 'Champú de coco',
      usuario: 'Marta Cárdenas',
      usuarioId: 'u-20',
    }),
  );

  await button('Eliminar Producto: Champú de coco').click();
  await button('Confirmar').click();
  await expect(row('Champú de coco')).toBeHidden();
  // The deletion must hit 'x7', the document's own name, and may reach the store later than the
  // row disappears.
  await expect.poll(() => company.read('productos/x7')).toBeUndefined();

  await button('Carga masiva').click();
  await page.locator('input[type=file]').setInputFiles({
    name: 'productos.csv',
    mimeType: 'text/csv',
    buffer: Buffer.from(sheet),
  });
  await person.confirm('filas detectadas.');
  await expect(
    page.getByText('1 fila no se cargará: fila 72 (sin SKU o sin nombre).'),
  ).toBeVisible();
  // The button counts 70, so the faulty row is left out without blocking the others.
  await page.getByRole('button', { name: /Subir 70 productos AHORA/ }).click();
  await person.confirm('¡70 productos subidos en segundos!');
  await page.getByPlaceholder('Buscar').fill('im-69');
  await expect(row('Importado 69')).toContainText('5');
  // The text cells become numbers, and the column `precio_general` becomes the entry `general`
  // under `precios`.
  expect(company.read('productos/IM-69')).toMatchObject({
    precios: { general: 200 },
    costo: 100,
  });
});
