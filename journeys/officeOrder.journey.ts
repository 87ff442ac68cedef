/*
 * Takes one order through the office: typed, priced from two lists, invoiced after a lost answer,
 * edited, voided and checked in dispatch. The first half lays out the company and wraps the
 * recurring clicks; the journey then compares totals, stock and records after each stage. Every
 * stage starts from the figures the last one left, so a changed price or quantity shifts the
 * expectations further down. The end turns to a second invoice that changes under an open editor.
 */
import type { Page } from 'playwright';
import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';
import { loseAnswerOnce } from './kit/lostAnswer';

/**
 * Each product starts with 100 units, so an expected stock reads as 100 minus what the orders
 * took. Both prices sit in one record, under the ids of the price lists.
 */
const product = (sku: string, nombre: string, general: number, wholesale: number) => ({
  [`productos/${sku}`]: {
    sku,
    nombre,
    activo: true,
    validar_stock: true,
    stock_disponible: 100,
    presentacion: 'Bolsa 500 g',
    precios: { general: { precio_base: general }, mayorista: { precio_base: wholesale } },
  },
});

/** Two price lists, four products, one client with a seller, and invoices up to FV-12. */
function layOutOffice(company: Company) {
  // The counter says 10 while an invoice FV-12 is already stored. The new order therefore has to
  // become FV-13, past the highest number in use and not the counter's.
  company.store({
    'configuracion/maestroNumeraciones': {
      numeraciones: [
        { id: 'n-1', prefijo: 'FV-', numInicial: 1, numFinal: 999, siguienteNum: 10, activa: true },
      ],
    },
    'configuracion/listasPrecios': {
      items: [
        { id: 'general', nombre: 'GENERAL' },
        { id: 'mayorista', nombre: 'MAYORISTA' },
      ],
    },
    'configuracion/maestroPedidosStatuses': {
      items: [
        { id: 's-1', nombre: 'FACTURADO' },
        { id: 's-2', nombre: 'ANULADO' },
      ],
    },
    ...product('ARR', 'Arroz blanco', 2500, 2200),
    ...product('SAL', 'Sal marina', 1000, 900),
    ...product('CAF', 'Café molido', 4000, 3500),
    ...product('PAN', 'Panela redonda', 3000, 2800),
    'clientes/C-1': {
      codigo: 'C-1',
      nombre: 'Ana Torres',
      nombre_negocio: 'Tienda La 15',
      ciudad: 'Ibagué',
      barrio: 'Jordán',
      lista_precios: 'general',
      vendedor: 'Carlos Ruiz',
    },
    'clientes/C-2': {
      codigo: 'C-2',
      nombre: 'Berta Niño',
      nombre_negocio: 'Supermercado Berta',
      ciudad: 'Ibagué',
      // As an import wrote it.
      lista_precios: 'Mayorista',
    },
    'ofertas/panela': { nombre: 'Panela de regalo', activo: false, condiciones: { sku: 'PAN' } },
    'ofertas/te': { nombre: 'Té de regalo', activo: true, condiciones: { sku: 'TE' } },
    'pedidos/o-12': {
      facturaNum: 'FV-12',
      fecha: '2026-06-09',
      hora: '09:00',
      estado: 'FACTURADO',
      clienteId: 'C-1',
      clienteNombre: 'Tienda La 15',
      ciudad: 'Ibagué',
      vendedorId: 'u-2',
      items: [{ sku: 'SAL', nombre: 'Sal marina', precio: 1000, qty: 5, subtotal: 5000 }],
      total: 5000,
    },
  });
  company.role('oficina', ['admin:full_access']);
  company.role('vendedor', ['pedidos:crear']);
  company.user({ id: 'u-2', name: 'Carlos Ruiz', roleId: 'vendedor' });
  // Returns the person who signs in; the seller above exists to be assigned to orders, and his id
  // must match the vendedorId of the stored invoice.
  return company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'oficina' });
}

const openOrders = (page: Page) => page.getByRole('button', { name: /^pedidos$/i }).click();

const openDispatch = (page: Page) => page.getByRole('button', { name: /^entregas$/i }).click();

/**
 * The exact match keeps a short number from finding longer ones, as FV-1 would find FV-12. The row
 * is looked up anew at each use, so it can be kept across screens.
 */
const rowOf = (page: Page, number: string) =>
  page.getByRole('row').filter({ has: page.getByText(number, { exact: true }) });

/**
 * Several products may offer the same button, so the first is taken after the search has narrowed
 * them. Tab leaves the field, which lets the new quantity take effect before the caller reads a
 * total.
 */
async function addProduct(page: Page, name: string, units: string) {
  await page.getByRole('textbox', { name: 'Buscar productos' }).fill(name);
  await page.getByRole('option', { name }).click();
  await page.getByRole('button', { name: 'Agregar' }).first().click();
  const field = page.getByLabel(`Unidades de ${name}`);
  await field.fill(units);
  await field.press('Tab');
}

