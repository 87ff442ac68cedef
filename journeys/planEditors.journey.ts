/*
 * Drives the plan editors in a browser and checks both the stored plan and what it does to an
 * order. `openPlans` signs in a user, waits for an empty plan list and returns helpers bound to
 * that person's page, which the journeys combine. The first journey saves and edits a plan on a
 * desk, the second builds two plans in the wizard and applies them as merchandiser and seller, and
 * the third edits a combo while a second phone has an order open. Plans reach the orders through
 * the shared `company` data, so a plan has to be confirmed before an order applies it.
 */
import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';
import { ANA, BETO, layOutMerchandiserDay, openDeskOf, TODAY } from './kit/merchandiserDay';
import type { Person } from './kit/person';
import { A_PICTURE } from './kit/pictures';
import { aRoute, openOrderOf, orderCardOn, SELLER_KEYS } from './kit/sellerDay';

/**
 * Call it before the journey has stored any active plan: it waits for the counter to read 0.
 * `isPhone` changes just the way to the page, through the side menu instead of a button.
 */
async function openPlans(company: Company, person: Person, isPhone = false) {
  const { page } = person;
  company.role('planes', [
    'dashboard:ver',
    'productos:ver',
    'ofertas:ver',
    'ofertas:crear',
    'ofertas:editar',
    'ofertas:activar_desactivar',
  ]);
  await person.enterAs(company.user({ id: 'laura', name: 'Laura Gómez', roleId: 'planes' }));
  if (isPhone) await person.chooseInSideMenu('ACCION');
  else
    await page
      .getByRole('button', { name: /^accion$/i })
      .first()
      .click();
  await expect(page.getByText('PLANES ACTIVOS (0)')).toBeVisible();
  // Looks inside an open dialog first, so that a button of the same name on the page behind is not
  // hit. `count()` does not wait: the choice between dialog and page is made at the moment of the
  // call. A string matches part of a name in any case, so a caller that needs the whole name
  // passes an anchored expression.
  const press = async (name: string | RegExp) => {
    const dialog = page.getByRole('dialog');
    await ((await dialog.count()) ? dialog : page).getByRole('button', { name }).first().click();
  };
  // Exact, because 'Nombre' would otherwise also match 'Nombre del Plan *'. There is no `first()`,
  // so two fields with the same label make an action fail.
  const field = (label: string) => page.getByLabel(label, { exact: true });
  return {
    press,
    field,
    // Waits until the first option contains the typed text before it presses Enter; without that,
    // Enter could act on a list that does not yet follow the typing.
    async pick(label: string, text: string) {
      await field(label).fill(text);
      await expect(page.getByRole('listbox').getByRole('option').first()).toContainText(text, {
        ignoreCase: true,
      });
      await page.keyboard.press('Enter');
    },
    // The value is given by a callback because its field depends on `criterio`: a number to fill
    // in for one rule, a weekday to select for another. It must run after the rule type is chosen
    // and before 'Agregar'.
    async addRule(criterio: string, giveValue: () => Promise<unknown>) {
      await press('Reglas de Activación');
      await field('Tipo de Regla').selectOption(criterio);
      await giveValue();
      await press('Agregar');
      await person.picture('rules');
      await press('Guardar');
      await person.confirm('Reglas guardadas');
    },
    // Enter in the value field takes the place of an add button here. No confirmation is awaited;
    // the first journey proves the limit later, through `limite_uso`.
    async addLimit(criterio: string, most: number) {
      await press('Límites de Uso');
      await field('Criterio').selectOption(criterio);
      await field('Valor').fill(String(most));
      await page.keyboard.press('Enter');
      await person.picture('limits');
      await press('Guardar');
    },
    async writeSheet() {
      await field('ARGUMENTO DE VENTA').fill('Sale más barato');
      await field('PUNTOS CLAVE (BULLETS)').fill('- Margen');
    },
  };
}

