/*
 * Exercises the seller's route screen on a phone, first its figures and then its gestures. Both
 * journeys define the role, let layOutRoute store numbered clients and the seller, and reach the
 * page through the locators of sellerScreen. The first compares the goal and the progress on
 * screen with the stored record of the day. The second searches, swipes and scrolls a longer list,
 * using drag for real touch events, and ends by opening each tile of the home screen.
 */
import type { Locator, Page } from 'playwright';
import type { Company, Content } from './kit/company';
import { expect, journey } from './kit/journey';
import { SELLER_KEYS } from './kit/sellerDay';

const TODAY = '2026-06-10';
const code = (number: number) => `C-${String(number).padStart(3, '0')}`;

/** Clients C-001 onwards, the first of them on the seller's route of today. */
function layOutRoute(
  company: Company,
  sizes: { clients: number; onRoute: number },
  fieldsOf: (number: number) => Content,
) {
  const numbers = Array.from({ length: sizes.clients }, (_, place) => place + 1);
  // The caller's fields are spread last, so they can replace a default such as gps_url.
  for (const number of numbers) {
    company.store({
      [`clientes/${code(number)}`]: {
        codigo: code(number),
        nombre: 'Ana Rojas',
        nombre_negocio: `Tienda ${number}`,
        barrio: 'Belén',
        gps_url: 'https://www.google.com/maps?q=4.44,-75.24',
        ...fieldsOf(number),
      },
    });
  }
  company.store({
    'rutas_optimizadas/hoy': {
      nombre_ruta: 'Norte',
      vendedor_id: 'ven-01',
      fecha: TODAY,
      activa: true,
      clientes_ordenados: numbers.slice(0, sizes.onRoute).map((number) => ({ id: code(number) })),
    },
  });
  // The id has to equal vendedor_id in the route above. The role is not created here, so callers
  // define it first.
  return company.user({ id: 'ven-01', name: 'Carlos Ruiz', roleId: 'vendedor' });
}

/**
 * Playwright ignores exact for a regular expression, so button takes a full name or just its
 * beginning. The scroller is the parent of the list, because that is the element that moves.
 */
function sellerScreen(page: Page) {
  const list = page.getByRole('list', { name: 'Clientes de la ruta' });
  return {
    button: (name: string | RegExp) => page.getByRole('button', { name, exact: true }),
    figures: page.getByRole('region', { name: 'Resumen de la ruta' }),
    rows: list.getByRole('listitem'),
    scroller: list.locator('..'),
  };
}

/** A finger that moves from the middle of an element and rests before it leaves; CSS pixels. */
async function drag(page: Page, from: Locator, dx: number, dy: number) {
  const box = await from.boundingBox();
  if (!box) throw new Error('There is nothing to touch.');
  // Touches are sent through the DevTools protocol, which ties this helper to Chromium.
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove', share: number) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: [
        { x: box.x + box.width / 2 + dx * share, y: box.y + box.height / 2 + dy * share },
      ],
    });
  await touch('touchStart', 0);
  for (const share of [0.5, 0.75, 1]) await touch('touchMove', share);
  // The pause lets the finger come to rest, so that the release is judged by distance and not
  // taken for a fling.
  await page.waitForTimeout(200);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await finger.detach();
}

