/*
 * Plays a field seller's day on a phone: taking and printing an order, working without signal,
 * booking a visit and entering a new shop. Each journey starts from layOutDay, which stores the
 * same seller, products, shops, route and invoice numbers, and adds the records its own case
 * needs. The steps go through the screen, and where something is saved the company's records are
 * read afterwards. Work done offline waits in the browser's local storage, so the offline journeys
 * also check that nothing is left there once it has been sent.
 */
import type { Page } from 'playwright';
import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';
import { keepPrints } from './kit/prints';
import {
  aRoute,
  aShop,
  openOrderOf,
  orderCardOn,
  pressInBar,
  SELLER_KEYS,
  selectShop,
} from './kit/sellerDay';

const ANA = 'Tienda Doña Ana';
const BETO = 'Bodega Beto';
const WITHOUT_SIGNAL = /ERR_INTERNET_DISCONNECTED|Could not reach Cloud Firestore|cleardot.gif/;

/**
 * The route is dated 2026-06-10, the day the journeys begin on, and both earlier orders lie before
 * it, so no shop has bought yet today. Journeys that need more permissions than the usual ones
 * pass them in moreKeys.
 */
function layOutDay(company: Company, moreKeys: string[] = []) {
  company.role('vendedor', [...SELLER_KEYS, ...moreKeys]);
  const carlos = company.user({ id: 'ven-01', name: 'Carlos Ruiz', roleId: 'vendedor' });
  // A price can be an object with precio_base or a bare number. Arroz is stored one way and
  // Bocadillo the other, and both must come out at 2000 in an order.
  const product = (sku: string, nombre: string, price: unknown) => ({
    [`productos/${sku}`]: {
      sku,
      nombre,
      activo: true,
      stock_disponible: 200,
      precios: { tat: price },
    },
  });
  // The invoice number ends in the last digit of the date, so 2026-06-01 becomes FV-1, and two
  // dates with the same last digit would share a number. At 2000 a unit, 50 and 100 units give
  // totals of 100.000 and 200.000, on which the shop's average is built later.
  const earlier = (fecha: string, unidades: number) => ({
    ...{ clienteId: 'C-001', clienteNombre: ANA, vendedorId: 'ven-01', estado: 'ENTREGADO' },
    ...{ fecha, hora: '09:00', facturaNum: `FV-${fecha.slice(-1)}`, total: unidades * 2000 },
    createdAt: new Date(`${fecha}T09:00:00-05:00`),
    items: [
      {
        sku: 'A',
        nombre: 'Arroz',
        precio: 2000,
        unidades,
        qty: unidades,
        subtotal: unidades * 2000,
      },
    ],
  });
  company.store({
    ...product('A', 'Arroz', { precio_base: 2000 }),
    ...product('B', 'Bocadillo', 2000),
    ...aShop('C-001', ANA, { canal: 'ESPECIALIZADO', canal_origen: 'MANUAL' }),
    ...aShop('C-002', BETO),
    ...aShop('C-009', 'Granero Nueve'),
    'pedidos/1': earlier('2026-06-01', 50),
    'pedidos/2': earlier('2026-06-02', 100),
    'rutas_optimizadas/hoy': aRoute(carlos, '2026-06-10', ['C-001', 'C-002']),
    'configuracion/listasPrecios': {
      items: [{ id: 'tat', nombre: 'Tienda a tienda', activa: true }],
    },
    'configuracion/ajustesApp': { settings: { printSettings: { title: 'Remisión' } } },
    'configuracion/maestroNumeraciones': {
      numeraciones: [
        { id: 'n-1', prefijo: 'FV-', numInicial: 1, numFinal: 999, siguienteNum: 10, activa: true },
      ],
    },
  });
  return carlos;
}

/**
 * The callback runs in the browser and can't see part, so the text travels as an argument. Keys
 * match on a piece of their name, which spares the journeys from knowing the rest of it.
 */
const storedKeys = (page: Page, part: string) =>
  page.evaluate((text) => Object.keys(localStorage).filter((key) => key.includes(text)), part);

