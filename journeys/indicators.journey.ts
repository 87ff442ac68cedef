import {
  aSale,
  enterIndicatorSettings,
  hireSellers,
  indicator,
  storeIndicators,
} from './kit/indicators';
import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2025-10-15 10:00' });

const cycle = { label: 'Ciclo', type: 'NUMBER', period: 'MONTH' };

const challengeOf = (challengeTargetValue: number, from: string, to: string) => ({
  isChallenge: true,
  challengeTitle: 'Reto de octubre',
  challengeFieldKey: 'ventas_totales',
  challengeType: 'CURRENCY',
  challengeTargetValue,
  challengeStartDate: `2025-10-${from}`,
  challengeDeadline: `2025-10-${to}`,
});

journey('The indicators show the month and the day as they change', async ({ company, arrive }) => {
  const laura = hireSellers(company, { ana: 22_000_000 });
  storeIndicators(company, {
    ventas_totales: { label: 'Ventas Totales', showInInicio: true, showInVendedorProfile: true },
    meta_diaria: { label: 'Ventas Diarias', period: 'DAY', ...challengeOf(13_000_000, '10', '24') },
    sys_ciclo_comercial: cycle,
    ven_ranking_diario: { label: 'Ranking Diario', type: 'STRING', chartType: 'NONE' },
    des_pedidos_entregados: {
      label: 'Entregas',
      type: 'NUMBER',
      mobileConfig: { period: 'LAST_MONTH' },
    },
  });
  const run = (fecha: Date | string, entregadosTotal: number) => ({
    estado: 'FINALIZADO',
    fecha,
    entregadosTotal,
  });
  company.store({
    'manifiestos_entrega/m-1': run(new Date('2025-09-01T00:30:00-05:00'), 40),
    'manifiestos_entrega/m-2': run(new Date('2025-10-01T00:30:00-05:00'), 20),
    'manifiestos_entrega/m-3': run('2025-10-02', 3),
    'pedidos/o-1': aSale('Ana', '2025-09-30', 9_000_000),
    'pedidos/o-2': aSale('Ana', '2025-10-02', 3_000_000, 'FACTURADO'),
    'pedidos/o-3': aSale('Ana', '2025-10-09', 500_000, 'ANULADO'),
    'pedidos/o-4': aSale('Ana', '2025-10-10', 4_000_000),
    'pedidos/o-5': aSale('Ana', '2025-10-14', 1_000_000, 'CANCELADO'),
    'pedidos/o-6': aSale('Ana', '2025-10-15', 600_000, 'PENDIENTE'),
  });

  const office = await arrive();
  const sales = indicator(office.page, 'Ventas Totales');
  await enterIndicatorSettings(office, laura);
  await expect(sales).toContainText(/Octubre 2025 • GLOBAL.*\$\s8\.600\.000.*\$\s22\.000\.000/);
  await expect(indicator(office.page, 'Ventas Diarias')).toContainText(
    /\$\s600\.000.*\$\s1\.153\.846.*\$\s1\.000\.000/,
  );
  await expect(indicator(office.page, 'Ranking Diario')).toContainText(
    /Ana.*\$\s600\.000 \(56%\).*Luis.*\$\s0 \(0%\)/,
  );
  await expect(indicator(office.page, 'Entregas')).toContainText('GLOBAL23');
  await office.picture('global');
  company.change('pedidos/o-2', { estado: 'ANULADO' });
  await expect(sales).toContainText('$ 5.600.000');

  const marta = company.user({ id: 'marta', name: 'Marta', roleId: 'vendedor' });
  const phone = await arrive('phone');
  const own = indicator(phone.page, 'Ventas Totales');
  await phone.enterAs(marta);
  await phone.page.getByRole('button', { name: 'KPI', exact: true }).click();
  await expect(own).toContainText(/MI RESULTADO\$\s0/);
  await phone.page.getByRole('button', { name: 'Global' }).click();
  await expect(own).toContainText('$ 5.600.000');
  await expect(indicator(phone.page, 'Entregas')).toContainText('GLOBAL40');
  await phone.page.getByRole('button', { name: 'Mi Desempeño' }).click();
  await expect(own).toContainText(/MI RESULTADO\$\s0/);
});

