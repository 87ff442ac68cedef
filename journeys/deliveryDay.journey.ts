import type { Company, Content } from './kit/company';
import { DeliveryRun } from './kit/deliveryRun';
import { expect, journey } from './kit/journey';
import type { Person } from './kit/person';

const line = (nombre: string, qty: number, precio: number, descuento = 0, tag = 'Base') => ({
  sku: nombre.toUpperCase(),
  nombre,
  qty,
  precio,
  descuento,
  tag,
  subtotal: (qty * precio * (100 - descuento)) / 100,
});

const STOPS = {
  A: { at: '4.45,-75.25', items: [line('Arroz', 10, 2000), line('Sal', 6, 1500)] },
  B: { at: '4.41,-75.21', items: [line('Arroz', 25, 2000, 10)] },
  C: { at: '', items: [line('Arroz', 20, 2000)] },
  D: {
    at: '4.50,-75.30',
    items: [line('Arroz', 32, 2000), line('Aceite', 1, -4000), line('Sal', 2, 0, 0, 'Cambio')],
  },
};

function layOutRun(company: Company, manifest: Content = {}) {
  for (const [place, [id, { at, items }]] of Object.entries(STOPS).entries()) {
    company.store({
      [`clientes/C-${id}`]: {
        codigo: `C-${id}`,
        nombre: 'Ana Rojas',
        nombre_negocio: `Tienda ${id}`,
        direccion: 'Calle 15 # 3-20',
        celular: '310 555 0101',
        gps_url: at && `https://www.google.com/maps?q=${at}`,
      },
      [`pedidos/${id}`]: {
        facturaNum: `FV-${place + 1}`,
        clienteId: `C-${id}`,
        clienteNombre: `Tienda ${id}`,
        ciudad: 'Ibagué',
        estado: 'EN RUTA',
        manifiestoId: 'run-12',
        entregadorAsignadoId: 'jorge-pena',
        fecha: '2026-06-09',
        items,
        total: items.reduce((sum, { subtotal }) => sum + subtotal, 0),
      },
    });
  }
  company.store({
    'manifiestos_entrega/run-12': {
      numeroManifiesto: 'MAN-12',
      entregadorId: 'jorge-pena',
      entregadorNombre: 'Jorge Peña',
      estado: 'ASIGNADO',
      fecha: new Date('2026-06-10T13:00:00Z'),
      pedidosIds: Object.keys(STOPS),
      totalValorDeclarado: 174_000,
      tipoDespacho: 'URBANO',
      pagoBase: 20_000,
      porcentajeRecaudo: 2,
      tarifaCantidad: 3480,
      valorKm: 2000,
      tarifaKm: 8000,
      gastosPagados: false,
      ...manifest,
    },
  });
  company.role('entregador', ['entregas:registrar']);
  return company.user({ id: 'jorge-pena', name: 'Jorge Peña', roleId: 'entregador' });
}

const departures = (company: Company) =>
  company.list('registros_rastreo', { where: [['hito', '==', 'EN_TRANSITO']] });

async function deliverTheDay(jorge: Person, company: Company) {
  const { page } = jorge;
  const run = new DeliveryRun(jorge);
  await expect(page.getByRole('article')).toContainText('PEDIDOS4VALOR$174.000TU PAGO$31.480');
  await jorge.picture('start');
  await run.start();
  await expect.poll(() => departures(company)).toHaveLength(4);
  await jorge.picture('route');

  await run.open('Tienda A');
  await page.getByLabel('Cantidad de Sal').fill('4');
  await expect(page.getByLabel('Motivo de Sal')).toHaveValue('NO_SALIO_BODEGA');
  await page.getByLabel('Motivo de Sal').selectOption('Avería');
  await run.press('Efectivo');
  await jorge.picture('short');
  await run.press('CONTINUAR', '5 de 5');
  // "Confirmar" opens under the finger: the second press of two mustn't answer the question.
  await page.getByRole('button', { name: 'FINALIZAR ENTREGA' }).dblclick();
  await jorge.confirm('COBRAR $26.000', 'Confirmar');
  await jorge.confirm('Entrega registrada.');
  expect(company.read('pedidos/A')?.registroEntrega).toMatchObject({
    estadoFinal: 'ENTREGADO_PARCIAL',
    items: [{ causaNovedad: 'OK' }, { causaNovedad: 'AVERIA_RUTA', cantidadEntregada: 4 }],
    recaudo: { monto: 26_000, banco: 'N/A' },
  });

  await run.open('Tienda B');
  await expect(page.getByText('Total a Cobrar')).toContainText('$45.000');
  await run.press('Efectivo', 'Transfer');
  await page.getByLabel('Monto efectivo').fill('30.000');
  await page.getByLabel('Monto transferencia').fill('15000');
  await expect(page.getByRole('button', { name: 'CONTINUAR' })).toBeDisabled();
  await run.press('Nequi');
  await jorge.picture('mixed');
  await run.collect('$45.000');
  expect(company.read('pedidos/B')?.registroEntrega).toMatchObject({
    items: [{ precio: 1800 }],
    recaudo: { metodo: 'MIXTO', desglose: { efectivo: 30_000, transferencia: 15_000 } },
  });

  await run.sendBack('Tienda C');
  await run.open('Tienda D');
  await expect(page.getByRole('row', { name: /^Sal/ })).toContainText('Cambio');
  await run.press('Transfer', 'Bancol');
  await run.collect('$60.000', 2);

  await expect(page.getByRole('region', { name: 'Ruta Finalizada' })).toContainText(
    'Total Pedidos:4Entregados:2Parciales:1Reenvíos:1Anulados:0Recaudo Total:$131.000',
  );
  await expect(page.getByText('Tu Efectividad63%+ Est. $19.291')).toBeVisible();
  await run.press('Avance');
  await jorge.picture('progress');
  await run.press('Inicio');
  await jorge.picture('completed');
  await run.press('RECARGAR MANIFIESTO');
  await expect(page.getByText('+ Est. $19.291')).toBeVisible();
  await jorge.picture('finished');
  await run.close();
  await expect(page.getByText('Sin rutas asignadas')).toBeVisible();
  expect(company.read('manifiestos_entrega/run-12')).toMatchObject({
    recaudoTotal: 131_000,
    recaudoEfectivoTotal: 56_000,
    recaudoTransferenciaTotal: 75_000,
    tarifaBase: 30_620,
  });
  expect(company.list('gastos_generales')).toMatchObject([{ monto: 30_620 }]);
  expect(departures(company)).toHaveLength(4);
}

