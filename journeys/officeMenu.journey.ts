/*
 * Checks that the office menu follows the rights of a role, also when they change during a
 * session. A user with two rights first meets a refusal and a short rail, and then gains the
 * dashboard without signing in again.
 */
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
  const entries = page.getByRole('navigation', rail).getByRole('button');
  // Waiting for the count comes first, because evaluateAll reads whatever buttons exist at that
  // moment.
  await expect(entries).toHaveCount(4);
  expect(
    await entries.evaluateAll((buttons) => buttons.map((button) => button.getAttribute('title'))),
  ).toEqual(['Contactos', 'Flujo Caja', 'GASTOS GENERALES', 'Salir']);
  await refusal.getByRole('button', { name: 'Contactos' }).click();
  await expect(page.getByRole('heading', { level: 1, name: 'Clientes' })).toBeVisible();
  await page.goBack();

  // The old rights are listed again with the new one, as the field holds the whole list. No reload
  // follows, so the open page has to pick up the change.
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