journey('A seller sees the day against its goal', async ({ company, arrive }) => {
  company.role('vendedor', [...SELLER_KEYS, 'incentivos:ver', 'incentivos:ver_progreso']);
  const seller = layOutRoute(company, { clients: 10, onRoute: 10 }, (number) => ({
    nit: `90012345${number}`,
  }));
  const sale = (clienteId: string, fecha: string, total: number) => ({
    ...{ clienteId, fecha, total },
    ...{ vendedorId: 'ven-01', estado: 'FACTURADO', items: [] },
  });
  const noSale = (clienteId: string) => ({
    ...{ clienteId, fecha: TODAY },
    ...{ vendedorId: 'ven-01', tipo: 'NO_VENTA', estado: 'FINALIZADA' },
  });
  // The last buyer is the nit of client 5, so a sale stored under that number must count for the
  // shop just like one under its code.
  const buyers = [code(1), code(2), code(3), code(4), '900123455'];
  company.store({
    ...Object.fromEntries(buyers.map((id) => [`pedidos/P-${id}`, sale(id, TODAY, 70_000)])),
    'pedidos/antes': sale(code(1), '2026-06-03', 5_500_000),
    'clientes_visitas/V-6': noSale(code(6)),
    'clientes_visitas/V-7': noSale(code(7)),
    'sys_kpi_definitions/ciclo': {
      ...{ fieldKey: 'sys_ciclo_comercial', label: 'Ciclo', active: true, order: 1 },
      ...{ period: 'MONTH', includeSaturdays: false },
    },
    'configuracion/remuneracionRules': {
      rules: [{ userId: 'ven-01', roleId: 'vendedor', salesQuota: 12_000_000 }],
    },
  });
  const dayRecord = () => company.read(`kpi_ruta_diaria/ven-01_${TODAY}`);
  // The quota less earlier sales, 12.000.000 - 5.500.000, spread over 13 days gives 500.000. From
  // the 10th there are 15 weekdays, and without the Colombian holidays of the 15th and 29th there
  // are 13. Today's five sales of 70.000 make 350.000 and don't change the goal.
  const stored = { metaDinero: 500_000, totalVendido: 350_000, visitasPendientes: 3 };

  const person = await arrive('phone');
  const { page } = person;
  const { button, figures, rows } = sellerScreen(page);
  await person.enterAs(seller);

  await button('AVANCE').click();
  await expect(figures).toContainText('Meta Diaria $ 500.000');
  // Five buyers and two visits without a sale are 7 of 10 clients, 70 %, and leave 3. Five buyers
  // in seven visits are 71 %, and 350.000 of 500.000 is 70 %.
  for (const figure of ['Avance de Ruta 70%', 'Faltan 3', 'Efectividad 71%', 'Cumplimiento 70%']) {
    await expect(figures).toContainText(figure);
  }
  await expect.poll(dayRecord).toMatchObject(stored);

  await button('Faltan 3').click();
  await expect(rows).toHaveCount(3);
  await expect(rows.first()).toContainText('SIN FECHA');
  await person.picture('missing clients');
  // With the colon it is the button of the filtered list, and pressing it brings all ten clients
  // back.
  await button('Faltan: 3').click();
  await expect(rows).toHaveCount(10);

  // The route screen writes the record again, without knowing the goal.
  const writtenAt = dayRecord()?.lastUpdate;
  await page.reload();
  await expect(rows).toHaveCount(10);
  await expect.poll(() => dayRecord()?.lastUpdate).not.toBe(writtenAt);
  expect(dayRecord()).toMatchObject(stored);

  // Saturdays add the 13th, 20th and 27th, so the same 6.500.000 is spread over 16 days: 406.250.
  company.change('sys_kpi_definitions/ciclo', { includeSaturdays: true });
  await button('AVANCE').click();
  await expect(figures).toContainText('Meta Diaria $ 406.250');

  await button('Seleccionar día o período de avance').click();
  for (const day of ['3', '10'])
    await page.getByRole('grid').getByText(day, { exact: true }).first().click();
  // The period takes in the sale of the 3rd and today's: 5.500.000 + 350.000.
  await expect(figures).toContainText('Vendido período $ 5.850.000');
  await expect(button('Mapa disponible al seleccionar un solo día')).toBeDisabled();
});

