/*
 * Plays a merchandiser's day on a phone, from closing visits and reading progress to selling with
 * offers, surviving a lost answer and working with few rights. Each journey lays out the company's
 * data, opens the phone, signs in and then compares what the screen shows with what the company's
 * records hold. Messages are confirmed right after the step that raises them, and later figures
 * build on earlier steps, so the steps can't be reordered freely.
 */
import { expect, journey } from './kit/journey';
import {
  ANA,
  aVisit,
  BETO,
  DESK_KEYS,
  layOutMerchandiserDay,
  openDeskOf,
  TODAY,
} from './kit/merchandiserDay';
import { A_PICTURE } from './kit/pictures';
import { aShop, orderCardOn, pressInBar, selectShop } from './kit/sellerDay';

journey(
  'A merchandiser closes visits with report and photo',
  async ({ company, cloud, arrive }) => {
    // Seeing and finishing visits are the two rights passed here. The client, comment and activity
    // records checked further down have to change without a right of their own in this list.
    const paula = layOutMerchandiserDay(company, ['visitas:ver', 'visitas:finalizar']);
    const drawn = `data:image/png;base64,${A_PICTURE.buffer.toString('base64')}`;
    // The same picture stands in both photo fields, next to an address that is no image. The count
    // of one photo below therefore shows that the repeated picture is drawn once and the other
    // address not at all. The activity is tied to the visit through visitaId.
    company.store({
      ...aVisit('v-a', 'A', {
        asignadoPorNombre: 'Laura Gómez (Admin)',
        imageUrlAsignacion: drawn,
        photoUrls: [drawn, 'javascript:alert(1)'],
      }),
      'crm_actividades/de-a': {
        visitaId: 'v-a',
        cliente_id: 'A',
        tipo: 'VISITA',
        completada: false,
      },
    });
    const person = await arrive('phone');
    const { page } = person;
    const report = page.getByLabel('Comentario de Registro (*)');
    const send = page.getByRole('button', { name: 'Completar y Enviar Registro' });
    // Leaves the comment to the caller, because the journey tries a blank one, a padded one and a
    // plain one on the same form.
    const openVisit = async (shop: string) => {
      await selectShop(page, shop);
      await pressInBar(page, 'HIST. VISITAS');
      await page.getByLabel('Capturar').setInputFiles(A_PICTURE);
    };
    await person.enterAs(paula);
    await pressInBar(page, 'VISITA');
    await openVisit(ANA);
    await expect(page.getByText('Asignado por: Laura Gómez → Paula Rincón')).toBeVisible();
    await expect(page.getByAltText('Foto de asignación')).toHaveCount(1);
    // Two blanks must count as no comment, and the form has to stay open for the real one.
    await report.fill('  ');
    await send.tap();
    await person.confirm('Debe ingresar un comentario de registro.');
    await report.fill('  Exhibición completa ');
    await person.picture('report');
    // Nothing is typed or photographed again before the next tap, so the form has to keep both the
    // comment and the picture after this attempt.
    await person.saveInVain(send);
    await send.tap();
    await person.confirm('Visita completada.');

    const visit = company.read('clientes_visitas/v-a');
    // The comment was typed with blanks around it and is expected without them.
    expect(visit).toMatchObject({ estado: 'Finalizada', comentario: 'Exhibición completa' });
    // Fetching the address proves that the photo can be read back, not just that some address was
    // stored.
    expect((await page.request.get(String(visit?.imageUrl))).ok()).toBe(true);
    expect(company.read('clientes/A')).toMatchObject({ ultimo_visita: TODAY });
    // One comment after both attempts: the retry must not leave a second one.
    expect(company.list('clientes_comentarios')).toHaveLength(1);
    // Matching against an array also compares its length, so the existing activity has to be
    // completed and no new one added beside it.
    expect(company.list('crm_actividades')).toMatchObject([{ id: 'de-a', completada: true }]);

    await pressInBar(page, 'VISITA');
    // The array demands exactly one entry, so the finished visit must have left the route.
    await expect(page.getByLabel('Clientes de la ruta').getByRole('listitem')).toHaveText([/Beto/]);
    await openVisit(BETO);
    await report.fill('Sin novedad');
    // Announced before the upload is made to fail, since the errors appear as soon as the visit is
    // sent.
    person.expectErrors(/Error subiendo foto/, /status of 4/);
    cloud.fail({ call: 'file', how: 'refuse', status: 'PERMISSION_DENIED' });
    await send.tap();
    await person.confirm('La foto no se pudo subir. La visita se guarda sin ella.');
    // A refused photo doesn't hold back the visit: it is finished all the same, with null in place
    // of an address.
    expect(company.read('clientes_visitas/v-b')).toMatchObject({
      estado: 'Finalizada',
      imageUrl: null,
    });
  },
);