journey('A seller takes an order with offers and prints it', async ({ company, arrive }) => {
  const carlos = layOutDay(company);
  company.store({
    'ofertas/docena': {
      ...{ nombre: 'Arroz 12 + 1', tipo: 'DOCENA_13', activo: true },
      beneficio: {
        sku_lider: 'A',
        cada_unidades: 12,
        sku_bonificado: 'A',
        bonificacion_cantidad: 1,
      },
    },
    'ofertas/quince': {
      ...{ nombre: 'Quince menos', tipo: 'DESCUENTO_PRODUCTO', activo: true },
      condiciones: { sku: 'B', descuentoPct: 15 },
    },
  });
  const person = await arrive('phone');
  const { page } = person;
  const printed = await keepPrints(page);
  const card = orderCardOn(page);
  const apply = async (offer: string) => {
    await card.applyOffer(offer);
    await person.confirm(offer);
  };
  await person.enterAs(carlos);
  await page.getByRole('button', { name: 'RUTA HOY' }).click();
  // No shop is selected yet, so the exchange would belong to nobody and the screen has to ask for
  // a client.
  await pressInBar(page, 'CAMBIO');
  await expect(page.getByText('Selecciona un cliente de la ruta para hacer')).toBeVisible();
  await pressInBar(page, 'DSH');
  await openOrderOf(page, ANA);

  await pressInBar(page, 'HISTORIAL');
  await page.getByLabel('Cantidad de Arroz').tap();
  await page.getByPlaceholder('Cantidad').fill('23');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Añadir' }).tap();
  await person.confirm('Arroz agregado (23 unidades)');
  await pressInBar(page, 'FACTURAR');
  await apply('Arroz 12 + 1');
  // A second application must not double the gift: 23 units hold one full dozen, so there is one
  // free unit, on a line of its own that the seller can't edit.
  await apply('Arroz 12 + 1');
  const units = page.getByLabel('Unidades de Arroz');
  await expect(card.lines).toHaveCount(2);
  await expect(units.last()).toHaveValue('1');
  await expect(units.last()).toBeDisabled();
  // Changing the paid units drops the free line, and the offer has to be applied again. 24 units
  // hold two dozens, hence 2 free units.
  await card.setUnits('Arroz', 24);
  await expect(card.lines).toHaveCount(1);
  await apply('Arroz 12 + 1');
  await expect(units.last()).toHaveValue('2');

  await pressInBar(page, 'CAMBIO');
  await page.getByPlaceholder('Buscar').fill('boca');
  await page.getByRole('option', { name: 'Bocadillo' }).tap();
  await page.getByPlaceholder('Cant.').fill('1');
  await page.getByRole('button', { name: 'Añadir' }).tap();
  await page.getByRole('button', { name: 'Devolución', exact: true }).tap();
  await page.getByRole('button', { name: 'Procesar Devolución' }).tap();
  await person.confirm(/./);
  await apply('Quince menos');
  await expect(card.lines.nth(2)).toContainText('Devolución');
  await expect(card.lines.nth(3)).toContainText('$ 1.700');
  // 24 units at 2000 make 48.000; the returned Bocadillo takes off 2000 and the one at 15 % less
  // adds 1.700, which leaves 47.700. The free units add nothing.
  await expect(card.total).toContainText('$ 47.700');

  await card.button('FACTURAR').tap();
  await person.confirm('Factura FV-10 guardada y numerada con éxito.');
  await person.picture('invoiced');
  const screen = page.locator('.vendedor-screen-scroll');
  // Zero means that nothing is wider than the phone, so the invoiced order doesn't scroll
  // sideways.
  expect(await screen.evaluate((area) => area.scrollWidth - area.clientWidth)).toBe(0);
  await card.button('Imprimir factura').tap();
  // The array has one entry, so a second print would fail. The s flag lets the pattern cross the
  // line breaks between number and total.
  await expect.poll(printed).toEqual([expect.stringMatching(/FV-10.*47\.700/s)]);
  // The average covers the two earlier orders and this one: (100.000 + 200.000 + 47.700) / 3 =
  // 115.900. The channel that layOutDay marked as MANUAL gives way to an automatic one after the
  // sale.
  await expect
    .poll(() => company.read('clientes/C-001'))
    .toMatchObject({ ticket_promedio: 115_900, canal: 'POTENCIAL', canal_origen: 'AUTOMATICO' });

  await pressInBar(page, 'PEDIDOS');
  // Exact, because FV-1 is also the beginning of FV-10.
  await expect(page.getByText('FV-1', { exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: /^Editar/ })).toHaveCount(1);
  await pressInBar(page, 'RUTA');
  await expect(page.getByRole('listitem').filter({ hasText: ANA })).toContainText('COMPRÓ');
  await pressInBar(page, 'NO VENTA');
  await expect(
    page.getByText('El cliente ya tiene un pedido registrado hoy, no puedes marcar no venta'),
  ).toBeVisible();
});

