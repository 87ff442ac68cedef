/*
 * Checks the figures that the application works out from stored purchases and sales, with the
 * clock set to a fixed start. The first journey reads a product's stock movements, for all orders
 * and for one route, and reaches them by two menus. The second plans a purchase and carries its
 * results on: products into a supplier order, clients into a named list, and that list into a
 * route. Its steps build on each other, so quantities and names set early are expected again after
 * a reload and on other pages.
 */
import { readFileSync } from 'node:fs';
import { read, utils } from '@e965/xlsx';
import type { Page } from 'playwright/test';
import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';

// The expected day counts and sales rates depend on how old the stored orders are, so moving this
// start would change them.
journey.use({ startsAt: '2025-06-17 10:00' });

function hireLaura(company: Company) {
  company.role('gerencia', ['admin:full_access']);
  return company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'gerencia' });
}

/**
 * The offset is written out so that the moment is the same on any machine: 10:00 at -05:00 is
 * 15:00 UTC. Without it the text would be read in the machine's own time zone.
 */
const storedOn = (day: string) => {
  const moment = new Date(`${day}T10:00:00-05:00`);
  return { createdAt: moment, updatedAt: moment };
};

/**
 * A delivered order with one line at 10.000 a unit, so 12 units total 120.000. The client's name
 * is made from the code: when the planner shows 'Ana', the name must come from the `clientes`
 * documents.
 */
const sale = (clienteId: string, fecha: string, sku: string, qty: number, tag = 'Base') => ({
  clienteId,
  clienteNombre: `Tienda ${clienteId}`,
  fecha,
  estado: 'ENTREGADO',
  total: qty * 10_000,
  items: [{ sku, nombre: sku, qty, precio: 10_000, subtotal: qty * 10_000, tag }],
  ...storedOn(fecha),
});

/**
 * `exact` matters for strings: 'Agregar' must not find 'Agregar a la lista'. It has no effect on a
 * regular expression, which matches as written.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });

/** The value under a caption, and its note. */
const figure = (page: Page, caption: string) =>
  page
    .getByRole('term')
    .filter({ hasText: new RegExp(`^${caption}$`) })
    .locator('xpath=following-sibling::dd');

const open = (page: Page, menuEntry: RegExp) => button(page, menuEntry).first().click();

journey("A product's kardex, for all orders and for one route", async ({ company, arrive }) => {
  // `lines` is spread last, so a caller chooses the shape of the lines and can add fields such as
  // `mercanciaRecibida`.
  const invoice = (day: string, lines: object) => ({
    proveedor: 'Galletas del Valle',
    numeroFactura: `F-${day.slice(-2)}`,
    fechaCreacion: day,
    ...storedOn(day),
    ...lines,
  });
  const sku = 'GAL-200';
  // Purchases count in both shapes, `lineas` with `cantidad` and `items` with `qty`: 30 + 10 = 40.
  // The 50 units not yet received stay out. Sales are 12 + 5 = 17, and the line tagged
  // 'Devolución' is not counted among them.
  company.store({
    'productos/ARR-1K': { sku: 'ARR-1K', nombre: 'Arroz' },
    'productos/GAL-200': { sku, nombre: 'Galleta María', stock_disponible: 40 },
    'facturas_compra/FC-1': invoice('2025-06-01', { lineas: [{ sku, cantidad: 30 }] }),
    'facturas_compra/FC-2': invoice('2025-06-05', { items: [{ sku, qty: 10, precio: 7000 }] }),
    'facturas_compra/FC-3': invoice('2025-06-09', {
      lineas: [{ sku, cantidad: 50 }],
      mercanciaRecibida: false,
    }),
    'pedidos/p-1': sale('C-1', '2025-06-03', sku, 12),
    'pedidos/p-2': sale('C-2', '2025-06-05', sku, 5),
    'pedidos/p-3': sale('C-1', '2025-06-10', sku, 4, 'Devolución'),
    'rutas_optimizadas/r-1': { nombre_ruta: 'Norte', clientes_ordenados: [{ codigo: 'C-2' }] },
    'rutas_optimizadas_resumen/r-1': { nombre_ruta: 'Norte' },
  });
  const person = await arrive();
  const { page } = person;
  const balances = page
    .getByRole('region', { name: 'Kardex con Saldo' })
    .locator('td:nth-child(7)');
  const showsAllOrders = async () => {
    await expect(figure(page, 'Vendido').first()).toHaveText('17');
    await expect(figure(page, 'Comprado').first()).toHaveText('40');
    await expect(page.getByRole('region', { name: 'Alertas y predicción' })).toContainText(
      /Todo en orden.*4\.3 uds\/sem.*~71 dias/,
    );
    await button(page, 'Kardex Detallado').click();
    // Newest first, ending at the present stock of 40. Read upwards: an opening 17 plus 30 is 47,
    // less 12 is 35, plus 10 is 45, less 5 is 40. The return has no row of its own.
    await expect(balances).toHaveText(['40', '45', '35', '47']);
  };
  await person.enterAs(hireLaura(company));
  await open(page, /^auditoría$/i);
  await button(page, /KARDEX PRODUCTO/).click();
  const search = page.getByLabel('Buscar producto');
  const found = page.getByRole('option', { name: /Galleta María/ });
  const belowSearch = page.getByRole('region', { name: 'Alertas y predicción' });
  // What is found lies over the page, which would otherwise be laid out anew with every letter.
  await expect(async () => {
    // Each try empties the field before it measures, so that the comparison starts without a
    // result list. Typing 'maria' must also find 'María'.
    await search.fill('');
    const place = await belowSearch.boundingBox();
    await search.fill('maria');
    await expect(found).toBeVisible();
    expect(await belowSearch.boundingBox()).toEqual(place);
  }).toPass();
  await found.click();
  await showsAllOrders();
  await person.picture('kardex');

  await page.getByLabel('Ruta o zona').selectOption('Norte');
  await expect(figure(page, 'Vendido').first()).toHaveText('5');
  // The route has client C-2 alone, so the sale of 12 drops out and the balances are worked out
  // anew from the same final stock: 5 + 30 = 35, + 10 = 45, - 5 = 40.
  await expect(balances).toHaveText(['40', '45', '35']);
  await button(page, 'Quitar filtro').click();
  await expect(figure(page, 'Vendido').first()).toHaveText('17');

  await open(page, /^inicio$/i);
  await open(page, /^matriz$/i);
  await button(page, 'KARDEX').click();
  await showsAllOrders();
});

