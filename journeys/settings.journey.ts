/*
 * Plays four journeys through the settings screens: company data and numberings, roles, users, and
 * a list of packagings. Each stores its role and documents through company, signs somebody in,
 * works the page and compares what is stored with what was typed. Refused reads and changes behind
 * an open form come from the test itself, to show that a save keeps what its user did not touch.
 * The steps build on one another: what one typed, created or left in a form is expected further
 * down.
 */
import type { Page } from 'playwright/test';
import { expect, journey } from './kit/journey';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * Goes by the strong text inside the button, since the button may hold more words than the label
 * and an exact match on its name would then miss it.
 */
const card = (page: Page, label: string) =>
  page
    .getByRole('button')
    .filter({ has: page.locator('strong').getByText(label, { exact: true }) });
const row = (page: Page, text: string) => page.getByRole('listitem').filter({ hasText: text });

const ADMIN = { id: 'u-1', name: 'Laura Gómez', roleId: 'administrador' };
const SETTINGS = 'configuracion/ajustesApp';
const NUMBERINGS = 'configuracion/maestroNumeraciones';
const MANIFEST_NUMBERINGS = 'configuracion/maestroNumeracionesManifiestos';
/**
 * An active numbering from 1 to 1000, with its prefix as its id: range('REM-', 57) hands out 57
 * next.
 */
const range = (prefijo: string, siguienteNum: number) => ({
  id: prefijo,
  prefijo,
  numInicial: 1,
  numFinal: 1000,
  siguienteNum,
  activa: true,
});