journey(
  "A seller's order waits overnight and is invoiced once",
  async ({ company, cloud, clock, arrive }) => {
    const carlos = layOutDay(company);
    const person = await arrive('phone');
    const { page } = person;
    const card = orderCardOn(page);
    const comment = page.getByRole('article').locator('textarea');
    person.expectErrors(WITHOUT_SIGNAL);
    person.useInstallingHost();
    await person.enterAs(carlos);
    await openOrderOf(page, BETO);
    await card.add('Arroz');
    // The reload without signal further down depends on the service worker, so wait until it is
    // active. Its registration isn't plain data that could be handed back, so the callback drops
    // it.
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
    await page.reload();
    await expect(card.lines).toHaveCount(1);

    await page.context().setOffline(true);
    await card.add('Bocadillo');
    await comment.fill('Entregar temprano');
    await card.button('FACTURAR').tap();
    await person.confirm('El pedido quedó guardado en este dispositivo.');
    await page.reload();
    await expect(page.getByRole('heading', { name: BETO })).toBeVisible();
    await expect(card.lines).toHaveCount(2);
    await expect(comment).toHaveValue('Entregar temprano');
    // Copied now because the draft is gone once the order is invoiced, and its text is needed then
    // to compare the request id.
    const [draftKey = ''] = await storedKeys(page, 'vendedor_order_draft_v1');
    const draft = await page.evaluate((key) => localStorage.getItem(key), draftKey);

    await pressInBar(page, 'RUTA');
    await expect(page.getByRole('listitem').filter({ hasText: BETO })).toContainText('SIN ENVIAR');
    await person.picture('an order that waits');
    await page.context().setOffline(false);
    // Declining leaves the order waiting. It has to outlast the sign-out and the change of day,
    // and be offered again after the next sign-in.
    await person.confirm(`Tienes un pedido sin enviar de ${BETO}`, 'Cancelar');
    await pressInBar(page, 'DSH');
    // Signing out loads the page anew. The wait starts before the tap, or the load could be over
    // before anybody listens for it.
    const restarted = page.waitForEvent('load');
    await page.getByRole('button', { name: 'Cerrar sesión' }).tap();
    await restarted;
    await expect(page.getByRole('button', { name: 'Vendedor', exact: true })).toBeVisible();
    await clock.moveTo('2026-06-11 08:00');
    await page.reload();
    await person.signIn('Vendedor', carlos.name, carlos.password);
    await person.confirm(`Tienes un pedido sin enviar de ${BETO}`, 'Confirmar');
    await expect(card.lines).toHaveCount(2);

    cloud.fail({ call: 'crearPedidoSeguro', how: 'loseAnswer' });
    await card.button('FACTURAR').tap();
    await expect(card.button('EDITAR')).toBeVisible();
    const orders = company.list('pedidos').filter(({ clienteId }) => clienteId === 'C-002');
    // toMatchObject also compares the length of arrays, so a duplicate order would fail although
    // the answer to the call was lost. The date is the day of sending, not the day the order was
    // written, and 4000 is one unit of each product.
    expect(orders).toMatchObject([
      { fecha: '2026-06-11', total: 4000, notas: 'Entregar temprano' },
    ]);
    // The order carries the id that the draft already had while offline, so every later attempt
    // can be recognised as the same request.
    expect(draft).toContain(orders[0]?.clientRequestId);
    expect(await storedKeys(page, 'vendedor_order_draft_v1')).toEqual([]);
    // The office reads the day also of a seller who didn't look at the route after the last sale.
    await expect
      .poll(() => company.read('kpi_ruta_diaria/ven-01_2026-06-11'))
      .toMatchObject({ totalVendido: 4000 });
  },
);