const expectCards = async ({ page }: Person, cards: Record<string, string>) => {
  for (const [name, text] of Object.entries(cards)) {
    await expect(page.getByRole('region', { name, exact: true })).toContainText(text);
  }
};

async function readLogistics(laura: Person, company: Company) {
  const { page } = laura;
  await page
    .getByRole('button', { name: /^auditoría$/i })
    .first()
    .click();
  await page.getByRole('button', { name: /LOGÍSTICA Y SATISFACCIÓN/ }).click();
  await expectCards(laura, {
    Operaciones: '12 entregas',
    Efectividad: '63.0%Falla: 25.0%',
    'Recaudo Total': '$ 131.000',
    'Calidad NPS': '3.5 / 5Satisfacción: 50.0%',
    Pedidos: '41 con falla',
  });
  await page.getByRole('button', { name: 'Bitacora (1 dias)' }).click();
  await expect(page.getByRole('row', { name: /Intento Fallido/ })).toContainText('C$ 40.000$ 0');
  await expect(page.getByText('de la ruta por Jorge Peña')).toHaveCount(4);
  await expect(page.getByText('jorge-pena')).toHaveCount(0);
  await laura.picture('log');

  page.once('dialog', (question) => question.accept());
  await page.getByTitle('Eliminar registros').click();
  await expect(page.getByText('No hay movimientos registrados')).toBeVisible();
  expect(company.list('registros_rastreo')).toEqual([]);
}

async function registerReturn(laura: Person, company: Company) {
  const { page } = laura;
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click();
  await page.getByRole('button', { name: /ANÁLISIS ENTREGAS/ }).click();
  await expectCards(laura, {
    'Total Novedades': '2',
    'Monto Afectado': '$ 43.000',
    'Tasa Afectación': '62.3%',
  });
  await expect(page.getByRole('term')).toHaveText(['Cerrado/Ausente', 'Avería en ruta']);

  await press('Devolución');
  await page.getByLabel('Pedido Relacionado').fill('fv-1');
  await page.keyboard.press('Enter');
  for (const [field, values] of Object.entries({
    Original: [5, 1],
    Devuelta: [3, 1],
    Precio: [20, 10],
  })) {
    for (const [place, value] of values.entries())
      await page.getByLabel(field).nth(place).fill(String(value));
  }
  await page.getByLabel('Pedido Relacionado').click();
  await press('Producto dañado');
  await expect(page.getByText('Monto Afectado: $ 70')).toBeVisible();
  await laura.picture('return');
  await page.getByRole('button', { name: 'Registrar' }).evaluate((button: HTMLElement) => {
    button.click();
    button.click();
  });
  await laura.confirm('Devolución registrada correctamente');
  await expectCards(laura, { 'Total Novedades': '3', 'Monto Afectado': '$ 43.070' });
  await laura.picture('incidents');

  await press('Manuales');
  await press('Detalle');
  await laura.picture('detail');
  await press('Editar');
  await page.getByLabel('Devuelta').first().fill('5');
  await press('Registrar');
  await laura.confirm('Devolución actualizada correctamente');
  expect(company.list('devoluciones')).toMatchObject([
    {
      pedidoId: 'A',
      clienteId: 'C-A',
      responsable: 'Laura Gómez',
      montoDevuelto: 110,
      montoTotal: 110,
    },
  ]);
}

