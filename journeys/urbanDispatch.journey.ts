/*
 * Takes invoiced city orders through the dispatch screen: they are picked, given to a deliverer,
 * and become a manifest with a number and a computed pay. layOutOrders fills the company with
 * orders, rates and people, and small locator helpers drive the page by its visible labels. The
 * journeys look at both the screen and the documents stored afterwards. Besides the plain dispatch
 * they cover an answer that comes too late and a role that may only look.
 */
import type { Page } from 'playwright';
import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';

const startPoint = { lat: 4.4389, lng: -75.2322, nombre: 'Centro Ibagué' };

const client = (codigo: string, nombre: string) => ({
  [`clientes/${codigo}`]: { codigo, nombre, ciudad: 'Ibagué', barrio: 'Jordán' },
});

/**
 * The day must be a single digit, as the date supplies the leading zero. The quantity follows from
 * the fixed price: 120,000 / 8,000 gives 15, while 150,500 gives the fraction 18.8125.
 */
const order = (day: number, facturaNum: string, clienteId: string, total: number) => ({
  facturaNum,
  clienteId,
  clienteNombre: `Tienda ${facturaNum}`,
  ciudad: 'Ibagué',
  estado: 'FACTURADO',
  fecha: `2026-06-0${day}`,
  hora: '10:00',
  items: [{ sku: 'AR-1', nombre: 'Arroz', precio: 8000, qty: total / 8000, subtotal: total }],
  total,
});

/** Four invoiced orders of three clients, one deliverer, and what he is paid by. */
function layOutOrders(company: Company) {
  // The single bands reach from 0 to 999,999,999, so the same rates apply whatever is picked: 2.5
  // percent of the value and 1,500 for a delivery point. Orders A and B share client C1, so A, B
  // and C together make two points and not three.
  company.store({
    'configuracion/maestroNumeracionesManifiestos': {
      numeraciones: [
        { id: 'n', prefijo: 'MAN-', numInicial: 1, numFinal: 900, siguienteNum: 7, activa: true },
      ],
    },
    'configuracion/esquemaTarifasEntrega': {
      reglas: {
        formulaPago: 'RECAUDO_KM',
        reglas: [{ min: 0, max: 999_999_999, tarifa: 2.5 }],
        reglasKm: [{ minKm: 0, maxKm: 999_999_999, tarifaKm: 1500 }],
        pagoBase: 20_000,
        bonoDispersion: 5000,
        puntoPartida: startPoint,
      },
    },
    ...client('C1', 'Ana Torres'),
    ...client('C2', 'Luis Mora'),
    ...client('C3', 'Rosa Díaz'),
    'productos/AR-1': { sku: 'AR-1', nombre: 'Arroz', costo: 6000, stock_disponible: 100 },
    'pedidos/A': order(8, 'FV-4', 'C1', 120_000),
    'pedidos/B': order(7, 'FV-3', 'C1', 80_000),
    'pedidos/C': order(6, 'FV-2', 'C2', 150_500),
    'pedidos/D': order(5, 'FV-1', 'C3', 99_500),
  });
  company.role('oficina', ['admin:full_access']);
  company.role('entregador', ['entregas:registrar']);
  company.user({ id: 'u-2', name: 'Jorge Peña', roleId: 'entregador' });
  return company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'oficina' });
}

const openTower = (page: Page) => page.getByRole('button', { name: /^entregas$/i }).click();

const pick = (page: Page, invoice: string) =>
  page.getByRole('button', { name: `Agregar Tienda ${invoice}` }).click();

/** The amount that stands beside a word. */
const figure = (page: Page, label: string) =>
  page.getByRole('term').filter({ hasText: label }).locator('xpath=following-sibling::dd');

