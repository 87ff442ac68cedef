import { expect, journey } from './kit/journey';

journey('A supplier is found, or created without leaving the form', async ({ company, arrive }) => {
  company.store({
    'clientes/C-1': { codigo: 'C-1', nombre: 'Ana', nombre_negocio: 'Panadería El Sol' },
    'clientes/CONTACTO-900': {
      codigo: 'CONTACTO-900',
      nombre: 'Harinas del Tolima',
      nit: '900111222',
      celular: '3105550000',
      correo: 'ventas@harinas.co',
      tipo_contacto: 'BENEFICIARIO_PROVEEDOR',
    },
  });
  company.role('compras', ['compras:crear', 'clientes:ver', 'clientes:ver_detalle']);
  const marta = company.user({ id: 'u-20', name: 'Marta Rojas', roleId: 'compras' });
  const person = await arrive();
  const { page } = person;
  await person.enterAs(marta);
  await page
    .getByRole('button', { name: /^mercancia$/i })
    .first()
    .click();

  const field = page.getByLabel('Proveedor', { exact: true });
  const nit = page.getByLabel('NIT', { exact: true });
  const suggestion = page.getByRole('listbox').getByRole('option');
  await field.click();
  await expect(page.getByText('Escriba nombre, identificación')).toBeVisible();
  for (const text of ['harinas del', '900111', '310555', 'ventas@']) {
    await field.fill(text);
    await expect(suggestion).toHaveText(/Harinas del Tolima.*900111222 · 3105550000/);
  }
  await suggestion.click();
  await expect(field).toHaveValue('Harinas del Tolima');
  await expect(nit).toHaveValue('900111222');

  await field.fill('Empaques Ibagué');
  await expect(nit).toHaveValue('');
  await page.getByLabel('Observaciones').fill('Urgente');
  await page.getByTitle('Crear beneficiario o proveedor').click();
  const dialog = page.getByRole('dialog');
  await expect(dialog.getByLabel('Nombre o razón social *')).toHaveValue('Empaques Ibagué');
  await dialog.getByLabel('NIT o cédula *').pressSequentially('901.222-3');
  await dialog.getByLabel('NIT o cédula *').press('Enter');
  await person.picture('new supplier');
  await dialog.getByRole('button', { name: 'Crear' }).click();
  await person.confirm('Contacto creado y seleccionado.');
  await expect(dialog).toBeHidden();
  await expect(nit).toHaveValue('901.222-3');
  await expect(page.getByLabel('Observaciones')).toHaveValue('Urgente');
  expect(company.read('clientes/CONTACTO-901222-3')).toMatchObject({
    nombre: 'Empaques Ibagué',
    nombre_negocio: 'Empaques Ibagué',
    tipo_contacto: 'BENEFICIARIO_PROVEEDOR',
    activo: true,
    ultimo_visita: '',
  });

  // Typed once more, the supplier is chosen in place of being created.
  await field.fill('');
  await page.getByTitle('Crear beneficiario o proveedor').click();
  await dialog.getByLabel('NIT o cédula *').fill('901.222-3');
  await dialog.getByLabel('Nombre o razón social *').fill('Empaques');
  await dialog.getByRole('button', { name: 'Crear' }).click();
  await person.confirm('El contacto ya existe y fue seleccionado.');
  await expect(dialog).toBeHidden();
  await expect(field).toHaveValue('Empaques Ibagué');

  await person.returnToScreen('CLIENTES_VIEW', 'CONTACTO-901222-3');
  await expect(page.getByRole('heading', { name: 'Detalle del Proveedor' })).toBeVisible();
  await expect(page.getByLabel('NIT o cédula *')).toHaveValue('901.222-3');
});