journey('Settings change what was typed and nothing else', async ({ company, cloud, arrive }) => {
  company.role('administrador', ['admin:full_access']);
  const identity = { companyName: 'Distribuidora Prueba', companyNit: '901.234.567-8' };
  // The name, the NIT and receipt.showLogo come from here and no saved form types them again, so
  // finding them at the end shows that a save keeps them. The document under empresas has the
  // digits of the NIT in its id: 901.234.567-8 gives 9012345678.
  company.store({
    [SETTINGS]: { settings: { ...identity, printSettings: { receipt: { showLogo: true } } } },
    [NUMBERINGS]: { numeraciones: [range('REM-', 57)] },
    [MANIFEST_NUMBERINGS]: { numeraciones: [range('MAN-', 3)] },
    'empresas/co-9012345678': { configuracionContable: { marco: 'GRUPO_3' } },
  });
  const person = await arrive('desk');
  // Set before the sign-in, so that the settings are refused when the app first asks for them.
  // Nothing lifts the refusal, yet a later read works: it does not last.
  cloud.fail({ call: 'read', path: SETTINGS, how: 'refuse', status: 'PERMISSION_DENIED' });
  person.expectErrors(/Refused by the test/);
  const { page } = person;
  await person.enterAs(company.user(ADMIN));
  await page.getByRole('button', { name: 'AJUSTES' }).first().click();

  await card(page, 'DATOS DE EMPRESA').click();
  await page.getByLabel('Teléfono de Contacto').fill('311 222 3344');
  await expect(page.getByLabel('Nombre de la Empresa')).toHaveValue('Quorvel App');
  await button(page, 'Guardar Cambios').click();
  // The form shows a default name, and saving it would overwrite the real one. So the save is
  // turned down and the stored values are fetched. The phone is not typed again but is expected at
  // the end, so the fetch may not clear it.
  await person.confirm('Los datos guardados no se habían cargado.');
  await expect(page.getByLabel('Nombre de la Empresa')).toHaveValue(identity.companyName);
  const picker = page.locator('input[type=file]');
  await picker.setInputFiles({ name: 'a.txt', mimeType: 'text/plain', buffer: Buffer.from('a') });
  await person.confirm('El archivo debe ser una imagen.');
  await picker.setInputFiles({
    name: 'logo.png',
    mimeType: 'image/png',
    buffer: await page.screenshot(),
  });
  await expect(page.getByAltText('Vista previa del logo')).toHaveAttribute('src', /logos/);
  await button(page, 'Guardar Cambios').click();
  await person.confirm('Datos guardados.');

  await card(page, 'DATOS DE EMPRESA').click();
  await page.reload();
  await expect(page.getByLabel('Nombre de la Empresa')).toHaveValue(identity.companyName);
  // Without '-8' this is no longer the number the accounting was opened with. Cancelar must leave
  // the stored NIT alone, which the check of identity below confirms.
  await page.getByLabel('NIT').fill('901.234.567');
  await button(page, 'Guardar Cambios').click();
  await person.confirm('La contabilidad está activa con el NIT 901.234.567-8.', 'Cancelar');
  await person.picture('company');
  await page.goBack();

  await card(page, 'CONFIG IMPRESION').click();
  // This switch acts on the letter format: showUnitPrice ends false under letter and true under
  // receipt. The cleared title has to be stored as empty, not replaced by a default.
  await page.getByRole('switch', { name: 'Mostrar Precio Unitario' }).uncheck();
  await page.getByLabel('Título del Documento').fill('');
  await person.saveInVain(page.getByRole('button', { name: /^Guardar/ }));
  await page.keyboard.press('Enter');
  await person.confirm('Ajustes de impresión guardados.');
  expect(company.read(SETTINGS)).toMatchObject({
    settings: {
      ...identity,
      companyPhone: '311 222 3344',
      logoUrl: expect.stringContaining('logos'),
      printSettings: {
        title: '',
        receipt: { showLogo: true, showUnitPrice: true },
        letter: { showUnitPrice: false },
      },
    },
  });

  await card(page, 'ESTADOS DE PEDIDO').click();
  await page.getByLabel('Nombre del Estado:').fill(' entregado ');
  await page.keyboard.press('Enter');
  await person.confirm('Estado creado correctamente');
  await expect(page.getByText('Estados Existentes (7)')).toBeVisible();
  await row(page, 'FACTURADO').getByRole('button', { name: 'Eliminar' }).click();
  await person.confirm('No se puede eliminar un estado crítico del sistema');
  await page.goBack();

  cloud.fail({
    call: 'read',
    path: MANIFEST_NUMBERINGS,
    how: 'refuse',
    status: 'PERMISSION_DENIED',
  });
  await card(page, 'NUMERACIÓN FACTURAS').click();
  await button(page, 'Editar').click();
  await page.getByRole('dialog').getByLabel('N° Final').fill('2000');
  // While the dialog is open the next number moves from 57 to 58, as when a document is issued
  // meanwhile. Saving the new end number must keep 58; writing back 57 would hand out one number
  // twice.
  company.store({ [NUMBERINGS]: { numeraciones: [range('REM-', 58)] } });
  await page.keyboard.press('Enter');
  await person.confirm('Numeración actualizada.');
  await page.getByLabel('Prefijo').fill('FV-');
  await page.keyboard.press('Enter');
  await person.confirm('Numeración creada correctamente.');
  // Creating FV- switches REM- off. The list is compared in length and order as well, so a lost or
  // doubled entry fails too.
  expect(company.read(NUMBERINGS)).toMatchObject({
    numeraciones: [
      { numFinal: 2000, siguienteNum: 58, activa: false },
      { prefijo: 'FV-', activa: true },
    ],
  });

  await page.getByText('Manifiestos', { exact: true }).click();
  // While the list is unread nothing may be added to it, or MAN- could be lost on saving.
  // Reintentar reads it, and RUTA- then goes behind MAN-.
  await expect(button(page, 'Crear Numeración')).toBeHidden();
  await button(page, 'Reintentar').click();
  await page.getByLabel('Prefijo').fill('RUTA-');
  await page.keyboard.press('Enter');
  await person.confirm('Numeración creada correctamente.');
  expect(company.read(MANIFEST_NUMBERINGS)).toMatchObject({
    numeraciones: [{ prefijo: 'MAN-' }, { prefijo: 'RUTA-' }],
  });
});