journey('A seller works the route list with one thumb', async ({ company, arrive }) => {
  company.role('vendedor', [
    ...SELLER_KEYS.filter((key) => key !== 'clientes:crear'),
    'clientes:ver_todos',
  ]);
  // Every tenth client is in Ibagué, 15 of 150, while every address names the city. The search for
  // it below therefore finds 15 only if addresses are left out. Client 2 has no map link, which
  // the dialog about the position needs.
  const seller = layOutRoute(company, { clients: 150, onRoute: 20 }, (number) => ({
    ciudad: number % 10 === 0 ? 'Ibagué' : 'Espinal',
    direccion: 'Vía a Ibagué',
    ...(number === 2 && { gps_url: '' }),
  }));
  const person = await arrive('phone');
  const { page } = person;
  const { button, figures, rows, scroller } = sellerScreen(page);
  const files: string[] = [];
  // Listening starts before the person enters, so code fetched during the start is caught too.
  page.on('request', (request) => files.push(request.url()));
  await person.enterAs(seller);

  await button('RUTA HOY').click();
  expect(files.filter((url) => /AdminDashboard|PedidosList|ClientEditorForm/.test(url))).toEqual(
    [],
  );

  await button('Crear nuevo cliente').click();
  await person.confirm('No tienes permiso para crear clientes.');

  const search = page.getByLabel('Buscar clientes');
  await search.fill('tienda');
  await expect(page.getByText('Mostrando 60 de 150. Desliza para ver más.')).toBeAttached();
  // Each scroll to the end adds up to 60 rows, and the last step brings the remaining 30.
  for (const shown of [120, 150]) {
    await scroller.evaluate((list) => list.scrollTo(0, list.scrollHeight));
    await expect(rows).toHaveCount(shown);
  }
  await search.fill('ibague');
  await expect(rows).toHaveCount(15);
  await search.fill('');
  await expect(rows).toHaveCount(20);
  await search.blur();

  // The space after the number keeps Tienda 10 and its like from matching.
  const first = rows.first().getByRole('button', { name: /^Tienda 1 / });
  const pushedBy = () => first.evaluate((face) => Math.round(face.getBoundingClientRect().left));
  const atRest = await pushedBy();
  await first.tap();
  await expect(button('KPI')).toBeEnabled();
  // A swipe of 40 pixels falls short and the row slides back; one of 50 is enough, and the row
  // stays 92 pixels to the left.
  await drag(page, rows.first(), -40, 0);
  await expect.poll(pushedBy).toBe(atRest);
  await drag(page, rows.first(), -50, 0);
  await expect.poll(pushedBy).toBe(atRest - 92);
  await person.picture('swiped');
  await button('Quitar de la ruta').tap();
  // Declined, so the client stays on the route and Tienda 2 is still the second row.
  await person.confirm('quitar este cliente', 'Cancelar');

  const second = rows.nth(1).getByRole('button', { name: /^Tienda 2 / });
  await second.tap();
  await expect(page.getByRole('dialog', { name: 'Ubicación pendiente' })).toContainText('Tienda 2');
  await person.picture('no position');
  await button('Continuar').click();
  await expect(second).toHaveAttribute('aria-pressed', 'true');

  const place = () => scroller.evaluate((list) => list.scrollTop);
  await search.focus();
  await search.blur();
  await scroller.evaluate((list) => list.scrollTo(0, 0));
  await expect(figures).toBeInViewport({ ratio: 1 });
  await drag(page, rows.nth(2), 0, -60);
  await expect(figures).not.toBeInViewport();
  // Leaving for another screen and returning must keep both the scroll position and the folded
  // figures.
  await scroller.evaluate((list) => list.scrollTo(0, 800));
  await button('HISTORIAL').click();
  await button('RUTA').click();
  await expect.poll(place).toBe(800);
  await expect(figures).not.toBeInViewport();
  await person.picture('folded');
  await drag(page, button(/^Deslizar hacia abajo/), 0, 60);
  await expect(figures).toBeInViewport({ ratio: 1 });

  await button('DSH').click();
  const tiles = page.getByRole('navigation', { name: 'Inicio del vendedor' }).getByRole('button');
  // all() doesn't wait for elements, so the count has to be settled before the loop.
  await expect(tiles).toHaveCount(12);
  for (const tile of await tiles.all()) {
    // Going back reaches the tiles only if the click added a step to the history. The state is
    // compared as text, and the journey waits for it to change before it goes back.
    const left = await page.evaluate(() => JSON.stringify(history.state));
    await tile.click();
    await expect(button('DSH')).toBeVisible();
    await expect(page.getByText(/^Error (Sección|de Vista)/)).toBeHidden();
    await expect.poll(() => page.evaluate(() => JSON.stringify(history.state))).not.toBe(left);
    await page.goBack();
    await expect(tile).toBeVisible();
  }
});