journey(
  'A delivery day comes out to the peso, on the road and in the office',
  async ({ company, arrive }) => {
    journey.slow();
    const jorge = await arrive('phone');
    await jorge.enterAs(layOutRun(company));
    await deliverTheDay(jorge, company);

    company.role('oficina', ['admin:full_access']);
    const laura = await arrive();
    await laura.enterAs(company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'oficina' }));
    await readLogistics(laura, company);
    await laura.page.goBack();
    await registerReturn(laura, company);
  },
);

journey(
  'A deliverer orders the stops and gets through bad signal',
  async ({ company, cloud, arrive }) => {
    journey.slow();
    const jorge = await arrive('phone');
    const { page } = jorge;
    const run = new DeliveryRun(jorge);
    const expectQueue = (shops: string) =>
      expect(run.queue()).toHaveText([...shops].map((id) => `Tienda ${id}`));
    company.store({
      'configuracion/esquemaTarifasEntrega': {
        reglas: { puntoPartida: { lat: 4.4, lng: -75.2, nombre: 'Bodega Norte' } },
      },
    });
    await jorge.enterAs(layOutRun(company, { estado: 'EN_CURSO' }));
    await run.press('Optimizar Ruta');
    await jorge.confirm('Ruta optimizada desde Bodega Norte.');
    await expectQueue('BADC');

    const screen = await page.context().newCDPSession(page);
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
      screen.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: y === undefined ? [] : [{ x: 200, y }],
      });
    const topOf = async (shop: string) => (await run.stop(shop).boundingBox())?.y ?? 0;
    // A message that has just closed still holds off fingers; each try scrolls the card to another height.
    await run.stop('Tienda B').click({ trial: true });
    // At the top: near the lower edge the page scrolls on while the finger rests there.
    await run.stop('Tienda B').evaluate((card) => card.scrollIntoView());
    const [from, to] = [(await topOf('Tienda B')) + 80, (await topOf('Tienda D')) + 80];
    await touch('touchStart', from);
    await expect(run.stop('Tienda B')).toHaveCSS('opacity', '0.5');
    for (const part of [0.3, 0.6, 1]) await touch('touchMove', from + (to - from) * part);
    await expect(page.getByText('Posición 3.')).toBeAttached();
    await touch('touchEnd');
    await expectQueue('ADBC');

    // A busy machine can stretch the swipe to a hold; it is too short to change the order then.
    await expect(async () => {
      const before = await topOf('Tienda A');
      await Promise.all([
        touch('touchStart', 300),
        touch('touchMove', 340),
        touch('touchMove', 390),
        touch('touchEnd'),
      ]);
      await expect.poll(() => topOf('Tienda A'), { timeout: 2000 }).toBeGreaterThan(before + 40);
    }).toPass({ timeout: 60_000 });
    await expectQueue('ADBC');

    await run.open('Tienda A');
    await run.press('Efectivo', 'CONTINUAR', '4 de 5');
    await jorge.picture('rating');
    const send = async () => {
      await run.press('FINALIZAR ENTREGA');
      await jorge.confirm('COBRAR $29.000', 'Confirmar');
    };
    const sendInVain = async () => {
      await send();
      await jorge.confirm('Oops!');
    };
    await cloud.goAway();
    await sendInVain();
    await cloud.comeBack();
    cloud.fail({ call: 'registrarEntregaSeguro', how: 'loseAnswer' });
    await sendInVain();
    await send();
    await jorge.confirm('Entrega registrada.');
    expect(company.list('registros_entregas')).toMatchObject([
      { npsScore: 4, recaudo: { monto: 29_000 } },
    ]);

    await run.press('Inicio', 'RECARGAR MANIFIESTO');
    await expectQueue('BCD');
    await page.reload();
    await expectQueue('BCD');

    const takenBack = { estado: 'FACTURADO', manifiestoId: null };
    company.change('pedidos/C', takenBack);
    await expectQueue('BD');
    for (const id of 'ABD') company.change(`pedidos/${id}`, { ...takenBack, entregaInfo: null });
    await page.reload();
    await run.close();
  },
);

journey('A deliverer without the right only looks', async ({ company, arrive }) => {
  const user = layOutRun(company, { estado: 'EN_CURSO' });
  company.role('entregador', []);
  const jorge = await arrive('desk');
  const run = new DeliveryRun(jorge);
  await jorge.enterAs(user);
  await expect(run.queue()).toHaveCount(4);
  await expect(jorge.page.getByRole('button', { name: 'Entregar' })).toHaveCount(0);

  await run.stop('Tienda C').getByRole('button', { name: 'Ver en el mapa' }).click();
  await jorge.confirm('Sin ubicación GPS registrada para este cliente.');
  expect(departures(company)).toEqual([]);
});