journey('Settings give a new role its expense accounts', async ({ company, arrive }) => {
  company.role('administrador', ['admin:full_access']);
  // Without a name the role list leaves it out.
  company.store({ 'roles/cartera': { permissions: ['clientes:ver'] } });
  const person = await arrive('desk');
  const { page } = person;
  await person.enterAs(company.user(ADMIN));
  await page.getByRole('button', { name: 'AJUSTES' }).first().click();
  await card(page, 'ROLES Y PERMISOS').click();

  // The order counts. The first name creates the role, and the third meets it again in lower case.
  // 'Cartera' meets the stored role by its id, though the list does not show it. '¿?' has nothing
  // to build an id from.
  for (const [name, answer] of [
    ['Jefe de Bodega', 'Rol creado exitosamente con ID: "jefe_de_bodega"'],
    ['Cartera', 'Ya existe un rol con el identificador "cartera"'],
    ['jefe de bodega', 'Ya existe un rol con ese nombre.'],
    ['¿?', 'al menos una letra o un número'],
  ] as const) {
    await page.getByLabel('Nombre del Rol').fill(name);
    await page.keyboard.press('Enter');
    await person.confirm(answer);
  }
  expect(company.read('roles/cartera')).toMatchObject({ permissions: ['clientes:ver'] });

  const box = (name: string) => page.getByRole('checkbox', { name, exact: true });
  await row(page, 'Jefe de Bodega').getByRole('button', { name: 'Editar' }).click();
  // The two views of expenses exclude each other: ticking Gastos brings the full one, and the view
  // by account takes it away. That view needs at least one account, so the first save is refused.
  await box('Gastos').check();
  await expect(box('Ver todos los gastos')).toBeChecked();
  await box('Ver gastos por cuentas contables').check();
  await expect(box('Ver todos los gastos')).not.toBeChecked();
  await button(page, 'Guardar Cambios').click();
  await person.confirm('Selecciona al menos una cuenta contable');
  await page.getByText('Seleccionar cuentas').click();
  await box('Gastos financieros').check();
  await box('Revisar documentos recibidos').check();
  await person.picture('editor');
  await button(page, 'Guardar Cambios').click();
  await person.confirm('Rol guardado correctamente.');
  await expect(row(page, 'Jefe de Bodega')).toContainText('Permisos: 12');
  expect(company.read('roles/jefe_de_bodega')).toMatchObject({
    expenseAccounts: ['5305'],
    permissions: expect.arrayContaining(['buzon:revisar', 'facturacion_electronica:revisar']),
  });

  await row(page, 'Jefe de Bodega').getByRole('button', { name: 'Eliminar' }).click();
  await person.confirm('eliminar este rol', 'Confirmar');
  await person.confirm('Rol eliminado correctamente.');
  await expect(row(page, 'Jefe de Bodega')).toBeHidden();

  // Laura is the sole user here, so without this refusal nobody would be left with full access.
  await row(page, 'administrador').getByRole('button', { name: 'Editar' }).click();
  await box('Acceso Total (Super Admin)').uncheck();
  await button(page, 'Guardar Cambios').click();
  await person.confirm('Ningún usuario activo quedaría con acceso total.');
  expect(company.read('roles/administrador')?.permissions).toEqual(['admin:full_access']);
});

