/*
 * Creates a client through the office form, tries to take its code a second time, and edits it
 * while the stored record changes underneath. The steps build on each other: the client saved
 * first is the one that blocks the second and is opened for editing at the end. After each save
 * the journey reads the stored record as well as the screen, because a message alone does not
 * prove what was written.
 */
import { expect, journey } from './kit/journey';

journey('A new client, and a code that is taken', async ({ company, cloud, arrive }) => {
  company.store({ 'zonas_distribucion/z-1': { nombre: 'Centro' } });
  company.role('vendedor', []);
  // Carlos never enters; he is there to be chosen as the client's seller.
  company.user({ id: 'carlos-ruiz', name: 'Carlos Ruiz', roleId: 'vendedor' });
  company.role('oficina', ['clientes:ver', 'clientes:crear', 'clientes:editar']);
  const marta = company.user({ id: 'u-20', name: 'Marta Rojas', roleId: 'oficina' });
  const person = await arrive();
  const { page } = person;
  // The service that knows addresses never answers.
  await page.route('**/geocode/json?**', () => {});
  await person.enterAs(marta);
  await page
    .getByRole('button', { name: /^contactos$/i })
    .first()
    .click();

  // It uses the heading helper declared below it, which works because the first call comes after
  // both exist.
  const startClient = async () => {
    await page.getByRole('button', { name: 'Agregar Cliente' }).click();
    await page.getByRole('button', { name: /^Cliente/ }).click();
    await expect(heading('Crear Cliente')).toBeVisible();
  };
  const heading = (name: string) => page.getByRole('heading', { name });
  // Labels are matched exactly, so the star of a required field belongs to the key.
  const fill = async (fields: Record<string, string>) => {
    for (const [label, text] of Object.entries(fields)) {
      await page.getByLabel(label, { exact: true }).fill(text);
    }
  };
  const choose = async (choices: Record<string, string>) => {
    for (const [label, text] of Object.entries(choices)) {
      await page.getByRole('combobox', { name: label, exact: true }).selectOption(text);
    }
  };

  await startClient();
  await fill({ 'NIT *': '901234567' });
  await page.getByRole('button', { name: 'Crear' }).click();
  // The NIT is missing from this list because it was the one field filled in.
  await person.confirm(
    'Faltan datos: Código, Nombre, Negocio, Celular, Dirección, Ciudad, Zona, Vendedor, Barrio',
  );

  // The refused form stays open and keeps its NIT, so that is not typed again. The space after the
  // code is there on purpose: the record must be stored under C-900 without it.
  await fill({
    'Código *': 'C-900 ',
    'Nombre *': 'Ana Torres',
    'Negocio *': 'Tienda La 15',
    'Celular *': '3001234567',
    'Dirección *': 'Carrera 15 # 4-20',
    'Barrio *': 'Centro',
    'Ciudad *': 'Ibagué',
  });
  await choose({ 'Zona *': 'Centro', 'Vendedor *': 'Carlos Ruiz', Canal: 'INTERMEDIO' });
  await person.picture('new client');
  // Two quick clicks must lead to a single call, as counted below. The address lookup hangs, and
  // the client has to be created all the same.
  await page.getByRole('button', { name: 'Crear' }).dblclick();
  await expect(page.getByText('Verificando ubicación exacta con Google...')).toBeVisible();
  await person.confirm('Cliente creado');
  await expect(heading('Crear Cliente')).toBeHidden();
  expect(cloud.calls('guardarClienteSeguro')).toHaveLength(1);
  // The seller was chosen by name, yet the record also holds his id.
  expect(company.read('clientes/C-900')).toMatchObject({
    codigo: 'C-900',
    tipo_contacto: 'CLIENTE',
    canal: 'INTERMEDIO',
    canal_origen: 'MANUAL',
    vendedor: 'Carlos Ruiz',
    vendedor_id: 'carlos-ruiz',
  });

  await startClient();
  // The same code in small letters counts as taken.
  await fill({
    'Código *': 'c-900',
    'NIT *': '1',
    'Nombre *': 'Otra',
    'Negocio *': 'Otra tienda',
    'Celular *': '300',
    'Dirección *': 'Calle 1',
    'Barrio *': 'Centro',
    'Ciudad *': 'Ibagué',
  });
  await choose({ 'Zona *': 'Centro', 'Vendedor *': 'Carlos Ruiz' });
  await page.getByRole('button', { name: 'Crear' }).click();
  await person.confirm('Ya existe un cliente con el código C-900.');
  // A refusal must not empty the form, nor touch the client that owns the code.
  await expect(page.getByLabel('Negocio *')).toHaveValue('Otra tienda');
  expect(company.read('clientes/C-900')).toMatchObject({ nombre: 'Ana Torres' });

  // A seller's order reaches the client while somebody types.
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await page
    .getByRole('row', { name: /Tienda La 15/ })
    .getByTitle('Editar')
    .click();
  await expect(heading('Editar Cliente')).toBeVisible();
  // This edit stays unsaved while the record changes, so the form holds a typed value and a newer
  // stored one at once.
  await fill({ 'Celular *': '3119998877' });
  company.change('clientes/C-900', { last_order_date: '2026-06-10', encargado_compras: 'Luis' });
  // A field nobody has touched takes the new value from the store.
  await expect(page.getByLabel('Encargado de Compras')).toHaveValue('Luis');
  await person.saveInVain(page.getByRole('button', { name: 'Guardar' }));
  // The typed number outlives both the change from outside and the attempt to save, so the next
  // click can still send it.
  await expect(page.getByLabel('Celular *')).toHaveValue('3119998877');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(heading('Editar Cliente')).toBeHidden();
  // Saving must add the typed number without putting older values over the order date and the
  // buyer that arrived meanwhile.
  expect(company.read('clientes/C-900')).toMatchObject({
    celular: '3119998877',
    last_order_date: '2026-06-10',
    encargado_compras: 'Luis',
  });
});
