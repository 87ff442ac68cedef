import { enterIndicatorSettings, hireSellers, indicator, storeIndicators } from './kit/indicators';
import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2025-10-15 10:00' });

journey('An administrator designs a card of her own', async ({ company, arrive }) => {
  const laura = hireSellers(company, { ana: 22_000_000 });
  const office = await arrive();
  const { page } = office;
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const builder = page.getByRole('dialog', { name: /Indicador/ });
  const title = builder.getByLabel('Título de la Tarjeta');
  const goal = builder.getByLabel('Meta / Objetivo');
  const create = () => page.getByRole('group', { name: 'Edición' }).getByText('KPI').click();
  await enterIndicatorSettings(office, laura);
  await button('Editar').click();
  await create();

  await button('Guardar Tarjeta').click();
  await expect(page.getByRole('alertdialog')).toContainText('Seleccione una métrica principal');
  await page.keyboard.press('Escape');
  await builder.getByLabel('Métrica Principal').selectOption('Ventas Totales');
  await expect(title).toHaveValue('Ventas Totales');
  await expect(goal).toHaveValue('22.000.000');
  await expect(goal).toBeDisabled();
  await title.press('Enter');
  await office.confirm('Indicador Guardado');
  expect(company.list('sys_kpi_definitions')).toMatchObject([
    {
      type: 'CURRENCY',
      targetValue: 22_000_000,
      order: 0,
      showInDashboard: true,
      dynamicColorRanges: { length: 5 },
    },
  ]);

  await create();
  await builder.getByLabel('Métrica Principal').selectOption('fin_ticket_promedio');
  await goal.pressSequentially('42a0000');
  await expect(goal).toHaveValue('420.000');
  await builder.getByLabel('Métrica secundaria').selectOption('op_pedidos_total');
  await button('Agregar métrica').click();
  await builder.getByLabel('Color Dinámico').selectOption('PERCENTAGE');
  await button('Mostrar').click();
  await builder.getByLabel('¿QUIÉN PUEDE VERLO?').selectOption('ADMIN');
  await button('Elegir icono').click();
  await office.picture('card builder');
  await builder.getByLabel('ACTIVAR MODO RETO').check();
  await builder.getByRole('group', { name: 'Inicio', exact: true }).getByRole('button').click();
  await page.keyboard.press('Escape');
  await builder.getByLabel('Muestra del reto').scrollIntoViewIfNeeded();
  await office.picture('challenge');
  await title.press('Enter');
  await office.confirm('Seleccione la métrica del Reto');
  await builder.getByLabel('ACTIVAR MODO RETO').uncheck();
  await button('Guardar Tarjeta').dblclick();
  await office.confirm('Indicador Guardado');
  expect(company.list('sys_kpi_definitions')).toHaveLength(2);

  await button('Mobile').click();
  const edit = (name: string) =>
    indicator(page, name)
      .getByRole('button', { name: /^Editar/ })
      .click();
  await edit('Ventas Totales');
  await title.fill('Hoy');
  await title.press('Enter');
  await office.confirm('Indicador Guardado');
  await edit('Ventas Totales');
  await expect(title).toHaveValue('Hoy');
  await page.setViewportSize({ width: 390, height: 844 });
  await office.picture('card builder on a phone');
  await page.keyboard.press('Escape');
  await expect(builder).toBeHidden();
  expect(company.list('sys_kpi_definitions')).toContainEqual(
    expect.objectContaining({
      label: 'Ventas Totales',
      mobileConfig: expect.objectContaining({ label: 'Hoy' }),
    }),
  );
});

journey('A chart is designed while a colleague changes a card', async ({ company, arrive }) => {
  const laura = hireSellers(company, { ana: 22_000_000 });
  storeIndicators(company, { ventas_totales: { label: 'Ventas' } });
  const office = await arrive();
  const { page } = office;
  const builder = page.getByRole('dialog', { name: 'Crear Nuevo Chart' });
  const press = (name: string | RegExp) =>
    builder.getByRole('button', { name, exact: true }).click();
  await enterIndicatorSettings(office, laura);
  await page.getByRole('button', { name: 'Editar', exact: true }).click();
  await page.getByRole('group', { name: 'Edición' }).getByText('CHART').click();

  await press('Guardar Chart');
  await office.confirm('Selecciona una métrica para el chart');
  await press(/^Histórico Ventas/);
  await press('Verde');
  await press('Spline Pro');
  await press('Personalizado');
  await builder.getByLabel('Umbral').first().fill('45000');
  company.change('sys_kpi_definitions/ventas_totales', { label: 'Ventas del mes' });
  await expect(page.getByText('Ventas del mes')).toBeAttached();
  await office.picture('chart builder');
  await page.setViewportSize({ width: 390, height: 844 });
  await office.picture('chart builder on a phone');

  await builder.getByLabel('Título del Chart').press('Enter');
  await office.confirm('Indicador Guardado');
  expect(company.list('sys_kpi_definitions').find(({ isChart }) => isChart)).toMatchObject({
    label: 'Histórico Ventas',
    fieldKey: 'chart_historico_ventas',
    chartDisplayType: 'SPLINE_PRO',
    cardIconColor: '#10b981',
    customBarColors: [100000, 60000, 45000, 30000].map((threshold) => ({ threshold })),
  });
});