journey('Settings create, shut out and delete a user', async ({ company, arrive }) => {
  company.role('administrador', ['admin:full_access']);
  const person = await arrive('desk');
  const { page } = person;
  await person.enterAs(company.user(ADMIN));
  await page.getByRole('button', { name: 'AJUSTES' }).first().click();
  await card(page, 'GESTION DE USUARIOS').click();
  await expect(page.getByText('Activos: 1')).toBeVisible();

  // Fills in name and password alone; the limits typed further down have to stay in the form after
  // the refused first try.
  const create = async (name: string, password: string, answer: string) => {
    await page.getByLabel('Nombre de Usuario').fill(name);
    await page.getByLabel('Contraseña').fill(password);
    await button(page, 'Crear Usuario').click();
    await person.confirm(answer);
  };
  const user = row(page, 'prueba.uno');
  const press = async (name: string, answer: string) => {
    await user.getByRole('button', { name }).click();
    await person.confirm('prueba.uno', 'Confirmar');
    await person.confirm(answer);
  };
  // Both are too high: 150 is cut to 100 % and 1500 to 999 units, as the new user's row shows.
  await page.getByLabel('Máximo del pedido (%)').fill('150');
  await page.getByLabel('Máximo de unidades').fill('1500');
  person.expectErrors(/409.*managedAuthProvisionUser/);
  await create('prueba.uno', '12345', 'al menos 6 caracteres');
  await create('prueba.uno', '123456', 'Usuario creado exitosamente.');
  await expect(user).toContainText('Cambios/Dev. 100% · 999 und.');
  // 'Prueba Uno' and 'prueba.uno' lead to the same sign-in account, so this one is refused. The
  // 409 announced above belongs to it.
  await create(
    'Prueba Uno',
    '123456',
    'La cuenta Auth ya existe y está enlazada con otro usuario.',
  );
  // The editor stays open from here to the save further down, while the user signs in elsewhere
  // and is switched off. That save must bring the phone number and leave the newer status,
  // Inactivo, as it is.
  await user.getByRole('button', { name: 'Editar' }).click();
  await page.getByLabel('Celular').fill('3001112233');

  const newcomer = await arrive('desk');
  await newcomer.goTo();
  await newcomer.signIn('Administrativo', 'prueba.uno', '123456');
  await expect(newcomer.page.getByRole('button', { name: 'AJUSTES' }).first()).toBeVisible();
  await newcomer.page.goto('about:blank');

  const profiles = () => company.list('usuarios');
  const profile = profiles().find(({ username }) => username === 'prueba.uno');
  expect(profile).toMatchObject({ max_ediciones_factura: 999 });
  expect(JSON.stringify(profile)).not.toMatch(/authUid|password/);
  company.change(`usuarios/${profile?.id}`, { activo: false });
  await expect(user).toContainText('Inactivo');
  await button(page, 'Guardar Cambios').click();
  await person.confirm('¿Guardar cambios para prueba.uno?', 'Confirmar');
  await person.confirm('Usuario actualizado.');
  await expect(user).toContainText('Cel: 3001112233');
  await expect(user).toContainText('Inactivo');
  // The name from the refused creation is still in its form; editing another user must not empty
  // it.
  await expect(page.getByLabel('Nombre de Usuario')).toHaveValue('Prueba Uno');

  await press('Reactivar', 'Usuario reactivado.');
  await press('Desactivar', 'Usuario desactivado.');
  // Deletion has to take both the profile and the entry in auth_users, leaving Laura's. Otherwise
  // the creation below, with the same name, would meet the old account.
  await press('Eliminar', 'Usuario eliminado permanentemente.');
  expect(profiles()).toHaveLength(1);
  expect(company.list('auth_users')).toHaveLength(1);
  await create('prueba.uno', '654321', 'Usuario creado exitosamente.');
});

journey('Settings never wipe a list that could not be read', async ({ company, cloud, arrive }) => {
  const PACKAGINGS = 'configuracion/maestroEmpaques';
  company.role('bodega', ['dashboard:ver', 'ajustes:ver', 'ajustes:editar_empaques']);
  company.store({ [PACKAGINGS]: { items: [{ id: 'emp-1', nombre: 'CAJA' }] } });
  cloud.fail({ call: 'read', path: PACKAGINGS, how: 'refuse', status: 'PERMISSION_DENIED' });
  const person = await arrive('desk');
  const { page } = person;
  person.expectErrors(/Refused by the test/);
  await person.enterAs(company.user({ ...ADMIN, roleId: 'bodega' }));
  await page.getByRole('button', { name: 'AJUSTES' }).first().click();
  // The visible card is awaited first, because the check for a hidden one would also pass on a
  // screen that has not loaded.
  await expect(card(page, 'EMPAQUES')).toBeVisible();
  await expect(card(page, 'CANALES')).toBeHidden();
  await card(page, 'EMPAQUES').click();

  const name = page.getByPlaceholder('NUEVO ITEM');
  await name.fill('ristra');
  await name.press('Enter');
  await person.confirm('Los datos guardados no se habían cargado.');
  await expect(row(page, 'CAJA')).toBeVisible();
  // The text is still in the field, so Enter alone sends it again, now on top of the list that was
  // read. The poll waits for the write: RISTRA, in capitals, ahead of CAJA.
  await name.press('Enter');
  await expect
    .poll(() => company.read(PACKAGINGS))
    .toMatchObject({ items: [{ nombre: 'RISTRA' }, { nombre: 'CAJA' }] });
});
