// What stands on screen before the server's lists have come: on a bad line people work with it for minutes.
import { expect, journey } from './kit/journey';

journey('What a device remembers goes over nobody’s change', async ({ company, cloud, arrive }) => {
  company.role('oficina', ['admin:full_access']);
  const marta = company.user({ id: 'u-20', name: 'Marta Rojas', roleId: 'oficina' });
  const price = (precio_base: number) => ({ precio_base });
  company.store({
    'zonas_distribucion/z-1': { nombre: 'Centro' },
    'configuracion/listasPrecios': {
      items: [
        { id: 'lp-1', nombre: 'GENERAL' },
        { id: 'lp-2', nombre: 'MAYORISTA' },
      ],
    },
    'clientes/C-1': {
      codigo: 'C-1',
      nombre: 'Ana Torres',
      nombre_negocio: 'Tienda La 15',
      nit: '1',
      celular: '300',
      direccion: 'Carrera 15',
      barrio: 'Centro',
      ciudad: 'Ibagué',
      segmento: 'TIENDA',
      zona: 'Centro',
      lista_precios: 'lp-1',
      vendedor: 'Marta Rojas',
      gps_url: 'https://maps.app.goo.gl/abc',
    },
    'productos/ARROZ': {
      sku: 'ARROZ',
      nombre: 'Arroz',
      stock_disponible: 5,
      costo: 700,
      precios: { 'lp-1': price(1500), 'lp-2': price(1300) },
    },
  });
  const person = await arrive();
  const { page } = person;
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  const row = (name: string) => page.getByRole('row').filter({ hasText: name });
  await person.enterAs(marta);
  await person.returnToScreen('INVENTARIO_LIST');
  await expect(row('Arroz')).toContainText('1.300');

  // The office works on while the page is closed; opened again, it has only what this device remembers.
  await page.goto('about:blank');
  const release = cloud.holdBack(['clientes', 'productos']);
  company.change('clientes/C-1', { celular: '311', lista_precios: 'lp-2' });
  company.change('productos/ARROZ', { precios: { 'lp-1': price(1500), 'lp-2': price(1400) } });
  await person.goTo();
  await person.returnToScreen('INVENTARIO_LIST');
  await expect(row('Arroz')).toContainText('1.300');
  await button('Ajuste Manual: Arroz').click();
  await page.getByRole('textbox', { name: 'GENERAL' }).fill('1.600');
  await page.getByLabel('Reseña de auditoría').fill('Nueva lista');
  await button('Confirmar').click();
  await person.confirm('Producto ARROZ actualizado y 1 cambios auditados.');
  expect(company.read('productos/ARROZ')?.precios).toMatchObject({
    'lp-1': price(1600),
    'lp-2': price(1400),
  });

  await person.returnToScreen('CLIENTES_LIST');
  await row('Tienda La 15').getByTitle('Editar').click();
  await page.getByLabel('Barrio *').fill('Belén');
  await button('Guardar').click();
  await person.confirm('Cliente');
  expect(company.read('clientes/C-1')).toMatchObject({
    barrio: 'Belén',
    celular: '311',
    lista_precios: 'lp-2',
  });

  await person.returnToScreen('COSTOS');
  await expect(row('Arroz')).toContainText('1.300');
  await button('APLICAR MARGEN A 1').click();
  await expect(page.getByText(/Los productos aún se están cargando/)).toBeVisible();
  await person.picture('no mass change yet');
  release();
  await expect(row('Arroz')).toContainText('1.400');
  await button('APLICAR MARGEN A 1').click();
  await expect(page.getByText(/Precios actualizados en 1 productos/)).toBeVisible();
  expect(company.read('productos/ARROZ')?.precios).toMatchObject({
    'lp-1': price(1600),
    'lp-2': { ...price(1400), costo: 700 },
  });
});