journey('A seller works the route without signal', async ({ company, arrive }) => {
  // The extra key goes with finding C-009, a shop that is on tomorrow's route but not on today's.
  const carlos = layOutDay(company, ['clientes:ver_todos']);
  company.store({
    'rutas_optimizadas/jueves': aRoute(carlos, '2026-06-11', ['C-001', 'C-009', 'C-002']),
    'configuracion/maestroMotivosNoVenta': {
      items: ['SIN DINERO', 'NEGOCIO ACABADO'].map((nombre) => ({ id: nombre, nombre })),
    },
  });
  const person = await arrive('phone');
  const { page } = person;
  const row = (shop: string) => page.getByRole('listitem').filter({ hasText: shop });
  const recordNoSale = async (shop: string, reason: string) => {
    await selectShop(page, shop);
    await pressInBar(page, 'NO VENTA');
    await page.getByText(reason).tap();
    await page.getByRole('button', { name: 'Confirmar No Venta' }).tap();
    await person.confirm('No venta registrada');
  };
  const summary = page.getByPlaceholder('Escribe aquí los puntos clave');
  const openSummary = () => page.getByRole('button', { name: 'RESUMEN' }).tap();
  person.expectErrors(WITHOUT_SIGNAL);
  await person.enterAs(carlos);
  // Without signal this host can't bring the screen's code.
  await openSummary();
  await expect(summary).toBeVisible();
  await pressInBar(page, 'DSH');
  await page.getByRole('button', { name: 'RUTA HOY' }).tap();
  await page.getByPlaceholder('Buscar').fill('C-009');
  await expect(row('Granero Nueve')).toBeVisible();

  await page.context().setOffline(true);
  await page.getByTitle('Agregar a la ruta del día').tap();
  await person.confirm('Cliente agregado. Se sincronizará cuando vuelva la conexión.');
  // The search still narrows the list to C-009, so it is emptied to bring the shops of the route
  // back.
  await page.getByPlaceholder('Buscar').fill('');
  await recordNoSale(BETO, 'SIN DINERO');
  await expect(row(BETO)).toContainText('NO VENTA');
  await recordNoSale(ANA, 'NEGOCIO ACABADO');
  // This row comes first to show that the list is drawn; on an empty list the next check would
  // pass without proving anything.
  await expect(row('Granero Nueve')).toBeVisible();
  await expect(row(ANA)).toBeHidden();
  await pressInBar(page, 'DSH');
  await openSummary();
  await summary.fill('Sin señal');
  await page.getByRole('button', { name: 'Enviar Reporte →' }).tap();
  await person.confirm('El resumen quedó guardado en este teléfono');

  await page.context().setOffline(false);
  // The waiting work is sent some time after the signal returns, so these reads get 30 seconds
  // instead of the usual timeout.
  const stored = (path: string) => expect.poll(() => company.read(path), { timeout: 30_000 });
  // C-001 is gone because its business ended, and C-009 because it was added to today's route. The
  // length counts too, so C-002 must be the last one left.
  await stored('rutas_optimizadas/jueves').toMatchObject({ clientes_ordenados: [{ id: 'C-002' }] });
  await stored('rutas_optimizadas/hoy').toMatchObject({
    clientes_ordenados: [{ codigo: 'C-002' }, { codigo: 'C-009' }],
  });
  await stored('clientes_visitas/NO_VENTA__2026-06-10__ven-01__C-002').toMatchObject({
    motivo: 'SIN DINERO',
  });
  await stored('clientes/C-002').toMatchObject({ last_order_status: 'Sin venta' });
  await stored('clientes/C-001').toMatchObject({ activo: false, ruta: 'SIN RUTA' });
  await stored('resumenes_diarios/ven-01_2026-06-10').toMatchObject({ comentarios: 'Sin señal' });
  // No key left means that no change is still waiting to be sent.
  await expect.poll(() => storedKeys(page, '_sync_v1')).toEqual([]);
});