journey(
  'A plan goes from its strategy card to the database',
  async ({ company, cloud, arrive }) => {
    layOutMerchandiserDay(company);
    const person = await arrive('desk');
    const { page } = person;
    const { press, field, pick, addRule, addLimit, writeSheet } = await openPlans(company, person);
    await press(/Pasaporte/i);
    await field('Tipo').selectOption({ label: 'Docena del 13' });
    await field('Nombre').fill('Arroz 12 + 1');
    await writeSheet();
    // The plan has neither rule nor limit yet, and the message about the rule comes first. With a
    // rule added, the same button must complain about the limit.
    await press('ACCIONAR PLAN');
    await person.confirm('El plan debe tener al menos una Regla de Activación.');
    await addRule('PEDIDO_MIN_UNIDADES', () => field('Cantidad de Unidades Totales').fill('12'));
    await expect(page.getByText('• PEDIDO_MIN_UNIDADES ≥ 12')).toBeVisible();
    await press('ACCIONAR PLAN');
    await person.confirm('El plan debe tener al menos un Límite de Uso.');
    await addLimit('MAX_CLIENTE', 6);

    await press('Beneficio del Plan');
    await pick('Producto líder / el que debe comprar', 'arz');
    await field('Cada cuántas unidades').fill('12');
    await field('Unidades bonificadas').fill('1');
    // Opens the list by a click and chooses with the mouse, where `pick` types and presses Enter.
    // Both ways must store 'ARZ-500'.
    await field('Producto a bonificar').click();
    await person.picture('benefit');
    await page.getByRole('option', { name: 'ARZ-500' }).click();
    await press('Guardar');
    await press('Descripción & Imagen');
    await page.locator('input[type=file]').setInputFiles(A_PICTURE);
    await person.confirm('Imagen subida correctamente.');
    await press('Guardar');
    // A picture that fails to load has a natural width of 0, so a width of 1 shows that the
    // uploaded file is really displayed.
    await expect(page.getByAltText('Imagen de la oferta')).toHaveJSProperty('naturalWidth', 1);
    await person.picture('ready');

    person.expectErrors(/./);
    // The refused write must leave the plan on the page: the next attempt saves it without filling
    // in anything again. Nothing here lifts the refusal, so the journey relies on it being spent
    // by this one attempt.
    cloud.fail({ call: 'write', path: 'ofertas', how: 'refuse', status: 'PERMISSION_DENIED' });
    await press('ACCIONAR PLAN');
    await person.confirm('Error al guardar la oferta. Revise la consola.');
    // Two quick clicks must create one plan. The list below has one element, and `toMatchObject`
    // compares the length of arrays although it lets objects have further fields.
    await page.getByRole('button', { name: 'ACCIONAR PLAN' }).dblclick();
    await person.confirm('Plan de Acción Creado');
    expect(company.list('ofertas')).toMatchObject([
      {
        ...{ nombre: 'Arroz 12 + 1', tipo: 'DOCENA_13', grupo: 'LIQUIDEZ', estrategia_id: null },
        ...{ argumento: 'Sale más barato', script_content: expect.stringContaining('trece') },
        descripcion: 'Volumen con unidad gratis',
        beneficio: {
          sku_lider: 'ARZ-500',
          sku_bonificado: 'ARZ-500',
          cada_unidades: 12,
          bonificacion_cantidad: 1,
        },
        limite_uso: [{ criterio: 'MAX_CLIENTE', valor: 6 }],
      },
    ]);

    await press('Abrir Editor Principal');
    await field('Nombre').fill('Arroz de junio');
    await press('Guía');
    await press('Editar');
    await field('Cuándo usarla').fill('A fin de mes');
    // Leaves the guide with unsaved text and then cancels. The text must survive, since the
    // 'Guardar' that follows has to store it as `script_context`.
    await press('Reto');
    await press('Cancelar');
    await press('Guardar');
    await press('Configuración');
    await person.picture('editor');
    // After this attempt the plan is saved again without retyping, so the edits must still be in
    // the editor.
    await person.saveInVain(page.getByRole('button', { name: 'Actualizar Plan' }));
    await press('Actualizar Plan');
    await person.confirm('Plan de Acción Actualizado');
    // `argumento` was not touched in this edit and must still be there, so an update may not drop
    // what the first save stored.
    expect(company.list('ofertas')).toMatchObject([
      { nombre: 'Arroz de junio', argumento: 'Sale más barato', script_context: 'A fin de mes' },
    ]);
  },
);

