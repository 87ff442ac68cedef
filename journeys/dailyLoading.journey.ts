import { readFile } from 'node:fs/promises';
import { readSheetRows } from '@/core/files/spreadsheet';
import { expect, journey } from './kit/journey';

journey('The goods of the day are added up and ticked off', async ({ company, arrive }) => {
  company.role('bodega', ['cargue:ver', 'pedidos:ver']);
  const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'bodega' });
  const line = (sku: string, nombre: string, unidades: number, more = {}) => ({
    ...{ sku, nombre, unidades, qty: unidades, precio: 1000, subtotal: 1000 * unidades },
    ...more,
  });
  const order = (facturaNum: string, more: Record<string, unknown>) => ({
    ...{ facturaNum, clienteId: 'C-1', clienteNombre: 'Gloria', estado: 'FACTURADO' },
    ...{ fecha: '2026-06-10', hora: '08:00', createdAt: new Date('2026-06-10T08:00:00-05:00') },
    ...more,
  });
  company.store({
    'productos/SH-001': { sku: 'SH-001', nombre: 'Shampoo', categoria: 'ASEO' },
    'productos/GA-002': { sku: 'GA-002', nombre: 'Galletas', categoria: 'ALIMENTOS' },
    'pedidos/p1': order('FV-1', {
      vendedorNombre: 'Ana',
      ciudad: ' ibagué ',
      items: [line('SH-001', 'Shampoo', 10), line('GA-002', 'Galletas', 2)],
    }),
    'pedidos/p2': order('FV-2', {
      vendedorNombre: 'Ana',
      ciudad: 'IBAGUÉ',
      items: [
        line('SH-001', 'Shampoo', 5),
        line('SH-001', 'Shampoo', 2, { precio: -1000, subtotal: -2000, tag: 'Devolución' }),
      ],
    }),
    'pedidos/p3': order('FV-3', {
      vendedorNombre: 'Luis',
      items: [line('GA-002', 'Galletas', 4)],
    }),
    'pedidos/p4': order('FV-4', { estado: 'Anulado', items: [line('SH-001', 'Shampoo', 100)] }),
    'pedidos/p5': order('FV-5', { fecha: '2026-06-09', items: [line('SH-001', 'Shampoo', 50)] }),
  });
  const person = await arrive('desk');
  const { page } = person;
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  const figures = page.locator('dl');
  await person.enterAs(marta);
  await button(/^cargue$/i)
    .first()
    .click();

  await expect(figures).toContainText(/Pedidos.*3.*Referencias.*2.*Unidades.*23/s);
  // The blocks close again whenever orders or products come anew.
  await expect(async () => {
    if (!(await page.getByLabel('Shampoo').isVisible())) await button('Desplegar').click();
    await page.getByLabel('Shampoo').check({ timeout: 2000 });
    const rowOf = (sku: RegExp) => expect(page.getByRole('row', { name: sku }));
    await rowOf(/SH-001/).toContainText('17', { timeout: 2000 });
    await rowOf(/GA-002/).toContainText('6', { timeout: 2000 });
  }).toPass();
  await expect(figures).toContainText(/Listos.*1.*Progreso.*50%/s);
  await person.picture('ticked off');

  // What stays in view on the screen is printed on every sheet, over the products.
  await page.emulateMedia({ media: 'print' });
  await page.setViewportSize({ width: 816, height: 300 });
  await page.getByRole('row', { name: /GA-002/ }).scrollIntoViewIfNeeded();
  await expect(page.getByText('Marta Cárdenas')).not.toBeInViewport();
  await page.emulateMedia({ media: null });
  await page.setViewportSize({ width: 1440, height: 900 });

  await page.getByLabel('Municipio').click();
  await button(/^IBAGUÉ/).click();
  await expect(figures).toContainText(/Pedidos.*3.*Unidades.*19/s);
  await page.getByLabel('Buscar Producto').fill('sh');
  await expect(figures).toContainText(/Referencias.*1.*Unidades.*17.*Progreso.*100%/s);

  const download = page.waitForEvent('download');
  await button('Unificado').click();
  const file = await download;
  expect(file.suggestedFilename()).toBe('Cargue_Unificado_2026-06-10_a_2026-06-10.xlsx');
  const rows = await readSheetRows(new Blob([await readFile(await file.path())]));
  expect(rows.map(({ SKU, Cantidad }) => [SKU, Cantidad])).toEqual([
    ['GA-002', 2],
    ['SH-001', 17],
  ]);
});