journey('A seller books a merchandiser with photos', async ({ company, arrive }) => {
  const carlos = layOutDay(company);
  company.role('mercaderista', ['visitas:ver']);
  company.user({ id: 'mer-01', name: 'Paula Rincón', roleId: 'mercaderista' });
  const person = await arrive('phone');
  const { page } = person;
  await person.enterAs(carlos);
  await openOrderOf(page, ANA);
  // A screenshot is a ready-made PNG, so the journey needs no picture file of its own.
  const photo = { name: 'image.png', mimeType: 'image/png', buffer: await page.screenshot() };

  await pressInBar(page, 'VISITA');
  await page.getByRole('button', { name: 'Programar Visita' }).tap();
  await page.getByLabel('Asignar a Mercaderista').selectOption('mer-01');
  await page.getByText('Mala Exhibición / Desorden').tap();
  await page.getByLabel('Capturar').setInputFiles([photo, photo, photo]);
  // The shop's record changes while the form is open. The new name has to appear, and the three
  // photos already chosen have to stay, as the count on the save button shows.
  company.change('clientes/C-001', { nombre_negocio: 'Ana e Hijos' });
  await expect(page.getByText('Visita de Ana e Hijos')).toBeVisible();
  await person.picture('the request');
  // A double click must still book one visit; the single entry expected below would not match two.
  await page.getByRole('button', { name: 'Guardar Visita (3 Fotos)' }).dblclick();
  await person.confirm('Visita registrada');
  await expect(page.getByRole('img', { name: /^Evidencia anterior/ })).toHaveCount(3);
  expect(company.list('clientes_visitas')).toMatchObject([
    { mercaderistaId: 'mer-01', fecha: '2026-06-10', comentario: 'Mala Exhibición / Desorden' },
  ]);
});

journey('A new shop can buy as soon as it is entered', async ({ company, arrive }) => {
  const carlos = layOutDay(company);
  company.store({ 'zonas_distribucion/z-1': { nombre: 'Centro' } });
  const person = await arrive('phone');
  const { page } = person;
  await person.enterAs(carlos);
  // Another shop is opened first, so the heading at the end proves that the selection moved to the
  // new shop without the seller choosing it.
  await openOrderOf(page, ANA);
  await pressInBar(page, 'RUTA');
  await page.getByRole('button', { name: 'Crear nuevo cliente' }).tap();
  const texts = {
    'Código *': 'C-900',
    'NIT *': '901234567',
    'Nombre *': 'Ana Torres',
    'Negocio *': 'Tienda La 15',
    'Celular *': '3001234567',
    'Dirección *': 'Carrera 15 # 4-20',
    'Barrio *': 'Centro',
    'Ciudad *': 'Ibagué',
    'Ubicación GPS (URL)': 'https://maps.google.com/?q=4.44,-75.23',
  };
  for (const [label, text] of Object.entries(texts)) await page.getByLabel(label).fill(text);
  const choices = {
    'Zona *': 'Centro',
    'Vendedor *': 'Carlos Ruiz',
    'Lista de Precios *': 'Tienda a tienda',
  };
  // The zone comes from this journey, the seller and the price list from layOutDay. They are
  // chosen by the text shown, which selectOption accepts as well as a value.
  for (const [label, text] of Object.entries(choices)) {
    await page.getByLabel(label).selectOption(text);
  }
  // Exact, since Crear is also part of Crear nuevo cliente.
  await page.getByRole('button', { name: 'Crear', exact: true }).tap();
  await person.confirm('Cliente creado');
  await pressInBar(page, 'FACTURAR');
  await expect(page.getByRole('heading', { name: 'Tienda La 15' })).toBeVisible();
});