journey("A merchandiser reads the day's progress", async ({ company, arrive }) => {
  const paula = layOutMerchandiserDay(company, [
    ...DESK_KEYS,
    'kpi:ver_cliente',
    'incentivos:ver',
    'incentivos:ver_progreso',
  ]);
  // The extra fields are spread last, so an order can override its state, date or seller.
  const sale = (clienteId: string, total: number, more: object = {}) => ({
    clienteId,
    total,
    fecha: TODAY,
    vendedorId: 'paula',
    estado: 'PENDIENTE',
    createdAt: new Date('2026-06-10T08:00-05:00'),
    ...more,
  });
  // The month's sales are orders 1, 3 and 4: 80,000 + 40,000 + 500,000 = 620,000. The annulled
  // 50,000 doesn't count, nor do the 900,000 whose vendedorId is now diana, although creadoPorId
  // still names paula. Shop C has one finished and one further visit, so visits and shops give
  // different counts.
  company.store({
    ...Object.assign({}, ...['C', 'D', 'E', 'F'].map((code) => aShop(code, `Granero ${code}`))),
    ...aVisit('v-a', 'A', { estado: 'Finalizada' }),
    ...aVisit('v-c', 'C', { estado: 'Finalizada' }),
    ...aVisit('v-c2', 'C'),
    ...aVisit('v-d', 'D', { estado: 'Cancelada' }),
    ...aVisit('v-e', 'E'),
    'pedidos/1': sale('B', 80_000),
    'pedidos/2': sale('A', 50_000, { estado: 'ANULADO' }),
    'pedidos/3': sale('F', 40_000),
    'pedidos/4': sale('F', 500_000, { fecha: '2026-06-03' }),
    // Taken by her, given to a seller by the office.
    'pedidos/5': sale('F', 900_000, { vendedorId: 'diana', creadoPorId: 'paula' }),
    'usuarios/diana': { username: 'Diana', roleId: 'vendedor', activo: true },
    'sys_kpi_definitions/mes': {
      ...{ fieldKey: 'ventas_totales', label: 'Mi mes', type: 'CURRENCY', period: 'MONTH' },
      ...{ active: true, order: 2, showInVendedorProfile: true },
    },
    'sys_kpi_definitions/ciclo': {
      fieldKey: 'sys_ciclo_comercial',
      label: 'Ciclo',
      active: true,
      order: 1,
      period: 'MONTH',
      excludedDates: ['2026-06-15'],
    },
    'configuracion/remuneracionRules': {
      rules: [{ userId: 'paula', roleId: 'mercaderista', salesQuota: 2_020_000 }],
    },
  });
  const person = await arrive('phone');
  const { page } = person;
  await person.enterAs(paula);
  await pressInBar(page, 'VISITA');
  // The route lists three entries while the progress screen reports two missing, so the two
  // figures must not be expected to agree.
  await expect(page.getByLabel('Clientes de la ruta').getByRole('listitem')).toHaveCount(3);
  await pressInBar(page, 'AVANCE');
  // Effectiveness is buyers over visits done, 1 / 3 = 33%. Fulfilment is the month's sales over
  // the quota, 620,000 / 2,020,000 = 30.7%, shown as 31%.
  for (const figure of [
    'Total 5',
    'Hechas 3',
    'Faltan 2',
    'Compraron 1',
    'Efectividad 33%',
    'Cumplimiento 31%',
  ]) {
    await expect(page.getByText(figure)).toBeVisible();
  }
  // Polled because the record may be written after the figures show. Progress is 3 of 5, or 60%.
  // The day's sales hold the 80,000 of shop B but not the 40,000 of F, which has no visit among
  // those stored here, and 100,000 - 80,000 leaves 20,000 missing.
  await expect
    .poll(() => company.read(`kpi_ruta_diaria/paula_${TODAY}`))
    .toMatchObject({
      porcentajeProgreso: 60,
      totalVendido: 80_000,
      metaDinero: 100_000,
      faltaDinero: 20_000,
    });

  await pressInBar(page, 'Dash');
  await page.getByRole('button', { name: 'KPI', exact: true }).tap();
  await expect(page.getByRole('article', { name: 'Mi mes' })).toContainText('$ 620.000');
});

