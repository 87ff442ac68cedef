import { readFileSync } from 'node:fs';
import { expect, journey } from './kit/journey';

journey(
  'The office reprices by margin, and carries prices through a workbook',
  async ({ company, cloud, arrive }) => {
    company.role('precios', [
      'reportes:ver',
      'reportes:exportar',
      'rentabilidad:ver_producto',
      'productos:editar_precios',
      'ajustes:editar_listas_precios',
      'cargue:precios',
      'cargue:costos',
      'compras:ver',
    ]);
    const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'precios' });
    const product = (nombre: string, costo: number, precios: object) => ({
      sku: nombre.toUpperCase(),
      nombre,
      presentacion: 'BOLSA',
      stock_disponible: 10,
      costo,
      precios,
    });
    company.store({
      'configuracion/listasPrecios': { items: [{ id: 'lp-1', nombre: 'GENERAL' }] },
      // Its document has another name than its code, and its price stands under the list's name.
      'productos/x7': product('Arroz', 700, { general: { precio_base: 900 } }),
      'productos/CAFE': product('Cafe', 1000, { 'lp-1': { precio_base: 2000 } }),
      'productos/PANELA': product('Panela', 500, { 'lp-1': { precio_base: 800 } }),
    });
    const precios = (id: string) => company.read(`productos/${id}`)?.precios;

    const person = await arrive('desk');
    const { page } = person;
    const button = (name: string | RegExp) => page.getByRole('button', { name });
    const row = (name: string) => page.getByRole('row').filter({ hasText: name });
    const notice = page.getByRole('status').or(page.getByRole('alert'));
    await person.enterAs(marta);
    await button(/^auditoría$/i)
      .first()
      .click();
    await button(/GESTIÓN FINANCIERA/).click();
    await expect(page.getByText('$\u00a037.000')).toBeVisible();
    await expect(row('Arroz')).toContainText('22%');

    // What was selected is repriced, although the search hides half of it.
    await page.getByLabel('Seleccionar Arroz').check();
    await page.getByLabel('Seleccionar Cafe').check();
    await page.getByLabel('Buscar producto').fill('cafe');
    await page.getByRole('switch', { name: 'Modo Inteligente' }).click();
    await page.getByLabel('GENERAL (%)').fill('150');
    await button('APLICAR MARGEN A 2').click();
    await expect(notice.filter({ hasText: 'debe estar entre 0 y 99 %' })).toBeVisible();
    await page.getByLabel('GENERAL (%)').fill('50');
    // Only the button reprices.
    await page.getByLabel('GENERAL (%)').press('Enter');
    person.expectErrors(/Failed to load resource/);
    cloud.fail({ call: 'write', path: 'productos', how: 'refuse', status: 'PERMISSION_DENIED' });
    await button('APLICAR MARGEN A 2').click();
    await expect(notice.filter({ hasText: 'Error al guardar: No tienes permiso' })).toBeVisible();
    expect(precios('x7')).toEqual({ general: { precio_base: 900 } });
    await button('Entendido').click();
    await button('APLICAR MARGEN A 2').click();
    await expect(notice.filter({ hasText: 'Precios actualizados en 2 productos.' })).toBeVisible();
    const repriced = { precio_base: 1400, margen: 50, costo: 700 };
    expect(precios('x7')).toEqual({ general: repriced, 'lp-1': repriced });
    expect(precios('CAFE')).toMatchObject({
      'lp-1': { precio_base: 2000, margen: 50, costo: 1000 },
    });
    expect(precios('PANELA')).toEqual({ 'lp-1': { precio_base: 800 } });
    await page.getByLabel('Buscar producto').fill('');
    await expect(row('Arroz')).toContainText('$\u00a01.400');
    await person.picture('repriced');

    const download = page.waitForEvent('download');
    await button('Exportar Excel').click();
    const workbook = await download;
    expect(workbook.suggestedFilename()).toBe('Rentabilidad_2026-06-10.xlsx');
    const exported = {
      name: workbook.suggestedFilename(),
      mimeType: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
      buffer: readFileSync(await workbook.path()),
    };

    // Meanwhile somebody changes a price and a cost; the workbook brings the old ones back.
    company.change('productos/PANELA', { costo: 550, precios: { 'lp-1': { precio_base: 1100 } } });
    await expect(row('Panela')).toContainText('$\u00a01.100');
    await page.locator('input[type=file]').setInputFiles(exported);
    await expect(
      notice.filter({
        hasText: 'Importado correctamente: 1 productos, 1 costos y 1 precios/listas actualizados.',
      }),
    ).toBeVisible();
    await expect(row('Panela')).toContainText('$\u00a0500');
    expect(company.read('productos/PANELA')).toMatchObject({
      costo: 500,
      precios: { 'lp-1': { precio_base: 800, margen: 38, costo: 500 } },
    });
    expect(company.list('historial_cambios_inventario')).toEqual([
      expect.objectContaining({
        sku: 'PANELA',
        tipoCambio: 'COSTO',
        valorAnterior: 550,
        valorNuevo: 500,
        usuario: 'Gestión de Rentabilidad',
        usuarioId: 'u-20',
      }),
    ]);
    // The notice shows a moment before the import is over, and no other begins until then.
    await expect(button('Importar Excel')).toBeEnabled();
    await page.locator('input[type=file]').setInputFiles(exported);
    await expect(notice.filter({ hasText: 'No encontré cambios nuevos' })).toBeVisible();

    await button('Configurar Listas').click();
    await page.getByPlaceholder('NUEVO ITEM').fill('mayorista');
    await button(/^Crear/).click();
    await expect(page.getByText('MAYORISTA')).toBeVisible();
    await button('Volver').click();
    await expect(page.getByLabel('MAYORISTA (%)')).toHaveValue('30');

    // Without a connection a list is not saved, the alert says why, and what was typed stays.
    await button('Configurar Listas').click();
    await page.getByPlaceholder('NUEVO ITEM').fill('especial');
    await cloud.goAway();
    await button(/^Crear/).click();
    await person.confirm('La lista no pudo ser guardada. No hay conexión con el servidor.');
    await expect(page.getByPlaceholder('NUEVO ITEM')).toHaveValue(/especial/i);
  },
);
