/*
 * Checks how the browser's back button and a finger drawn from near the left edge move through the
 * app's screens. One journey does so in an administrator's reports, the other among a seller's
 * screens and the dialogs that cover them. Both build up the browser's history first, so the order
 * of the visits decides what a step back must show. The touch helpers only move the finger; the
 * journeys judge the result by what is on the screen.
 */
import type { Page } from 'playwright';
import { expect, journey } from './kit/journey';
import { ShownMap } from './kit/map';
import { aRoute, aShop, openOrderOf, pressInBar, SELLER_KEYS } from './kit/sellerDay';

/** A finger that goes to the right from a point near the left edge; CSS pixels and milliseconds. */
async function swipe(page: Page, start: { x: number; y: number }, way: number, duration: number) {
  // Raw touches go through Chromium's own protocol, so this gesture needs a Chromium browser.
  const finger = await page.context().newCDPSession(page);
  const steps = 5;
  const touch = (type: 'touchStart' | 'touchMove', x: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y: start.y }] });
  await touch('touchStart', start.x);
  // The way and the time are cut into equal parts: 60 pixels in 300 ms become five moves of 12
  // pixels, 60 ms apart.
  for (let step = 1; step <= steps; step += 1) {
    await page.waitForTimeout(duration / steps);
    await touch('touchMove', start.x + (way * step) / steps);
  }
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await finger.detach();
}

/** One that goes a step back. A busy machine can stretch it beyond the second in which it counts. */
const swipeBack = (page: Page, start: { x: number; y: number }, arrival: () => Promise<void>) =>
  expect(async () => {
    // A try that does not arrive is made again from the start. The arrival should wait generously,
    // because a repeated swipe after a late success could go back one step too many.
    await swipe(page, start, 60, 300);
    await arrival();
  }).toPass({ timeout: 60_000 });

journey('Back works in the office as on a phone', async ({ company, arrive }) => {
  company.role('administrador', ['admin:full_access']);
  const laura = company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'administrador' });
  const person = await arrive('phone');
  const { page } = person;
  await person.enterAs(laura);

  const home = page.getByRole('region', { name: 'Mes' });
  const grid = page.getByRole('heading', { name: 'Auditoría', exact: true });
  const card = page.getByRole('button', { name: /REPORTE DE COMPRAS/ });
  const entries = () => page.evaluate(() => history.length);
  const chooseReports = async () => {
    await person.chooseInSideMenu('AUDITORÍA');
    await expect(grid).toBeVisible();
  };

  await expect(home).toBeVisible();
  await chooseReports();
  await person.picture('cards');
  await card.click();
  await expect(grid).toBeHidden();
  await person.picture('report');
  // Taken with the report open, when the history is at its deepest so far.
  const longest = await entries();
  await page.goBack();
  await expect(grid).toBeVisible();
  await page.goBack();
  await expect(home).toBeVisible();
  // Going back moves within the history and leaves its length alone. A different number would mean
  // that the app wrote entries of its own on the way back.
  expect(await entries()).toBe(longest);

  await chooseReports();
  await card.click();
  await expect(grid).toBeHidden();
  const nearEdge = { x: 30, y: 700 };
  // As fast as the swipe that counts, 0.2 pixels per ms, but 40 pixels long instead of 60, so only
  // the distance can make the difference.
  await swipe(page, nearEdge, 40, 200);
  // Long enough for a step back that must not come.
  await page.waitForTimeout(600);
  await expect(grid).toBeHidden();
  await swipeBack(page, nearEdge, () => expect(grid).toBeVisible({ timeout: 8000 }));
  const place = await card.boundingBox();
  // Long enough to count elsewhere, but it starts on the card, 20 pixels below its top edge, and
  // there the grid must stay.
  await swipe(page, { x: 30, y: (place?.y ?? 0) + 20 }, 60, 300);
  await page.waitForTimeout(600);
  await expect(grid).toBeVisible();

  await card.click();
  await expect(grid).toBeHidden();
  // The menu is used while the report is open. One step back must then reach the home screen and
  // not the report.
  await chooseReports();
  await page.goBack();
  await expect(home).toBeVisible();
});

journey(
  "Back retraces a seller's screens, and closes only what covers them",
  async ({ company, arrive }) => {
    company.role('vendedor', SELLER_KEYS);
    const carlos = company.user({ id: 'ven-01', name: 'Carlos Ruiz', roleId: 'vendedor' });
    company.store({
      ...aShop('C-1', 'Tienda Ana'),
      'rutas_optimizadas/hoy': aRoute(carlos, '2026-06-10', ['C-1']),
    });
    const person = await arrive('phone');
    const { page } = person;
    await person.enterAs(carlos);

    /** The browser's history learns of a screen a moment after it shows. */
    const arriveAt = async (screen: string) => {
      // Both the shown screen and the history must agree before the next step, or a step back
      // could start from an older entry. The quotes in the search keep "RUTA" from matching
      // "RUTA_KPI".
      await expect(page.locator('[data-screen]')).toHaveAttribute('data-screen', screen);
      await expect
        .poll(() => page.evaluate(() => JSON.stringify(history.state)))
        .toContain(`"${screen}"`);
    };
    for (const [name, screen] of [
      ['KPI', 'KPI'],
      ['DSH', 'DASHBOARD'],
      ['PARETO', 'PARETO_VIEW'],
      ['AVANCE', 'RUTA_KPI'],
    ] as const) {
      await pressInBar(page, name);
      await arriveAt(screen);
    }
    // Four screens were opened, so two steps back from RUTA_KPI pass PARETO_VIEW and end at
    // DASHBOARD, where the order is then opened.
    for (const screen of ['PARETO_VIEW', 'DASHBOARD']) {
      await page.goBack();
      await arriveAt(screen);
    }

    await openOrderOf(page, 'Tienda Ana');
    await arriveAt('REGISTRAR_VENTA');
    await page.getByTitle('Abrir GPS del cliente').click();
    // Until the map stands, the dialog under the finger may still be replaced.
    await expect(new ShownMap(page).surface).toBeVisible();
    // On the map itself a finger moves the map; this one starts on the client's name.
    await swipeBack(page, { x: 30, y: 35 }, () =>
      expect(page.getByRole('dialog')).toBeHidden({ timeout: 8000 }),
    );
    // The swipe may take away the map's dialog only; the order below it has to be the current
    // screen still.
    await arriveAt('REGISTRAR_VENTA');

    await pressInBar(page, 'RUTA');
    await arriveAt('RUTA');
    await page.getByRole('button', { name: 'Crear nuevo cliente' }).click();
    await expect(page.getByLabel('Negocio *')).toBeVisible();
    // The same rule for the button: the form for a new client closes and the route under it stays.
    await page.goBack();
    await expect(page.getByLabel('Negocio *')).toBeHidden();
    await arriveAt('RUTA');
  },
);