journey('Orders of the city go out with a deliverer', async ({ company, arrive }) => {
  const laura = layOutOrders(company);
  const person = await arrive();
  const { page } = person;
  await person.enterAs(laura);
  await openTower(page);
  await expect(page.getByRole('heading', { name: 'Entrega Urbana' })).toBeVisible();

  // Picked in the order C, A, B; the manifest checked below lists the ids as A, B, C.
  for (const invoice of ['FV-2', 'FV-4', 'FV-3']) await pick(page, invoice);
  const confirm = page.getByRole('button', { name: 'Confirmar Entrega' });
  // Orders alone are not enough: the button stays away until a driver is chosen.
  await expect(confirm).toBeHidden();
  await page.getByLabel('Conductor').selectOption('Jorge Peña');
  await page.getByLabel('Aplicar bono de dispersión').check();

  // The value is 150,500 + 120,000 + 80,000 = 350,500, and 2.5 percent of it is 8,762.5, shown as
  // 8.763. Two points at 1,500 make 3,000. With the base of 20,000 and the bonus of 5,000 the pay
  // is 36,763.
  const expectFigures = async () => {
    await expect(figure(page, 'Base')).toHaveText('$20.000');
    await expect(figure(page, 'Recaudo (2,5%)')).toHaveText('$8.763');
    await expect(figure(page, 'Puntos (2)')).toHaveText('$3.000');
    await expect(figure(page, 'Dispersión')).toHaveText('$5.000');
    await expect(figure(page, 'PAGO')).toHaveText('$36.763');
    await expect(figure(page, 'Valor Declarado')).toHaveText('$350.500');
    await expect(figure(page, 'Pedidos')).toHaveText('3');
  };
  await expectFigures();
  // The search hides a picked order from view, yet the sums must still contain it.
  await page.getByPlaceholder('Buscar').fill('fv-1');
  await expect(page.getByText('#FV-4')).toBeHidden();
  await expectFigures();
  await person.picture('dispatch');

  await person.saveInVain(confirm);
  await confirm.click();
  await person.confirm('Despacho creado');
  await expect(page.getByRole('heading', { name: 'Historial de Manifiestos' })).toBeVisible();

  const [manifest, ...others] = company.list('manifiestos_entrega');
  expect(others).toEqual([]);
  // tarifaBase holds the whole pay and not the base of 20,000; tarifaKm joins the 3,000 for the
  // points with the bonus of 5,000.
  expect(manifest).toMatchObject({
    numeroManifiesto: 'MAN-7',
    estado: 'ASIGNADO',
    tarifaBase: 36_763,
    tarifaCantidad: 8763,
    tarifaKm: 8000,
    puntosEntrega: 2,
    totalValorOriginal: 350_500,
    pedidosIds: ['A', 'B', 'C'],
    gastosPagados: false,
  });
  for (const id of ['A', 'B', 'C']) {
    expect(company.read(`pedidos/${id}`)).toMatchObject({
      estado: 'EN RUTA',
      manifiestoId: manifest?.id,
      entregadorAsignadoId: 'u-2',
    });
  }
  expect(company.list('registros_rastreo').map(({ hito }) => hito)).toEqual(
    Array(3).fill('ASIGNADO_ENTREGADOR'),
  );
  expect(company.read('configuracion/maestroNumeracionesManifiestos')).toMatchObject({
    numeraciones: [{ siguienteNum: 8 }],
  });
});

journey(
  'A dispatch whose answer was late goes out once, and the next without it',
  async ({ company, cloud, arrive }) => {
    const laura = layOutOrders(company);
    const person = await arrive();
    const { page } = person;
    person.expectErrors(/Error al despachar/);
    await person.enterAs(laura);
    await openTower(page);
    await pick(page, 'FV-4');
    await page.getByLabel('Conductor').selectOption('Jorge Peña');

    const confirm = page.getByRole('button', { name: 'Confirmar Entrega' });
    const alert = page.getByRole('alertdialog');
    // Two seconds longer than the application waits, so it reports a failure although the manifest
    // does get stored.
    cloud.fail({ call: 'write', path: 'manifiestos_entrega', how: 'late', delay: 22_000 });
    await confirm.click();
    await expect(page.getByRole('button', { name: 'Procesando...' })).toBeDisabled();
    // The application itself gives up after twenty seconds.
    await expect(alert).toBeVisible({ timeout: 40_000 });
    await person.confirm('Timeout creando manifiesto (crearManifiesto)');

    // Trying again is refused because the late write has already put FV-4 on its way, so the count
    // stays at one.
    await confirm.click();
    await person.confirm('pedidos con estado no compatible');
    expect(company.list('manifiestos_entrega')).toHaveLength(1);
    // Without the order that is gone the same form works; the driver is still chosen from before.
    await page.getByRole('button', { name: 'Quitar Tienda FV-4' }).click();
    await pick(page, 'FV-3');
    await confirm.click();
    await person.confirm('Despacho creado');
    expect(company.read('pedidos/B')).toMatchObject({ estado: 'EN RUTA' });
  },
);

journey('Who may only look sees the history alone', async ({ company, arrive }) => {
  layOutOrders(company);
  // Gives the tab Novedades something to count, though the tab is not shown until the role may
  // edit.
  company.change('pedidos/D', {
    estado: 'NO ENTREGADO',
    entregaInfo: { status: 'NO_ENTREGADO', fechaEntrega: new Date() },
  });
  company.role('consulta', ['dashboard:ver', 'entregas:ver']);
  const marta = company.user({ id: 'u-3', name: 'Marta Cárdenas', roleId: 'consulta' });
  const person = await arrive();
  const { page } = person;
  await person.enterAs(marta);
  await openTower(page);

  await expect(page.getByRole('heading', { name: 'Historial de Manifiestos' })).toBeVisible();
  const tabs = page.getByRole('navigation', { name: 'Entregas' }).getByRole('button');
  await expect(tabs).toHaveText(['Historial']);
  company.change('roles/consulta', {
    permissions: ['dashboard:ver', 'entregas:ver', 'entregas:editar'],
  });
  // The page is not reloaded: the changed role alone brings the tab. Its name and its count of 1
  // run together in the text.
  await expect(tabs).toHaveText(['Novedades1', 'Historial']);
});
