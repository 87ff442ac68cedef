/*
 * Takes one order on a phone from the product search to the saved invoice, against a company whose
 * data is stored beforehand. Along the way it checks where the focus goes, that ticks outlast a
 * new search, how units are rounded, and that a swipe or the clear button leaves the search. The
 * steps build on each other: the three lines added first make up the total at the end. drag
 * supplies the swipe, for which Playwright's touchscreen has only a tap.
 */
import type { Page } from 'playwright';
import { expect, journey } from './kit/journey';
import { aRoute, openOrderOf, SELLER_KEYS } from './kit/sellerDay';

/** One finger, from a point on a way that it takes in steps, as a real screen reports it. */
async function drag(page: Page, from: [number, number], by: [number, number]): Promise<void> {
  // Touches with moves in between go through the browser's own debugging protocol, which ties this
  // to Chromium.
  const screen = await page.context().newCDPSession(page);
  // part runs from 0 to 1 along the way. From [10, 500] by [80, 0] the finger moves 10 pixels a
  // step, from x = 10 to x = 90.
  const at = (part: number) => [{ x: from[0] + by[0] * part, y: from[1] + by[1] * part }];
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) });
  for (let step = 1; step <= 8; step++) {
    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(step / 8) });
  }
  // The protocol wants no points at the end of a touch, since the finger has left the screen.
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await screen.detach();
}