journey(
  'A merchandiser takes an order with offers and a damaged return',
  async ({ company, arrive }) => {
    const paula = layOutMerchandiserDay(company);
    company.store({
      'ofertas/docena': {
        ...{ nombre: 'Arroz 12 + 1', tipo: 'DOCENA_13', activo: true },
        beneficio: {
          sku_lider: 'ARZ-500',
          cada_unidades: 12,
          sku_bonificado: 'ARZ-500',
          bonificacion_cantidad: 1,
        },
        regla_activacion: [{ criterio: 'PEDIDO_MIN_UNIDADES', operador: '>=', valor: 12 }],
        limite_uso: [
          { id: '1', criterio: 'MAX_CLIENTE', operador: '<=', valor: 6, campo: 'limite_uso' },
        ],
      },
      'ofertas/remate': {
        nombre: 'Remate de junio',
        tipo: 'REMATAZO',
        activo: true,
        beneficio: { descuento_agresivo: 10 },
      },
      'ofertas/quince': {
        nombre: 'Quince menos',
        tipo: 'DESCUENTO_PRODUCTO',
        activo: true,
        condiciones: { sku: 'GAL-1', descuentoPct: 15 },
      },
    });
    const person = await arrive('phone');
    const { page } = person;
    const card = orderCardOn(page);
    // The pattern accepts any message with text in it; whether the offer worked is judged by the
    // total afterwards.
    const apply = async (offer: string) => {
      await card.applyOffer(offer);
      await person.confirm(/./);
    };
    await person.enterAs(paula);
    await openDeskOf(page, ANA);
    await page.getByRole('textbox', { name: 'Buscar productos' }).fill('a');
    await person.picture('search');
    await card.add('Arroz');
    await card.setUnits('Arroz', 8);
    // The offer needs 12 units and the order has 8, hence 4 missing. The customer's allowance is
    // still whole, as looking at an offer uses none of it.
    await expect(
      page.getByText(
        '6 de 6 por cliente disponibles • Requiere >= 12 unidades totales. Tienes 8, faltan 4',
      ),
    ).toBeVisible();
    // 40 units hold three full dozens, with 4 left over, so the offer of one bonus unit for every
    // 12 applies three times.
    await card.setUnits('Arroz', 40);
    await apply('Arroz 12 + 1');
    await expect(card.total).toContainText('$ 104.000');

    await pressInBar(page, 'CAMBIO');
    await page.getByPlaceholder('Buscar').fill('galle');
    await page.getByRole('option', { name: 'Galletas' }).tap();
    await page.getByPlaceholder('Cant.').fill('1');
    await page.getByRole('button', { name: 'Añadir' }).tap();
    // The exact name is needed, because the button that processes the return contains the same
    // word.
    await page.getByRole('button', { name: 'Devolución', exact: true }).tap();
    // Switches restocking off for the damaged unit. It has to happen before the return is
    // processed; the stored order shows the result after the reload.
    await page.getByRole('button', { name: /^REINTEGRAR/ }).tap();
    await page.getByRole('button', { name: 'Procesar Devolución' }).tap();
    await person.confirm(/./);
    await pressInBar(page, 'Pedido');
    // Both discounts come after the return, so the total that follows covers the paid lines, the
    // bonus, the return and the two discounts together.
    await apply('Remate de junio');
    await apply('Quince menos');
    await expect(card.total).toContainText('$ 96.700');
    await person.picture('order');
    await card.button('FACTURAR').tap();
    await person.confirm('Factura FV-10 guardada y numerada con éxito.');
    expect(company.list('pedidos')).toMatchObject([
      { fecha: TODAY, vendedorId: 'paula', total: 96_700 },
    ]);
    expect(company.read('productos/ARZ-500')).toMatchObject({ stock_disponible: 157 });
    expect(company.read('productos/GAL-1')).toMatchObject({ stock_disponible: 197 });

    // A reload drops what the page held in memory, so the order and its return note must now come
    // from storage. The sign-in isn't repeated and has to survive as well.
    await page.reload();
    await openDeskOf(page, ANA);
    await expect(card.button('EDITAR')).toBeVisible();
    await expect(page.getByText('NO REINTEGRA INVENTARIO')).toBeVisible();
  },
);