journey(
  "The wizard's plans give merchandiser and seller what they say",
  async ({ company, arrive }) => {
    const paula = layOutMerchandiserDay(company);
    const office = await arrive('desk');
    const { press, field } = await openPlans(company, office);
    const choose = async (strategy: string) => {
      await press(strategy);
      await press('Siguiente');
    };
    // Expects the wizard at its configuration step with the benefit filled in, and walks through
    // rules and review, taking them as the wizard proposes them.
    const create = async (name: string) => {
      await field('Nombre del Plan *').fill(name);
      await office.picture('configuration');
      await press('Siguiente');
      await office.picture('rules');
      await press('Siguiente');
      await office.picture('review');
      await press('Crear Plan');
      await office.confirm('Plan de Acción Creado');
    };
    await press(/^OFERTA$/);
    await press('Siguiente');
    await office.confirm('Selecciona una estrategia');
    await office.picture('strategies');
    // Picks another strategy, goes back and changes to the combo. The exact comparison of
    // `beneficio` below would fail if a value of the abandoned strategy were stored along with it.
    await choose('Rematazo Flash');
    await press('Anterior');
    await choose('Combo Candado');
    await field('Producto Líder').selectOption('ACE-900');
    await field('Producto Hueso').selectOption('JAB-3');
    await field('Precio Combo').fill('13000');
    await create('Aceite con jabón');
    expect(company.list('ofertas')[0]?.beneficio).toEqual({
      ...{
        sku_lider: 'ACE-900',
        sku_hueso: 'JAB-3',
        precio_combo: 13_000,
        modo_combo: 'precio_fijo',
      },
      productos_combo: ['ACE-900', 'JAB-3'].map((sku) => ({ sku, cantidad: 1 })),
    });
    await press(/^OFERTA$/);
    await choose('Rematazo Flash');
    await field('Descuento Agresivo (%)').fill('30');
    await field('Productos Aplicables').selectOption('JAB-3');
    await create('Remate del mes');

    company.role('vendedor', SELLER_KEYS);
    const carlos = company.user({ id: 'carlos', name: 'Carlos Ruiz', roleId: 'vendedor' });
    company.store({ 'rutas_optimizadas/hoy': aRoute(carlos, TODAY, ['A']) });
    // Both people must get the same prices; they differ in how they reach the order card. `as
    // const` keeps each pair a tuple, so that user and opener have their own types.
    for (const [user, openCard] of [
      [paula, openDeskOf],
      [carlos, openOrderOf],
    ] as const) {
      const person = await arrive('phone');
      const card = orderCardOn(person.page);
      await person.enterAs(user);
      await openCard(person.page, ANA);
      await card.add('Aceite');
      await card.setUnits('Aceite', 2);
      await card.add('Jabón');
      await card.setUnits('Jabón', 4);
      // An array asks for exactly one match: the soap carries the discount and the oil does not.
      await expect(person.page.getByText(/% OFF$/)).toHaveText(['30% OFF']);
      await card.applyOffer('Remate del mes');
      await person.confirm(/./);
      await expect(card.total).toContainText('$ 33.600');
      // The combo is added to what is on the card: 33.600 + 13.000 = 46.600.
      await card.applyOffer('Aceite con jabón');
      await expect(card.total).toContainText('$ 46.600');
    }
  },
);

journey('A combo made on a phone has a price for each list', async ({ company, arrive }) => {
  const paula = layOutMerchandiserDay(company);
  const office = await arrive('phone');
  const { press, field, pick, addRule, addLimit, writeSheet } = await openPlans(
    company,
    office,
    true,
  );
  await press(/Combo Candado/i);
  await field('Nombre').fill('Combo aseo');
  await office.picture('configuration');
  await press('Beneficio del Plan');
  await pick('1. Producto', 'aceite');
  // Filled in before the second product is added, since another field labelled 'Cant.' would make
  // `field` ambiguous.
  await field('Cant.').fill('2');
  await press('+ Agregar Producto');
  await pick('2. Producto', 'jab');
  for (const [list, price] of Object.entries({ Ibague: '20000', Tolima: '21000', Huila: '22000' }))
    await field(list).fill(price);
  await office.picture('combo');
  await press('Guardar');
  await addRule('DIA_SEMANA', () => field('Valor de la Condición').selectOption('Miércoles'));
  await addLimit('MAX_PEDIDOS', 100);
  await press('Siguiente');
  await writeSheet();
  await office.picture('sheet');
  await press('ACCIONAR PLAN');
  await office.confirm('Plan de Acción Creado');

  const person = await arrive('phone');
  const card = orderCardOn(person.page);
  await person.enterAs(paula);
  // One combo, two totals: the first shop gets the Tolima price and the second the Ibague price.
  for (const [shop, total] of [
    [ANA, '$ 21.000'],
    [BETO, '$ 20.000'],
  ] as const) {
    await openDeskOf(person.page, shop);
    await card.applyOffer('Combo aseo');
    await expect(card.total).toContainText(total);
  }

  // The second phone keeps its last shop open while the office edits, so the change has to reach a
  // card that is already on display.
  await press('Abrir Editor Principal');
  await office.picture('editor');
  await press('Beneficio del Plan');
  await press('Descuento %');
  await field('Descuento del Combo').fill('12');
  await press('Guardar');
  await press('Actualizar Plan');
  await office.confirm('Plan de Acción Actualizado');
  await card.applyOffer('Combo aseo');
  // 22.440 is 25.500 less 12 percent (3.060). Taken from the former fixed price of 20.000 it would
  // be 17.600, so the discount must not start from that price.
  await expect(card.lines.last()).toContainText('$ 22.440');

  await office.page.getByRole('switch').click();
  // Waits until the switched-off plan has left the phone; after that, the line count shows that
  // the two lines already on the card stay.
  await expect(person.page.getByTitle('Ver Imagen de Oferta')).toHaveCount(0);
  await expect(card.lines).toHaveCount(2);
});
