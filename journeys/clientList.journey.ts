/*
 * Loads clients from two small sheets, finds and ticks a thousand of them, and gives them another
 * price list. The first sheet checks how loose cell texts become stored fields, the second
 * supplies enough rows for two full pages. The ticks of both pages have to add up before the
 * update, and the sizes of the writes are then compared along with the stored result.
 */
import { expect, journey } from './kit/journey';

const LINK = 'https://www.google.com/maps/place/4.4389,-75.2322';

journey('Clients from a spreadsheet', async ({ company, cloud, arrive }) => {
  company.role('cartera', [
    'clientes:ver',
    'clientes:editar',
    'clientes:eliminar',
    'cargue:clientes',
  ]);
  const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'cartera' });
  company.store({
    'configuracion/listasPrecios': { items: [{ id: 'lp-2', nombre: 'MAYORISTA' }] },
    'clientes/C-1': { codigo: 'C-1', nombre: 'Tienda La Pola', lista_precios: 'lp-1' },
  });
  const person = await arrive();
  const { page } = person;
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  // The first line holds the column names, so the app must report one record fewer than there are
  // lines.
  const importSheet = async (lines: string[]) => {
    await button('Cargar Clientes').click();
    await page.locator('input[type=file]').setInputFiles({
      name: 'clientes.csv',
      mimeType: 'text/csv',
      buffer: Buffer.from(lines.join('\n')),
    });
    await person.confirm(`${lines.length - 1} registros listos.`);
    await person.picture(`sheet of ${lines.length - 1}`);
    await button(/^Importar/).click();
    await person.confirm(`${lines.length - 1} clientes guardados correctamente.`);
  };

  await person.enterAs(marta);
  await button(/^contactos$/i)
    .first()
    .click();
  // This sheet is split by semicolons, the later one by commas, and both must be understood.
  await importSheet([
    'ID;Nombre_Negocio;Tipo_Cliente;Frecuencia;Ticket;Maps',
    `C-901;Panadería El Sol;TAT;10 días;125.000;${LINK}`,
  ]);
  await expect(page.getByRole('row').filter({ hasText: 'Panadería El Sol' })).toBeVisible();
  const imported = company.read('clientes/C-901');
  // There is no column for the name, so the business name fills both fields. "10 días" becomes 10,
  // "125.000" is read as 125, and the position comes out of the map link. NIT and price list were
  // not given and get defaults.
  expect(imported).toMatchObject({
    nombre: 'Panadería El Sol',
    nombre_negocio: 'Panadería El Sol',
    segmento: 'TAT',
    canal: 'TAT',
    frecuencia_dias: 10,
    ticket_promedio: 125,
    nit: '00000000',
    latitud: 4.4389,
    gps_lat: 4.4389,
    longitud: -75.2322,
    gps_lon: -75.2322,
    lista_precios: 'General',
  });
  expect(imported).not.toHaveProperty('updatedAt');

  await importSheet([
    'codigo,nombre,barrio',
    ...Array.from({ length: 1000 }, (_, place) => `M-${place},Miscelánea ${place},El Salado`),
  ]);
  // Extra spaces, capitals and the order of the words must not matter, and the words may sit in
  // different fields: one is in the district, the other in the name.
  await page.getByPlaceholder('Buscar').fill('  salado   MISCELÁNEA ');
  await expect(page.getByText('Mostrando 1 - 50 de 1000')).toBeVisible();
  await page.getByLabel('Clientes por página').selectOption('500');
  const wholePage = page.getByLabel('Seleccionar todos en esta página');
  await wholePage.check();
  await button('Siguiente').click();
  await expect(page.getByText('Mostrando 501 - 1000 de 1000')).toBeVisible();
  // The first page's ticks have to survive the turn of the page: 500 + 500 make the 1000 on the
  // next button.
  await wholePage.check();
  await person.picture('two pages ticked');

  await button('Actualizar Lista de Precios a 1000 seleccionados').click();
  await page.getByRole('combobox', { name: 'Lista de Precios' }).selectOption('MAYORISTA');
  await person.picture('price list');
  // The imports wrote too, so only the calls after this point are looked at.
  const before = cloud.calls('write').length;
  await button('Confirmar Actualización').click();
  await person.confirm(
    '¿Actualizar lista de precios a "MAYORISTA" para 1000 clientes?',
    'Confirmar',
  );
  await person.confirm('Precios actualizados para 1000 clientes.');
  // The update goes out in portions of at most 450 clients: 450 + 450 + 100.
  expect(
    cloud
      .calls('write')
      .slice(before)
      .map(({ paths }) => paths.length),
  ).toEqual([450, 450, 100]);
  await expect(button(/seleccionados$/)).toHaveCount(0);
  // A person picks the list by name, but the client stores its id. Exactly 1000 also shows that
  // the two clients outside the search kept their own lists.
  const withNewList = company.list('clientes').filter((client) => client.lista_precios === 'lp-2');
  expect(withNewList).toHaveLength(1000);
});
