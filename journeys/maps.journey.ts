import { expect, journey } from './kit/journey';
import { dragOnScreen, near, ShownMap } from './kit/map';

const SHOP = { lat: 4.44, lng: -75.23 };

journey('A pin is moved, and a phone is led to it', async ({ company, arrive }) => {
  company.store({
    'clientes/C-1': {
      codigo: 'C-1',
      nit: '901234567',
      nombre: 'Ana',
      nombre_negocio: 'Tienda Ana',
      segmento: 'TIENDA',
      celular: '3001234567',
      direccion: 'Calle 1',
      barrio: 'Centro',
      ciudad: 'Ibagué',
      zona: 'Centro',
      vendedor: 'jperez',
      lat: 4.42,
      lng: -75.2,
    },
  });
  company.role('oficina', ['clientes:ver', 'clientes:ver_detalle', 'clientes:editar']);
  const marta = company.user({ id: 'u-20', name: 'Marta Rojas', roleId: 'oficina' });

  const desk = await arrive();
  await desk.enterAs(marta);
  await desk.page
    .getByRole('button', { name: /^contactos$/i })
    .first()
    .click();
  await desk.page.getByRole('button', { name: 'Editar Cliente' }).click();
  await desk.page.getByRole('button', { name: 'Abrir Maps' }).click();
  await desk.page.getByLabel('Buscar lugar').fill('carrera 4');
  await desk.page.getByRole('option', { name: 'Carrera 4 # 11-58' }).click();
  const moved = { lat: 4.444, lng: -75.24 };
  await new ShownMap(desk.page).drag({ lat: 4.44464, lng: -75.2418 }, moved, 24);
  await desk.picture('moved');
  expect(await new ShownMap(desk.page).markers()).toMatchObject([near(moved)]);
  await desk.page.getByRole('dialog').getByRole('button', { name: 'Guardar' }).click();
  await desk.confirm('Ubicación actualizada. Recuerda GUARDAR cambios.');
  await desk.page.getByRole('button', { name: 'Guardar' }).click();
  // Zones and routes believe `lat` and `lng` before the editor's own fields.
  await expect
    .poll(() => company.read('clientes/C-1'))
    .toMatchObject({ ...near(moved), gps_lat: near(moved).lat });

  const [latitud, longitud] = [SHOP.lat, SHOP.lng];
  company.store({
    'clientes/C-1': { codigo: 'C-1', nombre: 'Ana', latitud, longitud },
  });
  const phone = await arrive('phone');
  const { page } = phone;
  const press = (name: string) => page.getByRole('button', { name }).click();
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: 4.43, longitude: -75.24 });
  await phone.enterAs(marta);
  await phone.chooseInSideMenu('Contactos');
  await page.getByRole('button', { name: /^(GPS|Ubicación \(Ver Mapa\))$/ }).click();
  const dialog = page.getByRole('dialog');
  await expect(new ShownMap(page).surface).toBeVisible();
  await press('Trazar Ruta');
  await expect(dialog).toContainText('5 min2,2 km hasta el cliente');
  await press('Iniciar Navegación');
  await expect(dialog.getByRole('status')).toContainText(/↑.*1,1 km/);
  await phone.picture('driving');
  await dragOnScreen(page, { x: 10, y: 450 }, { x: 200, y: 450 });
  await expect(page.getByRole('button', { name: 'Volver a seguir mi ubicación' })).toBeVisible();
  await press('Ver Guía');
  await expect(dialog.getByRole('listitem')).toHaveCount(2);
  await page.goBack();
  await expect(dialog).toBeHidden();
});
