import { expect, journey } from './kit/journey';

const rail = { name: 'Pantallas' };

journey('A narrow role sees little, and more as soon as it may', async ({ company, arrive }) => {
  const permissions = ['gastos:ver_por_cuenta', 'clientes:ver'];
  company.role('cartera', permissions, { expenseAccounts: ['513535'] });
  const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'cartera' });
  const person = await arrive();
  const { page } = person;
  await person.goTo();
  await person.signIn('Administrativo', marta.name, marta.password);

  const refusal = page.getByRole('alert').filter({ hasText: 'Acceso denegado' });
  await expect(refusal.getByRole('button', { name: 'Volver' })).toBeVisible();
  const entries = page.getByRole('navigation', rail).getByRole('button');
  await expect(entries).toHaveCount(4);
  expect(
    await entries.evaluateAll((buttons) => buttons.map((button) => button.getAttribute('title'))),
  ).toEqual(['Contactos', 'Flujo Caja', 'GASTOS GENERALES', 'Salir']);

  company.change('roles/cartera', { permissions: [...permissions, 'dashboard:ver'] });
  await expect(refusal).toBeHidden();
  const sections = page.getByRole('navigation', { name: 'Menú' }).locator('section');
  await expect(sections).toHaveText([
    /Flujo Caja$/,
    /Contactos\s*App Apk$/,
    /administrativo\s*Gastos Generales$/i,
  ]);
  await person.picture('home');
});

journey('The office opens every screen of its menu', async ({ company, arrive }) => {
  company.layOutDemo();
  const person = await arrive();
  const { page } = person;
  await person.enterAs(company.demoUser('Laura Gómez'));

  await page.getByRole('button', { name: /^contactos$/i }).click();
  const entries = page.getByRole('navigation', rail).getByRole('button');
  await expect(entries).toHaveCount(26);
  for (const entry of (await entries.all()).slice(1, -1)) {
    await entry.click();
    // The module to which the screen belongs is marked; the screen itself must not have failed.
    await expect(page.getByRole('navigation', rail).locator('[aria-current]')).toHaveCount(1);
    await expect(page.getByText('Error Sección')).toBeHidden();
  }
});
