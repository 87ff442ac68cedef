import type { Page } from 'playwright';
import type { User } from './kit/company';
import { expect, journey } from './kit/journey';
import type { LoginCard } from './kit/person';

/** The browser tells a page that is shown again; this is how it reads there. */
const hideAndShow = (page: Page) =>
  page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));

const storedSession = (page: Page) =>
  page.evaluate(() => {
    const read = (storage: Storage) =>
      JSON.parse(storage.getItem('app_session_secure_v1') ?? 'null');
    return { tab: read(sessionStorage), browser: read(localStorage) };
  });

/** In any tab, with "Mantener sesión iniciada". */
async function signInToStay(page: Page, card: LoginCard, { name, password }: User) {
  await page.getByRole('button', { name: card }).click();
  await page.getByLabel('Mantener sesión iniciada').check();
  await page.getByPlaceholder('Usuario').fill(name);
  await page.getByPlaceholder('Contraseña').fill(password);
  await page.keyboard.press('Enter');
}

journey('a seller signs in, changes role and is shut out', async ({ company, arrive }) => {
  company.role('vendedor', ['ventas:ver']);
  company.role('mercaderista', ['visitas:ver']);
  const jose = company.user({ id: 'u-10', name: 'José Pérez', roleId: 'vendedor' });
  const [{ id: uid } = { id: '' }] = company.list('auth_users');
  const index = `auth_users/${uid}`;
  company.remove(index);

  const person = await arrive('phone');
  const { page } = person;
  const dialog = page.getByRole('alertdialog');
  /** Every home names its user's role at the top. */
  const roleShown = (role: string) => page.getByText(role, { exact: true }).first();

  await person.goTo();
  await expect(page.getByRole('button')).toHaveText([
    'Administrativo',
    'Vendedor',
    'Mercaderista',
    'Entregador',
    'Supervisor',
    'Demo',
  ]);

  await person.signIn('Supervisor', jose.name, jose.password);
  await person.confirm(
    'El rol seleccionado no coincide con el usuario. Para asistente elige Administrativo.',
  );
  expect(company.read(index)).toBeUndefined();

  await page.getByRole('button', { name: 'Elegir otro rol' }).click();
  await person.signIn('Vendedor', jose.name, jose.password);
  await expect(roleShown('Vendedor')).toBeVisible();
  await expect
    .poll(() => company.read(index))
    .toMatchObject({
      userId: 'u-10',
      roleId: 'vendedor',
      username: 'José Pérez',
      authEmail: jose.address,
      active: true,
    });
  expect(await storedSession(page)).toEqual({
    tab: { user: 'u-10', role: 'vendedor', roleId: 'vendedor', displayName: 'José Pérez' },
    browser: null,
  });

  await page.reload();
  await expect(roleShown('Vendedor')).toBeVisible();
  await person.picture('as a seller');

  company.change('usuarios/u-10', { roleId: 'mercaderista' });
  await expect(roleShown('Mercaderista')).toBeVisible();
  await expect(page.getByLabel('Inicio del mercaderista').getByRole('button')).toHaveCount(12);
  await person.picture('as a merchandiser');

  // From here on the cloud refuses him everything but this entry.
  person.expectErrors(/insufficient permissions/, /status of 403/);
  company.change(index, { active: false });
  await hideAndShow(page);
  await expect(dialog).toHaveCount(1);
  await person.confirm(
    'La sesión de seguridad no coincide con el usuario activo. Ingresa nuevamente.',
  );
  await person.signIn('Mercaderista', jose.name, jose.password);
  await person.confirm('Este usuario esta inactivo.');
});