journey(
  'The cards of cycle, challenge and ranking follow the calendar',
  async ({ company, clock, arrive }) => {
    const laura = hireSellers(company, { ana: 15_800_000, luis: 9_750_000 });
    const ranking = { fieldKey: 'ven_ranking_diario', label: 'Hoy', type: 'STRING' };
    storeIndicators(company, {
      sys_ciclo_comercial: {
        ...cycle,
        ...challengeOf(10_000_000, '01', '31'),
        customStartDate: '2025-10-01',
        customEndDate: '2025-10-31',
      },
      line: {
        ...cycle,
        fieldKey: 'sys_ciclo_comercial',
        label: 'Línea',
        chartType: 'BULLET',
        active: false,
      },
      meta_diaria: { label: 'Ventas Diarias', period: 'DAY' },
      ventas_totales: { label: 'Equipo', subMetrics: [ranking] },
      ven_ranking_diario: { ...ranking, gridSpan: 2 },
    });
    company.store({
      'pedidos/o-1': aSale('Ana', '2025-10-06', 4_100_000),
      'pedidos/o-2': aSale('Luis', '2025-10-15', 300_000),
    });
    const person = await arrive();
    const { page } = person;
    const [countdown, line] = [indicator(page, 'Ciclo'), indicator(page, 'Línea')];
    const daily = indicator(page, 'Ventas Diarias');
    await enterIndicatorSettings(person, laura);
    await expect(countdown).toContainText(/13 Dias.*41%.*Transcurridos9.*Total Mes22/);
    for (const text of ['DIA 10 DE 22', 'Avanzado', '40.9%'])
      await expect(line).toContainText(text);
    await expect(daily).toContainText('$ 300.000 de $ 453.846');
    await expect(daily).toContainText('Falta $ 153.846');

    company.store({ 'pedidos/o-3': aSale('Ana', '2025-10-15', 200_000) });
    await expect(daily).toContainText('110%');
    await expect(daily).not.toContainText('Falta');
    company.change('pedidos/o-3', { total: 750_000 });
    await expect(indicator(page, 'Hoy')).toContainText('$ 1.050.000');
    await expect(indicator(page, 'Equipo')).toContainText(/Ana.*\(83%\).*Luis.*\(40%\)/);
    await person.picture('cards');

    const changeCycle = (includeSaturdays: boolean, ...excludedDates: string[]) =>
      company.change('sys_kpi_definitions/sys_ciclo_comercial', {
        includeSaturdays,
        excludedDates,
      });
    changeCycle(true);
    await expect(countdown).toContainText(/15 Dias.*Total Mes26/);
    changeCycle(false, '2025-10-24');
    await expect(countdown).toContainText(/12 Dias.*Total Mes21/);
    changeCycle(false);

    const comeBackOn = async (day: string) => {
      await clock.moveTo(`${day} 08:00`);
      await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    };
    await comeBackOn('2025-10-27');
    await expect(line).toContainText('77.3%');
    await expect(daily).toContainText(/GLOBAL\$\s0/);
    await comeBackOn('2025-11-01');
    await expect(line).toContainText('DIA 22 DE 22');
    await expect(countdown).toContainText('PERIODO FINALIZADO');
  },
);

journey(
  'An administrator arranges the indicators, and a viewer cannot',
  async ({ company, arrive }) => {
    const laura = hireSellers(company, { ana: 22_000_000 });
    company.role('consulta', ['ajustes:ver', 'kpi:ver_config']);
    const viewer = company.user({ id: 'sofia', name: 'Sofía', roleId: 'consulta' });
    storeIndicators(company, {
      ventas_totales: { label: 'Ventas Totales', mobileConfig: { label: 'Mes' } },
      fin_ticket_promedio: { label: 'Ticket', targetValue: 420_000 },
      op_pedidos_total: { label: 'Pedidos', type: 'NUMBER' },
    });
    const [office, phone] = await Promise.all([arrive(), arrive('phone')]);
    const { page } = office;
    const titles = ({ page }: typeof office) => page.getByRole('article').getByRole('heading');
    await Promise.all([
      enterIndicatorSettings(office, laura),
      enterIndicatorSettings(phone, viewer),
    ]);
    await expect(titles(phone)).toHaveText(['Mes', 'Ticket', 'Pedidos']);
    await expect(phone.page.getByRole('button', { name: 'Vista Inicio' })).toBeVisible();
    await expect(phone.page.getByRole('button', { name: 'Editar' })).toHaveCount(0);

    const press = (title: string, name: string) =>
      indicator(page, title).getByRole('button', { name }).click();
    await page.getByRole('button', { name: 'Editar', exact: true }).click();
    await press('Ventas Totales', 'Duplicar tarjeta');
    await office.confirm('Indicador Duplicado');
    await press('Ticket', 'Ocultar en móvil');
    await office.confirm('Oculto en móvil');
    await expect(titles(phone)).toHaveText(['Mes', 'Pedidos', 'Mes']);
    await office.picture('editing');
    await press('Ventas Totales (Copia)', 'Borrar tarjeta');
    await office.confirm('¿Borrar Indicador?', 'Confirmar');
    await office.confirm('Borrado correctamente');

    company.change('sys_kpi_definitions/fin_ticket_promedio', { label: 'Promedio' });
    await indicator(page, 'Pedidos').dragTo(indicator(page, 'Ventas Totales'));
    await page.getByRole('button', { name: 'Contactos' }).click();
    await expect(titles(phone)).toHaveText(['Pedidos', 'Mes']);
    expect(company.read('sys_kpi_definitions/fin_ticket_promedio')).toMatchObject({
      label: 'Promedio',
      order: 2,
    });

    await phone.page.getByRole('button', { name: 'Vista Inicio' }).click();
    await expect(phone.page.getByText('No hay indicadores en esta vista.')).toBeVisible();
  },
);