journey(
  "A merchandiser's order survives the client's form and a lost answer",
  async ({ company, cloud, arrive }) => {
    const person = await arrive('phone');
    const { page } = person;
    const card = orderCardOn(page);
    await person.enterAs(layOutMerchandiserDay(company));
    await openDeskOf(page, ANA);
    await card.add('Aceite');
    await card.setUnits('Aceite', 10);
    // The numbering moves on while the order is being typed, and the number on the screen has to
    // follow without a reload.
    company.change('configuracion/maestroNumeraciones', {
      numeraciones: [
        { id: 'n-1', prefijo: 'FV-', numInicial: 1, numFinal: 999, siguienteNum: 11, activa: true },
      ],
    });
    await expect(page.getByText('FV-11')).toBeVisible();
    await page.getByTitle('Ver detalles del cliente').tap();
    await expect(page.getByLabel('Negocio *')).toHaveValue(ANA);
    await person.picture('client');
    // Coming back from the client's form must find the lines as they were: 10 units at 10,500 make
    // 105,000.
    await page.goBack();
    await expect(card.total).toContainText('$ 105.000');

    person.expectErrors(/./);
    cloud.fail({ call: 'crearPedidoSeguro', how: 'loseAnswer' });
    await card.button('FACTURAR').tap();
    await person.confirm(/./);
    // The edit button is offered although the answer got lost, so the app has to recognise the
    // order as stored. Invoicing again at this point would risk a second order.
    await card.button('EDITAR').tap();
    await card.setUnits('Aceite', 8);
    await card.button('ACTUALIZAR FACTURA').tap();
    await person.confirm('Factura FV-11 actualizada con éxito. (Edición #1)');
    // One order at 8 x 10,500 = 84,000: the edit changed the first invoice instead of adding
    // another.
    expect(company.list('pedidos')).toMatchObject([{ facturaNum: 'FV-11', total: 84_000 }]);
    // The office reads the day also of a merchandiser who never opens her progress.
    await expect
      .poll(() => company.read(`kpi_ruta_diaria/paula_${TODAY}`))
      .toMatchObject({ totalVendido: 84_000 });
    // An order left at 10 units would have ended at 0, so the edit must have given two units back.
    expect(company.read('productos/ACE-900')).toMatchObject({ stock_disponible: 2 });

    await card.button('EDITAR').tap();
    await card.setUnits('Aceite', 5);
    // The newer time arrives after editing began, so the editor still holds the older one. Changed
    // any earlier, it would cause no conflict.
    company.change(`pedidos/${company.list('pedidos')[0]?.id}`, {
      updatedAt: new Date('2026-06-10T11:00-05:00'),
    });
    await card.button('ACTUALIZAR FACTURA').tap();
    await person.confirm('La factura fue modificada por otro usuario. Recarga antes de guardar.');
    await card.button('CANCELAR').tap();
    // Cancelling returns to the stored total; the unsaved 5 units would have made 52,500.
    await expect(card.total).toContainText('$ 84.000');
  },
);

journey(
  "A merchandiser reports her day and can't order without the right",
  async ({ company, arrive }) => {
    // The right to create orders is left out on purpose of the test: she may look at orders,
    // products and offers, but saving has to be refused.
    const paula = layOutMerchandiserDay(company, [
      'pedidos:ver',
      'productos:ver',
      'ofertas:ver',
      'visitas:ver',
      'crm:ver',
    ]);
    company.store({
      'ofertas/remate': {
        nombre: 'Remate de junio',
        tipo: 'REMATAZO',
        activo: true,
        beneficio: { descuento_agresivo: 10 },
      },
    });
    const person = await arrive('phone');
    const { page } = person;
    await person.enterAs(paula);

    await pressInBar(page, 'OFERTAS');
    await expect(page.getByText('Disponible desde Pedido o Facturar')).toBeVisible();
    await page.goBack();

    await pressInBar(page, 'RESUMEN');
    await page.getByPlaceholder('Escribe aquí los puntos clave').fill('Buen día');
    await page.getByRole('button', { name: 'Enviar Reporte →' }).tap();
    await person.confirm('Resumen enviado correctamente.');
    // The id joins user and day, which leaves room for one report per person and day.
    expect(company.list('resumenes_diarios')).toMatchObject([
      { id: `paula_${TODAY}`, comentarios: 'Buen día' },
    ]);

    await openDeskOf(page, ANA);
    await expect(page.getByRole('button', { name: 'CAMBIO' })).toHaveCount(0);
    const card = orderCardOn(page);
    await card.add('Arroz');
    // The button can be pressed without the right; the refusal comes on saving, and the typed line
    // must stay in the order.
    await card.button('FACTURAR').tap();
    await person.confirm('Error al guardar: No tienes permiso para crear pedidos.');
    await expect(card.lines).toHaveCount(1);
  },
);