journey('a seller puts an order together on a phone', async ({ company, cloud, arrive }) => {
  company.role('vendedor', SELLER_KEYS);
  const laura = company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'vendedor' });
  // Gives one document under its path, ready to be spread into the store. The extra fields come
  // last, so they can replace a default such as presentacion.
  const product = (sku: string, nombre: string, precio: number, more = {}) => ({
    [`productos/${sku}`]: {
      sku,
      nombre,
      activo: true,
      validar_stock: true,
      stock_disponible: 200,
      presentacion: 'Bolsa 500 g',
      precios: { tat: { precio_base: precio } },
      ...more,
    },
  });
  // The amounts below rest on these: 12 units at least of white rice at 2,500, one each at 3,800
  // and 11,900, and 10 as the next invoice number.
  company.store({
    ...product('ARR-500', 'Arroz blanco', 2500, { min_pedido: 12 }),
    ...product('ARR-INT', 'Arroz integral', 3800),
    ...product('ACE-900', 'Aceite de girasol', 11900, { presentacion: 'Botella 900 ml' }),
    'clientes/C-1': {
      codigo: 'C-1',
      nombre: 'Gloria Patricia Henao',
      nombre_negocio: 'Minimercado El Roble',
      nit: '28.534.112-6',
      direccion: 'Cra 4 # 12-38',
      ciudad: 'Ibagué',
      barrio: 'Calambeo',
      celular: '310 555 0142',
      gps_url: 'https://maps.google.com/?q=4.44,-75.23',
    },
    'configuracion/listasPrecios': {
      items: [{ id: 'tat', nombre: 'Tienda a tienda', activa: true }],
    },
    'rutas_optimizadas/hoy': aRoute(laura, '2026-06-10', ['C-1']),
    'configuracion/maestroNumeraciones': {
      numeraciones: [
        { id: 'n-1', prefijo: 'FV-', numInicial: 1, numFinal: 999, siguienteNum: 10, activa: true },
      ],
    },
  });

  const person = await arrive('phone');
  const { page } = person;
  await person.enterAs(laura);
  await openOrderOf(page, 'Minimercado El Roble');

  const summary = page.getByRole('heading', { name: 'Minimercado El Roble' });
  const search = page.getByRole('textbox', { name: 'Buscar productos' });
  // Without the exact match this name would also find the field "Buscar productos" on the card.
  const listSearch = page.getByRole('textbox', { name: 'Buscar producto', exact: true });
  const tick = (name: string) => page.getByRole('option', { name }).tap();
  const line = (name: string) => page.getByRole('listitem').filter({ hasText: name });

  await expect(summary).toBeVisible();
  await person.picture('1 before');
  await search.tap();
  await expect(summary).toBeHidden();
  await person.picture('2 search has the focus');

  // The keys go to whatever has the focus, not to a chosen field. So the full word in the list's
  // field shows that no letter was lost when the search opened.
  await page.keyboard.type('arroz', { delay: 60 });
  await expect(listSearch).toHaveValue('arroz');
  await expect(listSearch).toBeFocused();
  const list = page.locator('.no-edge-back');
  // The list must cover the whole screen of 390 by 840, with nothing of the card beside it.
  expect(await list.boundingBox()).toEqual({ x: 0, y: 0, width: 390, height: 840 });
  await tick('Arroz integral');
  await tick('Arroz blanco');
  await expect(page.getByText('2 productos')).toBeVisible();
  await person.picture('3 two are ticked');
  // The keyboard stays, and the next letter begins the next search.
  await page.keyboard.type('aceite');
  await expect(listSearch).toHaveValue('aceite');
  await tick('Aceite de girasol');
  // The rice ticked under the earlier search still counts, though the list now shows other words.
  await expect(page.getByText('3 productos')).toBeVisible();
  await page.getByRole('button', { name: 'Agregar' }).tap();

  await expect(list).toBeHidden();
  await expect(summary).toBeVisible();
  await expect(page.getByRole('button', { name: /^Quitar/ })).toHaveCount(3);
  // The lines stand in the order of ticking: the whole-grain rice was ticked first, although the
  // white one comes first in the store.
  expect(await page.locator('ol > li').allInnerTexts()).toEqual([
    expect.stringContaining('Arroz integral'),
    expect.stringContaining('Arroz blanco'),
    expect.stringContaining('Aceite de girasol'),
  ]);
  const units = page.getByLabel('Unidades de Arroz blanco');
  // The line starts at the product's minimum of 12 instead of 1, which makes 12 × 2,500 = 30,000.
  await expect(units).toHaveValue('12');
  await expect(line('Arroz blanco')).toContainText('$ 30.000');
  await person.picture('4 three lines');

  await units.tap();
  const dialog = page.getByRole('dialog', { name: 'Editar Cantidad' });
  await expect(dialog.getByPlaceholder('Cantidad')).toBeFocused();
  await page.keyboard.type('12.9');
  await person.picture('5 units');
  await dialog.getByRole('button', { name: 'Guardar' }).tap();
  await expect(dialog).toBeHidden();
  // 12.9 ends as 12: the fraction is cut off, not rounded up to 13.
  await expect(units).toHaveValue('12');

  await search.tap();
  await page.keyboard.type('arroz');
  await tick('Arroz integral');
  // A swipe from the left edge closes the list without adding what was ticked.
  await drag(page, [10, 500], [80, 0]);
  await expect(list).toBeHidden();
  await expect(summary).toBeVisible();
  await expect(search).toHaveValue('');
  await search.fill('a');
  // The tick from before the swipe is gone, so a new search starts from nothing.
  await expect(page.getByText('0 productos')).toBeVisible();
  await page.getByRole('button', { name: 'Borrar búsqueda de producto' }).tap();
  await expect(summary).toBeVisible();

  const invoice = await page
    .getByRole('article')
    .getByRole('button', { name: 'FACTURAR' })
    .boundingBox();
  if (!invoice) throw new Error('"FACTURAR" is out of sight.');
  // The place is measured once, before the first tap. The second tap then lands on the same spot
  // at once, whatever the button does meanwhile, where a tap through the locator would wait for it
  // to be ready.
  const [x, y] = [invoice.x + 20, invoice.y + 20];
  await page.touchscreen.tap(x, y);
  await page.touchscreen.tap(x, y);
  await person.confirm('Factura FV-10 guardada');
  // Two quick taps must lead to one call and one stored order. Its total is 30,000 + 3,800 +
  // 11,900 = 45,700, so the swiped-away tick added nothing.
  expect(cloud.calls('crearPedidoSeguro')).toHaveLength(1);
  expect(company.list('pedidos')).toMatchObject([{ clienteId: 'C-1', total: 45_700 }]);
  await person.picture('6 saved');
});