journey('From a planned purchase to an order and a route', async ({ company, arrive }) => {
  const product = (sku: string, costo: number, precio_base: number, fields: object) => ({
    [`productos/${sku}`]: { sku, costo, precios: { GENERAL: { precio_base } }, ...fields },
  });
  company.store({
    'configuracion/listasPrecios': { items: [{ id: 'GENERAL', nombre: 'GENERAL' }] },
    ...product('ARR-1K', 4500, 5000, { nombre: 'Arroz', stock_disponible: 0 }),
    ...product('SHA-400', 7000, 10_000, {
      nombre: 'Shampoo',
      presentacion: '400 ml',
      categoria: 'Aseo',
      stock_disponible: 12,
    }),
    'clientes/A': { codigo: 'A', nombre: 'Ana Torres', ciudad: 'Ibagué' },
    'clientes/B': { codigo: 'B', nombre: 'Beto Díaz', ciudad: 'Ibagué' },
    'clientes/C': { codigo: 'C', nombre: 'Celia Mora', ciudad: 'Ibagué' },
    'pedidos/p-1': sale('A', '2025-05-20', 'SHA-400', 12),
    'pedidos/p-2': sale('A', '2025-05-29', 'SHA-400', 12),
    'pedidos/p-3': sale('A', '2025-06-07', 'SHA-400', 12),
    'pedidos/p-4': sale('B', '2025-04-28', 'SHA-400', 9),
  });
  const person = await arrive();
  const { page } = person;
  const risk = page.getByRole('region', { name: 'Riesgo' });
  const clients = page.getByRole('region', { name: /^Clientes a los que/ }).getByRole('article');
  const plans = page.getByRole('region', { name: /^Ofertas y planes/ }).getByRole('article');
  const line = (sku: string) => page.getByRole('row').filter({ hasText: sku });
  await person.enterAs(hireLaura(company));
  await open(page, /^matriz$/i);
  await button(page, /^HUESOS/).click();
  // Puts one unit of rice into the supplier order, which must still be there when the shampoo
  // joins it from another page.
  await line('ARR-1K').getByRole('button').last().click();
  await person.confirm('Arroz añadido al pedido.');

  await open(page, /^auditoría$/i);
  await button(page, /ASISTENTE DE ROTACIÓN/).click();
  await page.getByLabel('Producto que vas a comprar').fill('sham');
  await page.getByRole('option', { name: /Shampoo/ }).click();
  await page.getByLabel('Cantidad').fill('96');
  await page.getByLabel('Gasto extra').fill('48000');
  // 96 units at 7.000 are 672.000, plus 48.000 extra. Sold at 10.000 each they bring 960.000,
  // which leaves 240.000, a third of the outlay.
  await expect(figure(page, 'Inversion').first()).toHaveText('$ 720.000');
  await expect(figure(page, 'Utilidad esperada')).toHaveText(['$ 240.000', 'ROI aprox. 33,3%']);
  // The days follow from 1,2 units a day: 72 units earn back 720.000 in 60 days, and all 96 take
  // 80 days, or 2,7 months of 30 days. With the 12 in stock, 108 units last 90 days.
  await expect(figure(page, 'Recuperas caja').first()).toHaveText('60 dias');
  await expect(figure(page, 'Venta estimada')).toHaveText(['80 dias', /^Sistema sugiere 90 dias/]);
  await expect(figure(page, 'Cobertura compra').first()).toHaveText('2,7 meses');
  await expect(risk).toContainText('MEDIO');
  await expect(risk.getByRole('listitem')).toHaveCount(2);
  await expect(clients).toHaveText([/Ana.*92\/100.*13,2 uds/, /Beto.*72\/100.*5,9 uds/]);
  await expect(plans).toHaveText([
    /Docena del 13.*104.*10\.000Pedido:8 udsClientes meta:18Ventana:14 dias/,
    /Barrido.*101.*9\.200Pedido:5 udsClientes meta:18Ventana:10 dias/,
    /Tira Impulso.*87/,
  ]);
  await person.picture('plan');

  // A shorter term raises the pace needed to 96 / 30 = 3,2 units a day, and with it the risk and
  // the priorities of the plans.
  await page.getByLabel('Vender en dias').fill('30');
  await expect(risk).toContainText(
    /ALTO.*en 30 dias necesitas 3,2 uds\/dia, por encima del ritmo historico de 1,2 uds\/dia\./,
  );
  await expect(risk.getByRole('listitem')).toHaveCount(4);
  await expect(plans.getByTitle('Prioridad')).toHaveText(['110', '109', '97']);

  // Once a client is added, the button reads 'Ya agregado', so the first 'Agregar a la lista'
  // belongs to the next client.
  for (const name of ['Ana Torres', 'Beto Díaz']) {
    await button(page, 'Agregar a la lista').first().click();
    await person.confirm(`${name} agregado a la lista comercial`);
  }
  await button(page, 'Ya agregado').first().click();
  await person.confirm('Ana Torres ya esta agregado a la lista por Shampoo.');
  await button(page, 'Ver lista 2').click();
  // The dialog takes its name from this field, and the route later finds the list under the same
  // name.
  await page.getByLabel('Nombre de la lista').fill('Salida junio');
  await page.getByRole('dialog', { name: 'Salida junio' }).getByLabel('Cerrar').click();

  await button(page, 'Agregar').click();
  await person.confirm('Shampoo agregado al pedido del proveedor');
  await button(page, 'Ver 2').click();
  await button(page, 'Abrir pedido').click();
  await expect(page.getByLabel('Cantidad de Arroz')).toHaveValue('1');
  await expect(page.getByLabel('Cantidad de Shampoo')).toHaveValue('96');
  await expect(line('SHA-400')).toContainText(/10 dias.*90 dias/);
  await page.getByLabel('Cantidad de Arroz').fill('24');
  // 24 × 4.500 + 96 × 7.000 = 780.000. The extra expense of the plan is not part of the supplier's
  // order.
  await expect(page.getByText('Total Pedido: $780.000')).toBeVisible();
  await button(page, 'Confirmar Pedido').click();

  // Answers the request locally, and on the context, so that a new tab is covered too. Both this
  // and the wait below must be set up before the click, or the request could be missed.
  await page.context().route('https://wa.me/**', (route) => route.fulfill({ body: '' }));
  const shared = page.context().waitForEvent('request', (asked) => asked.url().includes('wa.me'));
  await button(page, 'WhatsApp').click();
  expect(new URL((await shared).url()).searchParams.get('text')).toMatch(
    /- Shampoo \(400 ml\) x96\n\n\*Total: \$780\.000\*$/,
  );
  const saved = page.waitForEvent('download');
  await button(page, 'Excel').click();
  const [sheet = {}] = Object.values(read(readFileSync(await (await saved).path())).Sheets);
  // Reads the downloaded file back: the subtotal must be a number in its cell, not formatted text.
  expect(utils.sheet_to_json(sheet)).toContainEqual(expect.objectContaining({ Subtotal: 672_000 }));

  // The reload discards what the page held in memory, so the quantities below must come from
  // storage.
  await page.reload();
  await open(page, /^matriz$/i);
  await button(page, 'PEDIDO').click();
  await button(page, 'Editar').click();
  await expect(page.getByLabel('Cantidad de Arroz')).toHaveValue('24');
  await expect(page.getByLabel('Cantidad de Shampoo')).toHaveValue('96');

  await open(page, /^visitas$/i);
  await button(page, /Crear Ruta/).click();
  await button(page, /^3\. Zona/).click();
  await page.getByRole('dialog').getByText('Salida junio').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Confirmar (1)' }).click();
  // Celia is a client too, but she was never put on the list and must not appear on the route.
  await expect(page.locator('tbody strong')).toHaveText(['Ana Torres', 'Beto Díaz']);
});