/** Puts a product into the returns panel and from there into the order. */
async function bringBack(page: Page, kind: string, name: string, units: string, spoilt = false) {
  const panel = page.getByRole('region', { name: 'Cambios y Devoluciones' });
  // Without the exact name this would also match the button that processes the return.
  await panel.getByRole('button', { name: kind, exact: true }).click();
  await panel.getByRole('combobox', { name: 'Buscar producto' }).fill(name);
  await panel.getByRole('option', { name }).click();
  await panel.getByPlaceholder('Cant.').fill(units);
  await panel.getByRole('button', { name: 'Añadir' }).click();
  // Restocking is switched off before processing, so the returned units don't go back on the
  // shelf.
  if (spoilt) await panel.getByRole('button', { name: /^REINTEGRAR/ }).click();
  await panel.getByRole('button', { name: `Procesar ${kind}` }).click();
}

/**
 * Gives one object with all stocks by sku, so a comparison also catches a product that should not
 * have moved.
 */
const stockOf = (company: Company) =>
  Object.fromEntries(
    company.list('productos').map(({ sku, stock_disponible }) => [sku, stock_disponible]),
  );

journey('The office invoices an order, changes it and voids it', async ({ company, arrive }) => {
  const laura = layOutOffice(company);
  const person = await arrive();
  const { page } = person;
  await person.enterAs(laura);
  await openOrders(page);
  await expect(rowOf(page, 'FV-12')).toBeVisible();
  await page.getByRole('button', { name: 'Pedido', exact: true }).click();

  await expect(page.getByRole('heading', { name: 'Crear Nuevo Pedido' })).toBeVisible();
  await expect(page.getByText('FV-13')).toBeVisible();
  await expect(page.getByLabel('Asignar a')).toHaveValue('u-2');
  const invoice = page.getByRole('button', { name: 'FACTURAR' });
  // An order without lines can't be invoiced.
  await expect(invoice).toBeDisabled();

  await addProduct(page, 'Arroz blanco', '12');
  await page.getByLabel('Descuento de Arroz blanco').fill('10');
  await addProduct(page, 'Sal marina', '3');
  await bringBack(page, 'Devolución', 'Café molido', '2', true);
  await person.confirm('Devolución agregada');
  await bringBack(page, 'Cambio', 'Panela redonda', '1');
  await person.confirm('Cambio agregado');
  const total = page.getByText('Total Final').locator('b');
  // The amount carries no label of its own, so it is reached through the term that stands before
  // it.
  const figure = (name: string) =>
    page.getByRole('term').filter({ hasText: name }).locator('xpath=following-sibling::dd');
  // 12 x 2,500 plus 3 x 1,000 make 33,000. The rice discount takes 10% of 30,000, the two returned
  // coffees take 2 x 4,000, and 22,000 remain. The exchanged panela adds nothing.
  await expect(figure('Subtotal Productos')).toHaveText('$ 33.000');
  await expect(figure('Descuento Total')).toHaveText('- $ 3.000');
  await expect(figure('Desc. Devolución')).toHaveText('- $ 8.000');
  await expect(total).toHaveText('$ 22.000');
  // The active offer names a product that isn't in the catalogue, which must be reported without
  // blocking the order.
  await expect(page.getByText('No se encontró el producto de obsequio: TE')).toBeVisible();
  // Paused, but promised.
  const gift = page.getByText('Panela de regalo').locator('xpath=ancestor::*[.//button][1]');
  await gift.getByRole('button', { name: 'Agregar' }).click();
  await person.confirm('Oferta aplicada');
  await person.picture('new order');

  const list = page.getByLabel('Lista de Precios:');
  await list.selectOption('MAYORISTA');
  // At wholesale prices the rice is 26,400 less 2,640, the salt 2,700 and the returned coffee
  // 7,000: 23,760 + 2,700 - 7,000 = 19,460. The discount stays at 10% and is worked out again.
  await expect(total).toHaveText('$ 19.460');

  // Another client brings other prices, for the lines that are there too.
  const client = page.getByRole('combobox', { name: 'Cliente', exact: true });
  const chooseClient = async (name: string) => {
    await client.fill(name);
    await page.getByRole('option', { name }).click();
  };
  await chooseClient('Supermercado Berta');
  // The client's record spells the list in other capitals than the list itself and still has to
  // find it.
  await expect(list).toHaveValue('MAYORISTA');
  await chooseClient('Tienda La 15');
  await expect(list).toHaveValue('GENERAL');
  await expect(total).toHaveText('$ 22.000');
  await chooseClient('Supermercado Berta');
  await expect(total).toHaveText('$ 19.460');

  // Set up before the button is pressed, so that the answer to this very call is the one that gets
  // lost.
  await loseAnswerOnce(person, 'crearPedidoSeguro');
  await invoice.click();
  await person.confirm('Error al crear pedido');
  await expect(total).toHaveText('$ 19.460');
  // The second press must end in one order under the same number, whatever the first attempt left
  // behind.
  await invoice.click();
  await person.confirm('Pedido FV-13 creado con éxito.');
  await expect(rowOf(page, 'FV-13')).toHaveCount(1);
  // The last client chosen has no seller in the records, yet the order keeps the one assigned at
  // the start.
  expect(company.list('pedidos').filter(({ id }) => id !== 'o-12')).toMatchObject([
    { facturaNum: 'FV-13', estado: 'FACTURADO', total: 19_460, vendedorId: 'u-2' },
  ]);
  // Panela loses two units, one exchanged and one given away. Coffee stays at 100 because the
  // return was spoilt, and rice and salt are taken once despite the two attempts.
  expect(stockOf(company)).toEqual({ ARR: 88, SAL: 97, CAF: 100, PAN: 98 });

  await openDispatch(page);
  await expect(page.getByText('#FV-13')).toBeVisible();
  await openOrders(page);

  const row = rowOf(page, 'FV-13');
  await row.getByRole('button', { name: 'Editar' }).click();
  await expect(page.getByText('NO REINTEGRA INVENTARIO')).toBeVisible();
  await page.getByLabel('Unidades de Sal marina').fill('4');
  // The quantity isn't typed again after this attempt, so the editor has to keep the 4.
  await person.saveInVain(page.getByRole('button', { name: 'ACTUALIZAR' }));
  await page.getByRole('button', { name: 'ACTUALIZAR' }).click();
  await person.confirm('Pedido FV-13 actualizado con éxito.');
  await row.getByRole('button', { name: 'Ver pedido' }).click();
  await expect(page.getByText('NO REINTEGRA INVENTARIO')).toBeVisible();
  // One more salt at the wholesale price: 19,460 + 900 = 20,360.
  await expect(total).toHaveText('$ 20.360');
  expect(stockOf(company)).toEqual({ ARR: 88, SAL: 96, CAF: 100, PAN: 98 });
  await person.picture('stored order');

  await openOrders(page);
  await row.getByRole('button', { name: 'Cambiar estado' }).click();
  const dialog = page.getByRole('dialog', { name: 'Cambiar Estado' });
  await dialog.getByLabel('Estado').selectOption('ANULADO');
  // Voiding needs a reason, so the button stays disabled until the comment is filled in.
  await expect(dialog.getByRole('button', { name: 'Confirmar' })).toBeDisabled();
  await dialog.getByLabel('Comentario').fill('cliente cerrado');
  await dialog.getByRole('button', { name: 'Confirmar' }).click();
  await person.confirm(
    'Estado del pedido FV-13 cambiado de "FACTURADO" a "ANULADO". Inventario reintegrado.',
  );
  // Voiding gives back what the order took, including the exchanged and the free panela. Coffee
  // must not rise above 100, since its return never entered the stock.
  expect(stockOf(company)).toEqual({ ARR: 100, SAL: 100, CAF: 100, PAN: 100 });
  expect(company.list('pedidos').find(({ facturaNum }) => facturaNum === 'FV-13')).toMatchObject({
    estado: 'ANULADO',
    novedadObservacion: 'cliente cerrado',
    comentarioCambioEstadoManual: 'cliente cerrado',
  });
  expect(company.list('auditoria_ediciones_factura')).toContainEqual(
    expect.objectContaining({ eventoTipo: 'CAMBIO_ESTADO', actorNombre: 'Laura Gómez' }),
  );
  await openDispatch(page);
  // Seeing FV-12 first proves that the list has loaded; otherwise the missing FV-13 would say
  // nothing.
  await expect(page.getByText('#FV-12')).toBeVisible();
  await expect(page.getByText('#FV-13')).toBeHidden();
  // The full text is compared, so a counter behind the word would fail here: voiding must not
  // count as a delivery incident.
  await expect(page.getByRole('button', { name: /^Novedades/ })).toHaveText('Novedades');

  // A colleague's lines replace those being typed, and the editor says so.
  await openOrders(page);
  await rowOf(page, 'FV-12').getByRole('button', { name: 'Editar' }).click();
  const salt = page.getByLabel('Unidades de Sal marina');
  await salt.fill('9');
  company.change('pedidos/o-12', {
    items: [{ sku: 'SAL', nombre: 'Sal marina', precio: 1000, qty: 2, subtotal: 2000 }],
    total: 2000,
  });
  await person.confirm('Otro usuario modificó los productos de este pedido.');
  await expect(salt).toHaveValue('2');

  // An electronic draft locks the order, also in an editor that is open already.
  company.change('pedidos/o-12', { estadoFacturacionElectronica: 'BORRADOR' });
  // Trying to edit again has to give the reason for the lock and must not bring the update button
  // back.
  await page.getByRole('button', { name: 'EDITAR', exact: true }).click();
  await person.confirm('El pedido tiene un borrador electrónico vinculado.');
  await expect(page.getByRole('button', { name: 'ACTUALIZAR' })).toBeHidden();
});