journey('somebody stays signed in until signing out', async ({ company, localCloud, arrive }) => {
  company.role('supervisor', ['reportes:ver']);
  const sofia = company.user({ id: 'u-4', name: 'Sofía Mejía', roleId: 'supervisor' });
  const person = await arrive('phone');
  await person.goTo();
  await signInToStay(person.page, 'Supervisor', sofia);
  await expect(person.page.getByText(sofia.name)).toBeVisible();

  // On a line that hangs, the SDK says nothing for half a minute.
  const hanging = await person.page.context().newPage();
  const line = await hanging.context().newCDPSession(hanging);
  await line.send('Fetch.enable', {
    patterns: [localCloud.firestore, localCloud.services].map((at) => ({ urlPattern: `${at}/*` })),
  });
  await hanging.goto('/');
  await expect(hanging.locator('.authenticated-mobile-landing')).toBeVisible({ timeout: 25_000 });
  await hanging.close();

  // Another tab knows nothing but what the browser keeps.
  const tab = await person.page.context().newPage();
  await tab.goto('/');
  await expect(tab.getByText(sofia.name)).toBeVisible();
  await tab.getByRole('button', { name: 'Cerrar sesion' }).click();
  await expect(tab.getByRole('button', { name: 'Administrativo' })).toBeVisible();
  // The lists of the first tab may be refused just before it follows.
  person.expectErrors(/insufficient permissions/);
  await expect(person.page.getByRole('button', { name: 'Administrativo' })).toBeVisible();
  await tab.reload();
  await expect(tab.getByRole('button', { name: 'Administrativo' })).toBeVisible();
  expect(await storedSession(tab)).toEqual({ tab: null, browser: null });
});

journey(
  'a browser belongs to one person in all its tabs',
  async ({ company, cloud, clock, arrive }) => {
    company.role('supervisor', ['reportes:ver']);
    company.role('vendedor', ['ventas:ver']);
    const ana = company.user({ id: 'u-5', name: 'Ana Díaz', roleId: 'vendedor' });
    const uid = String(company.list('auth_users')[0]?.id);
    const sofia = company.user({ id: 'u-4', name: 'Sofía Mejía', roleId: 'supervisor' });
    const rename = (id: string, name: string) =>
      company.change(`usuarios/${id}`, { username: name, nombre: name });
    const SIGN_IN_AGAIN =
      'La sesión de seguridad no coincide con el usuario activo. Ingresa nuevamente.';

    // This tab stays at the login screen, as one that the browser brings back in the morning.
    const person = await arrive('desk');
    const idle = person.page;
    await person.goTo();
    await expect(idle.getByRole('button', { name: 'Supervisor' })).toBeVisible();

    const [first, second] = [await idle.context().newPage(), await idle.context().newPage()];
    // The browser holds back a hidden tab for so long that the database client takes it for closed.
    const heldBack = idle.evaluate(() => {
      const end = performance.now() + 20_000;
      while (performance.now() < end);
    });
    await first.waitForTimeout(6000);
    await first.goto('/');
    await signInToStay(first, 'Vendedor', ana);
    await expect(first.getByText(ana.name).first()).toBeVisible();
    await heldBack;
    await second.goto('/');
    await expect(second.getByText(ana.name).first()).toBeVisible();
    rename('u-5', 'Ana María');
    for (const tab of [first, second])
      await expect(tab.getByText('Ana María').first()).toBeVisible();

    // The browser complains of the refused password and of what a tab still asks after its sign-in has ended.
    person.expectErrors(/status of 40[03]/, /insufficient permissions/);
    await signInToStay(idle, 'Supervisor', { ...sofia, password: 'otra-clave' });
    await person.confirm('Usuario o contraseña incorrectos.');
    rename('u-5', 'Ana Díaz');
    for (const tab of [first, second])
      await expect(tab.getByText('Ana Díaz').first()).toBeVisible();

    await idle.getByPlaceholder('Contraseña').fill(sofia.password);
    await idle.keyboard.press('Enter');
    for (const tab of [first, second]) {
      await expect(tab.getByRole('alertdialog')).toContainText(SIGN_IN_AGAIN);
    }
    await expect(idle.getByText(sofia.name)).toBeVisible();
    rename('u-4', 'Sofía Gómez');
    await expect(idle.getByText('Sofía Gómez')).toBeVisible();

    // A new password ends what was signed in with the old one, at the next renewal.
    await first.getByRole('button', { name: 'Entendido' }).click();
    await signInToStay(first, 'Vendedor', ana);
    await expect(first.getByText('Ana Díaz').first()).toBeVisible();
    // An open tab may hear of it by itself, and the next start would take its message away.
    await first.goto('about:blank');
    cloud.data.accounts.setPassword(uid, 'nueva-clave');
    await clock.moveTo('2026-06-10 11:30');
    await first.goto('/');
    await expect(first.getByRole('alertdialog')).toContainText(SIGN_IN_AGAIN);
    await first.getByRole('button', { name: 'Entendido' }).click();
    await signInToStay(first, 'Vendedor', { ...ana, password: 'nueva-clave' });
    await expect(first.getByText('Ana Díaz').first()).toBeVisible();
  },
);