journey(
  'A supplier and a client have indicators of their own',
  async ({ company, clock, arrive }) => {
    await clock.moveTo('2025-10-28 10:00');
    const laura = hireSellers(company, { ana: 22_000_000 });
    const ofSupplier = { showInProviderView: true, type: 'NUMBER' };
    const ofClient = { showInClientView: true };
    storeIndicators(company, {
      prov_gastos_total: { ...ofSupplier, label: 'Total', type: 'CURRENCY' },
      prov_variacion_periodo: { ...ofSupplier, label: 'Variación', type: 'PERCENTAGE' },
      prov_gasto_promedio: { ...ofSupplier, label: 'Promedio', type: 'CURRENCY' },
      prov_frecuencia_dias: { ...ofSupplier, label: 'Frecuencia' },
      prov_dias_ultimo_gasto: { ...ofSupplier, label: 'Último' },
      prov_concentracion_cuenta: { ...ofSupplier, label: 'Concentración', type: 'PERCENTAGE' },
      prov_gasto_acumulado: { ...ofSupplier, label: 'Gasto acumulado', type: 'CURRENCY' },
      cli_compras_totales: { ...ofClient, label: 'Compras' },
      cli_total_devoluciones: { ...ofClient, label: 'Devoluciones', type: 'NUMBER' },
    });
    const expense = (fecha: string, monto: number, cuentaContable = 'Arriendo') => ({
      fecha,
      monto,
      cuentaContable,
      beneficiario: 'Molino',
    });
    company.store({
      'clientes/P-1': { codigo: 'P-1', nombre: 'Molino', tipo_contacto: 'BENEFICIARIO_PROVEEDOR' },
      'clientes/C-1': { codigo: 'C-1', nombre: 'Tienda Sol' },
      'gastos_generales/g-1': expense('2025-10-03', 450_000),
      'gastos_generales/g-2': expense('2025-10-24', 300_000),
      'gastos_generales/g-3': expense('2025-10-10', 150_000, 'Aseo'),
      'gastos_generales/g-4': expense('2025-09-05', 600_000),
      'gastos_generales/g-5': expense('2025-08-30', 1_000_000),
      'pedidos/o-1': aSale('Ana', '2025-10-06', 120_000),
      'pedidos/o-2': aSale('Ana', '2025-10-07', 80_000, 'RECHAZADO'),
      'pedidos/o-3': { ...aSale('Ana', '2025-10-07', 999_000), clienteId: 'C-2' },
    });
    const person = await arrive();
    const { page } = person;
    const openFromContacts = async (name: string) => {
      await page.getByRole('button', { name: 'Contactos' }).click();
      await page.getByRole('button', { name }).click();
    };
    await person.enterAs(laura);
    await openFromContacts('Gastos asociados');
    await expect(page.getByRole('heading', { name: 'Proveedor · Molino' })).toBeVisible();
    await expect(page.getByRole('article')).toContainText([
      '$ 900.000',
      '50.0%',
      '$ 300.000',
      '10,5',
      'GLOBAL7',
      '83.3%',
      /450\.000.*600\.000.*900\.000/,
    ]);
    await person.picture('supplier');

    await openFromContacts('Seguimiento KPI');
    await expect(page.getByText('Ficha: Tienda Sol')).toBeVisible();
    await expect(page.getByRole('article')).toContainText(['$ 120.000', 'CLIENTE1']);
    await person.picture('client');
    await page.getByRole('button', { name: 'Kardex' }).click();
    await expect(page.getByText('Ficha: Tienda Sol')).toHaveCount(0);
    await expect(page.getByText(/Kardex/i).first()).toBeVisible();
  },
);
