import type { Page } from 'playwright/test';
import { aSale, hireSellers, storeIndicators } from './kit/indicators';
import { expect, journey } from './kit/journey';
import { loseAnswerOnce } from './kit/lostAnswer';

journey.use({ startsAt: '2025-10-15 10:00' });

const RULES = 'configuracion/remuneracionRules';
const INCENTIVES = 'configuracion/incentivosLista';
const CYCLE = { sys_ciclo_comercial: { label: 'Ciclo', type: 'NUMBER', period: 'MONTH' } };

const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).first();
const openPayroll = (page: Page) =>
  page
    .getByRole('button', { name: /^incentivos$/i })
    .first()
    .click();

const salesBonus = (month: string, lastDay: number, targetValue: number, bonusAmount: number) => ({
  id: `bono-${month}`,
  title: `Bono ${month}`,
  category: 'BONO',
  metricType: 'SALES_VOLUME',
  rewardType: 'MONEY',
  assignedUserId: 'ALL',
  startDate: `2025-${month}-01`,
  endDate: `2025-${month}-${lastDay}`,
  targetValue,
  bonusAmount,
});

journey('The office sets a quota and loads a won bonus', async ({ company, cloud, arrive }) => {
  const laura = hireSellers(company, { ana: 22_000_000 });
  storeIndicators(company, CYCLE);
  company.store({
    [INCENTIVES]: { items: [salesBonus('10', 31, 25_000_000, 150_000)] },
    'pedidos/o-1': aSale('Ana', '2025-10-02', 3_000_000, 'FACTURADO'),
    'pedidos/o-2': aSale('Ana', '2025-10-10', 4_000_000),
    'pedidos/o-3': aSale('Ana', '2025-10-15', 600_000, 'PENDIENTE'),
  });
  const storedRules = () => company.read(RULES)?.rules;
  const person = await arrive();
  const { page } = person;
  const ana = page.getByRole('row', { name: 'ANA', exact: true });
  const save = async () => {
    await button(page, 'Guardar Cambios').click();
    await expect(page.getByRole('button', { name: /^Guarda/ })).toBeHidden();
  };
  await person.enterAs(laura);
  // Without the incentives a settlement would lack its bonuses.
  cloud.fail({ call: 'read', path: INCENTIVES, how: 'refuse', status: 'PERMISSION_DENIED' });
  person.expectErrors(/incentivosLista/);
  await openPayroll(page);
  await expect(page.getByRole('alert')).toContainText('No se pudieron cargar la nómina');
  await button(page, 'Reintentar').click();
  await expect(page.getByRole('article', { name: 'Bono 10' })).toContainText(
    '28%$ 7.000.000 / 25.000.000',
  );

  await ana.getByLabel('CUOTA VENTA').fill('26.000.000,00');
  await ana.getByLabel('COMISIÓN %').fill('');
  await page.keyboard.type('7,5');
  await ana.getByRole('button', { name: 'Comisión escalonada' }).click();
  await button(page, '+ Agregar Nivel').click();
  await page.getByLabel('Cumplimiento del nivel 2').fill('120');
  await page.getByLabel('Comisión del nivel 2').fill('8,1');
  await person.picture('tiers');
  await page.keyboard.press('Enter');
  await ana.getByRole('button', { name: 'Días Hábiles: 22' }).click();
  await page.getByLabel('Incluir Sábados').check();
  await expect(page.getByRole('dialog')).toContainText('26 días hábiles');
  await person.picture('calendar');
  await button(page, 'Guardar Configuración').click();

  // A refused save keeps the edits.
  person.expectErrors(/Error al guardar incentivos/);
  cloud.fail({ call: 'write', path: RULES, how: 'refuse', status: 'PERMISSION_DENIED' });
  await button(page, 'Guardar Cambios').click();
  await person.confirm(/Error al guardar/);
  await person.saveInVain(button(page, 'Guardar Cambios'));
  await save();
  await person.confirm('GUARDADO CORRECTAMENTE');

  const [first] = [storedRules()].flat();
  company.store({
    [RULES]: { rules: [first, { userId: 'luis', roleId: 'vendedor', baseSalary: 9 }] },
  });
  await ana.getByLabel('CUOTA VENTA').fill('30.000.000');

  const form = page.getByRole('form', { name: 'Incentivo' });
  await form.getByLabel('TÍTULO').fill('Dos pedidos');
  await page.keyboard.press('Enter');
  await person.confirm('Faltan datos.');
  await form.getByRole('combobox', { name: 'COLABORADOR' }).click();
  await form.getByRole('option', { name: 'ANA' }).click();
  await form.getByRole('combobox', { name: 'OBJETIVO' }).focus();
  for (const key of ['ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  await form.getByLabel('META GLOBAL').fill('2');
  await form.getByLabel('BONO MONETARIO').fill('80000');
  await page.keyboard.press('Enter');
  await button(page, 'Ganado / Pagar').click();
  await person.confirm('¿Pagar $80.000?', 'Confirmar');
  await person.confirm('Bono cargado a nómina.');
  await expect(button(page, 'Cargado a nómina')).toBeDisabled();
  await save();
  expect(storedRules()).toMatchObject([
    {
      salesQuota: 30_000_000,
      salesCommissionRate: 0.075,
      includeSaturdays: true,
      challengesBonus: 80_000,
      commissionTiers: [
        { minPercentage: 100, rate: 0.075 },
        { minPercentage: 120, rate: 0.081 },
      ],
      quotaHistory: [{ val: 22_000_000, until: '2025-10-15' }],
    },
    { userId: 'luis', baseSalary: 9 },
  ]);
  await page.reload();
  await openPayroll(page);
  await expect(button(page, 'Cargado a nómina')).toBeDisabled();
  await person.picture('board');

  company.role('auxiliar', ['incentivos:ver', 'liquidaciones:ver']);
  const reader = await arrive('phone');
  await reader.enterAs(company.user({ id: 'sara', name: 'Sara', roleId: 'auxiliar' }));
  await reader.chooseInSideMenu('INCENTIVOS');
  await expect(reader.page.getByLabel('META MES').first()).toHaveValue('30.000.000');
  await expect(reader.page.getByLabel('META MES').first()).toBeDisabled();
  await expect(reader.page.getByLabel('Añadir Colaborador')).toBeHidden();
});

journey("A month's pay is booked once", async ({ company, arrive }) => {
  const laura = hireSellers(company, { ana: 0 });
  company.role('vendedor', ['pedidos:crear', 'incentivos:ver']);
  const marta = company.user({ id: 'marta', name: 'Marta', roleId: 'vendedor' });
  company.user({ id: 'u-7', name: 'Marta Lucía', roleId: 'vendedor' });
  const rule = {
    userId: 'marta',
    roleId: 'vendedor',
    baseSalary: 1_750_005,
    salesQuota: 10_000_000,
    salesCommissionRate: 0.01,
    manualBonus: 50_000,
    advancePercent: 30,
    commissionTiers: [
      { minPercentage: 100, rate: 0.016 },
      { minPercentage: 115, rate: 0.02 },
    ],
  };
  company.store({
    [RULES]: { rules: [rule] },
    [INCENTIVES]: {
      items: [salesBonus('10', 31, 8_000_000, 150_000), salesBonus('09', 30, 1_000_000, 90_000)],
    },
    'pedidos/o-1': aSale('Marta', '2025-10-02', 8_000_000, 'FACTURADO'),
    'pedidos/o-2': aSale('Marta', '2025-10-08', 3_500_000),
    'pedidos/o-3': aSale('Marta', '2025-10-14', 2_000_000, 'PENDIENTE'),
    'pedidos/o-4': { ...aSale('Marta Lucía', '2025-10-09', 900_000), vendedorId: 'u-7' },
  });

  const first = await arrive();
  const { page } = first;
  const dialog = page.getByRole('dialog', { name: 'Registro de pago' });
  await first.enterAs(laura);
  await openPayroll(page);
  await page.getByRole('row', { name: 'MARTA' }).getByTitle('Simular Flujo de Caja').click();
  await expect(dialog).toContainText(
    /525\.002.*1\.225\.003.*210\.000.*150\.000.*1\.585\.003.*2\.110\.005/,
  );
  await button(page, 'Avance Real').click();
  await expect(dialog).toContainText(
    /11\.500\.000.*Meta alcanzada 115\.0% · Comisión aplicada 2\.00%.*280\.000.*1\.655\.003.*2\.180\.005/,
  );
  await first.picture('real');
  // A colleague has changed the rule since it was read: nobody is paid by the former one.
  for (const [manualBonus, total] of [
    [60_000, '2.190.005'],
    [50_000, '2.180.005'],
  ] as const) {
    company.store({ [RULES]: { rules: [{ ...rule, manualBonus }] } });
    await button(page, 'PAGAR ANTICIPO').click();
    await first.confirm('Revisa los nuevos valores.');
    await expect(dialog).toContainText(total);
  }
  company.store({ [RULES]: { rules: [] } });
  await button(page, 'PAGAR ANTICIPO').click();
  await first.confirm('Guarda primero las reglas de pago');
  company.store({ [RULES]: { rules: [rule] } });
  await button(page, 'PAGAR ANTICIPO').click();
  await first.confirm(/525\.002\?/, 'Confirmar');
  await first.confirm('Gasto registrado y guardado en contabilidad.');
  await expect(button(page, '✓ PAGADO')).toBeDisabled();
  await dialog.getByLabel('Mes', { exact: true }).selectOption('Mes ant.');
  await expect(button(page, 'PAGAR ANTICIPO')).toBeEnabled();
  await dialog.getByLabel('Mes', { exact: true }).selectOption('Actual');

  const second = await arrive('phone');
  await second.enterAs(company.user({ id: 'sara', name: 'Sara', roleId: 'administrador' }));
  await second.chooseInSideMenu('INCENTIVOS');
  await expect(second.page.getByLabel('META MES')).toHaveValue('10.000.000');
  await second.picture('rules');
  await button(second.page, 'Ver flujo de pagos').click();
  await button(second.page, 'Avance Real').click();
  await expect(button(second.page, '✓ PAGADO')).toBeDisabled();

  first.expectErrors(/no respondió/);
  await loseAnswerOnce(first, 'guardarGastoGeneralSeguro');
  await button(page, 'PAGAR').click();
  await first.confirm(/1\.655\.003\?/, 'Confirmar');
  await first.confirm('Error al guardar el gasto en base de datos.');
  await expect(button(page, '✓ LIQUIDADO')).toBeDisabled();

  company.change('pedidos/o-3', { estado: 'FACTURADO' });
  await expect(second.page.getByRole('dialog')).toContainText('13.500.000');
  await button(second.page, 'PAGAR').click();
  await second.confirm(/1\.695\.003\?/, 'Confirmar');
  await second.confirm('Este gasto ya estaba registrado. No se creó un segundo registro.');
  await expect(second.page.getByText(/Se liquidó por \$\s1\.655\.003/)).toBeVisible();
  const booked = company
    .list('gastos_generales')
    .map(({ observacion, monto }) => [observacion, monto]);
  expect(booked.sort()).toEqual([
    ['Anticipo [2025-10-01 a 2025-10-31] - 15 de octubre', 525_002],
    ['Liquidación [2025-10-01 a 2025-10-31] - 31 de octubre, anticipo aparte del 30%', 1_655_003],
  ]);

  // Who completes a payment's note and corrects its day in the expenses leaves it paid.
  company.store({ [RULES]: { rules: [{ ...rule, advancePercent: 40 }] } });
  await first.goTo();
  await page
    .getByRole('button', { name: /^gastos generales$/i })
    .first()
    .click();
  for (const amount of ['-$525.002', '-$1.655.003']) {
    await page.getByRole('row').filter({ hasText: amount }).getByTitle('Editar gasto').click();
    await page.getByLabel('Observacion').press('End');
    await page.keyboard.type(', transferencia 4411');
    await page.getByRole('button', { name: '15/10/2025', exact: true }).click();
    await page.locator('[data-day="2025-10-14"] button').click();
    await button(page, 'Actualizar').click();
    await first.confirm('Guardado');
  }
  expect(company.list('gastos_generales')).toMatchObject([
    { fecha: '2025-10-14' },
    { fecha: '2025-10-14' },
  ]);
  const openPay = async (month: string) => {
    await page.getByRole('row', { name: 'MARTA' }).getByTitle('Simular Flujo de Caja').click();
    await button(page, 'Avance Real').click();
    await dialog.getByLabel('Mes', { exact: true }).selectOption(month);
  };
  await openPayroll(page);
  await openPay('Actual');
  await expect(button(page, '✓ PAGADO')).toBeDisabled();
  await expect(button(page, '✓ LIQUIDADO')).toBeDisabled();
  await dialog.getByRole('button', { name: 'Cerrar' }).click();

  // An advance that was deleted is due again as the settlement counted it.
  const advance = company.list('gastos_generales', { where: [['monto', '==', 525_002]] })[0];
  company.remove(`gastos_generales/${advance?.id}`);
  await openPay('Actual');
  await expect(dialog).toContainText('Pago Básico (30%)');
  await dialog.getByRole('button', { name: 'Cerrar' }).click();

  // A whole salary in one settlement leaves no advance to pay, whatever the stored rule says.
  await openPay('Mes ant.');
  await dialog.getByLabel('Pagar:').fill('0');
  await button(page, 'PAGAR').click();
  await first.confirm('¿Registrar gasto por', 'Confirmar');
  await first.confirm('Gasto registrado y guardado en contabilidad.');
  await first.goTo();
  await openPayroll(page);
  await openPay('Mes ant.');
  await expect(button(page, '✓ LIQUIDADO')).toBeDisabled();
  await expect(dialog).toContainText('Pago Básico (0%)');
  await expect(button(page, 'PAGAR ANTICIPO')).toBeDisabled();

  company.store({ [RULES]: { rules: [rule] } });
  const seller = await arrive('phone');
  await seller.enterAs(marta);
  await seller.page
    .getByRole('button', { name: /comisiones/i })
    .first()
    .click();
  await expect(seller.page.getByRole('heading', { name: 'Básico y Comisiones' })).toBeVisible();
  await button(seller.page, 'Avance Real').click();
  await expect(seller.page.getByText('$ 1.695.003')).toBeVisible();
  await expect(seller.page.getByRole('button', { name: /PAGAR/ })).toBeHidden();
  await expect(seller.page.getByLabel('Mes', { exact: true })).toBeHidden();
});
