import type { Page } from 'playwright/test';
import { accountingPaths } from '@/accounting/services/accountingPaths';
import { buildAccountingActivation } from '@/accounting/services/companyActivation';
import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';
import { loseAnswerOnce } from './kit/lostAnswer';

journey.use({ startsAt: '2026-09-17 10:00' });

const NIT = '901.234.567-8';
const PAPER = 'Útiles, papelería y fotocopias';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const region = (page: Page, name: string) => page.getByRole('region', { name, exact: true });
const row = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text });
const open = (page: Page, name: RegExp) => page.getByRole('button', { name }).first().click();

const anExpense = (codigoCuentaContable: string, monto: number) => ({
  fecha: '2026-09-15',
  cuentaContable: `Cuenta ${codigoCuentaContable}`,
  codigoCuentaContable,
  monto,
});

journey('Break-even, wallets and budget follow the month', async ({ company, arrive }) => {
  company.role('finanzas', [
    'utilidad:ver',
    'gastos:ver',
    'gastos:cambiar_billetera',
    'gastos:gestionar_presupuesto',
  ]);
  const laura = company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'finanzas' });
  const delivered = { estado: 'ENTREGADO', fecha: '2026-09-10T09:00', items: [] };
  const instalment = { modeloVersion: 2, fechaProgramada: '2026-09-20' };
  company.store({
    'pedidos/a': {
      ...delivered,
      total: 1150000,
      costoMercanciaSnapshot: 500000,
      costoAjustesNegativos: 15000,
    },
    'pedidos/b': { ...delivered, total: 700000, costoMercanciaSnapshot: 310000 },
    'manifiestos_entrega/closed': {
      estado: 'FINALIZADO',
      fecha: new Date('2026-09-10T15:00Z'),
      recaudoTotal: 1850000,
      pedidosIds: ['a', 'b'],
    },
    'manifiestos_entrega/running': {
      estado: 'EN_CURSO',
      fecha: '2026-09-16',
      costoMercancia: 400000,
    },
    'pagos_proveedores/p': { monto: 500000, fecha: new Date('2026-09-03T15:00Z') },
    'gastos_generales/paper': anExpense('519530', 100000),
    'gastos_generales/other': anExpense('519595', 80000),
    'pagos_programados/cuota-saving': {
      ...instalment,
      monto: 50000,
      estado: 'PAGADO',
      origenGasto: 'Ahorro',
    },
    'pagos_programados/cuota-rent': {
      ...instalment,
      monto: 120000,
      estado: 'PENDIENTE',
      codigoCuentaContable: '512010',
    },
    'pagos_programados/damaged': {
      fechaProgramada: '2026-09-01',
      monto: [],
      estado: 7,
      frecuencia: {},
    },
  });
  const person = await arrive('desk');
  const { page } = person;
  const breakEven = region(page, 'Punto de Equilibrio');
  const balances = page.locator('section > header > strong');
  await person.enterAs(laura);
  await open(page, /^análisis financiero$/i);

  await open(page, /Planificar gastos mensuales/);
  await button(page, 'Editar').click();
  await page.getByLabel(`Presupuesto de ${PAPER}`).fill('300000');
  await expect(row(page, PAPER)).toHaveText(/100\.000.*200\.000.*33%/);
  await expect(button(page, 'Guardar')).toBeEnabled();
  await page.keyboard.press('Enter');
  await person.confirm('Presupuesto guardado.');
  expect(company.read('configuracion/presupuestos_mensuales')).toEqual({
    '2026-09': { 519530: 300000 },
  });
  await page.goBack();

  await expect(breakEven).toContainText('Margen 55.4%');
  await expect(breakEven).toContainText(
    /902\.439¡Proyección cubierta!.*180\.000.*120\.000.*200\.000.*500\.000/,
  );

  await open(page, /Saldos y movimientos/);
  await expect(balances).toHaveText([/325\.000/, /795\.000/, /50\.000/]);
  await expect(row(page, 'Proveedores nacionales')).toContainText('3/9/2026');
  await expect(row(page, 'Proveedores nacionales').getByRole('button')).toHaveCount(0);
  await page.getByLabel('Monto').fill('20000');
  await page.getByLabel('Descripcion').fill('Reserva');
  await person.withoutSignal(async () => {
    await page.keyboard.press('Enter');
    await person.confirm('Error al guardar');
  });
  await button(page, 'Transferir').click();
  await person.confirm('Transferencia registrada');
  const halves = company.list('transacciones_billetera');
  expect(halves.map(({ transferId }) => transferId)).toEqual([
    expect.any(String),
    halves[0]?.transferId,
  ]);
  await row(page, 'Cuenta 519595').getByTitle('Cambiar billetera').click();
  await page.getByRole('radio', { name: /AHORROS/ }).check();
  await button(page, 'Guardar').click();
  await person.confirm('Billetera actualizada a AHORROS');
  await expect(row(page, 'Cuenta 519595')).toContainText('AHORROS');
  await expect(balances).toHaveText([/325\.000/, /775\.000/, /70\.000/]);

  await page.goBack();
  company.store({ 'gastos_generales/more': anExpense('519595', 600000) });
  await expect(breakEven).toContainText(/1\.985\.366Faltan \$\s75\.000/);
});

/** A company whose books are kept since January, and a bank. Gives the paths of its books. */
function layOutBooks(company: Company) {
  const { empresa, configuracion } = buildAccountingActivation({
    nombreEmpresa: 'Distribuciones Sol',
    nit: NIT,
    marco: 'GRUPO_3',
    fechaInicio: '2026-01-01',
    propietarioId: 'u-1',
    revisionContadorConfirmada: true,
  });
  const paths = accountingPaths(empresa.id);
  company.store({
    'configuracion/ajustesApp': { settings: { companyNit: NIT } },
    [paths.empresa]: {
      configuracionContable: { fechaInicio: '2026-01-01' },
      automatizacionContable: { cuentaPagoEgresos: '1110' },
    },
    ...Object.fromEntries(
      configuracion.cuentas.map((account) => [`${paths.cuentas}/${account.id}`, { ...account }]),
    ),
    ...Object.fromEntries(
      configuracion.periodos.map((period) => [`${paths.periodos}/${period.id}`, { ...period }]),
    ),
    'clientes/P-1': {
      codigo: 'P-1',
      nombre: 'Banco Andino',
      tipo_contacto: 'BENEFICIARIO_PROVEEDOR',
    },
  });
  return paths;
}

journey('A debt is scheduled, paid ahead and cancelled', async ({ company, arrive }) => {
  company.role('finanzas', ['utilidad:ver', 'gastos:ver', 'gastos:crear', 'gastos:eliminar']);
  const laura = company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'finanzas' });
  const paths = layOutBooks(company);
  const person = await arrive('desk');
  const { page } = person;
  const payButtons = button(page, 'Pagar');
  const PAID = 'Pago registrado. El borrador contable quedó listo para revisión.';
  await person.enterAs(laura);
  await open(page, /^análisis financiero$/i);
  await open(page, /Gestionar obligaciones/);

  const savingNote = page.getByText('Se aparta en el fondo de ahorro; no queda como gasto.');
  await page.getByLabel('Billetera').selectOption('AHORROS');
  await expect(savingNote).toBeVisible();
  await page.getByLabel('Tipo de compromiso').selectOption('DEUDA');
  await expect(savingNote).toBeHidden();
  await page.getByLabel('Billetera').selectOption('UTILIDAD');
  await page.getByLabel('Beneficiario', { exact: true }).fill('banco');
  await page.getByRole('option', { name: /Banco Andino/ }).click();
  await page.getByLabel('Capital pendiente').fill('10000000');
  await page.getByLabel('Frecuencia').selectOption('MENSUAL');
  await page.getByLabel('Interés mensual (%)').fill('2');
  await page.getByLabel('Capital por cuota').fill('500000');
  await expect(page.getByLabel('Pago estimado')).toHaveValue('700.000');
  await expect(button(page, 'Cuenta de la obligación')).toContainText('Acreedores varios');
  await button(page, 'Programar pago').dblclick();
  await person.confirm('20 cuotas programadas.');

  await payButtons.click();
  await expect(page.getByLabel('Abono a capital')).toHaveValue('500.000');
  await expect(page.getByLabel('Interés pagado')).toHaveValue('200.000');
  await loseAnswerOnce(person, 'registrarPagoProgramado');
  await button(page, 'Registrar pago').click();
  await person.confirm('El servidor no respondió.');
  await button(page, 'Registrar pago').click();
  await person.confirm(PAID);
  expect(company.list('gastos_generales')).toMatchObject([
    { monto: 200000, codigoCuentaContable: '5305' },
  ]);
  expect(company.list(paths.comprobantes)).toMatchObject([
    { lines: [{ accountId: '5305', debit: 200000 }, { accountId: '1110' }] },
    { lines: [{ accountId: '2380', debit: 500000 }, { accountId: '1110' }] },
  ]);

  await page.getByLabel('Filtrar lista').selectOption('TODAS');
  await row(page, '2026-10-17').getByRole('button', { name: 'Pagar' }).click();
  await expect(page.getByLabel('Interés pagado')).toHaveValue('190.000');
  await page.getByLabel('Abono a capital').fill('1500000');
  await page.keyboard.press('Enter');
  await person.confirm(PAID);
  await expect(payButtons).toHaveCount(16);

  await row(page, '660.000').getByTitle('Eliminar').click();
  await person.confirm(
    '¿Cancelar esta programación? El historial pagado se conservará.',
    'Confirmar',
  );
  await person.confirm('Programación cancelada. El historial se conservó.');
  await expect(row(page, 'Banco Andino')).toHaveText([/Pagado/, /Pagado/]);
});

journey("A debt's form counts what is repaid while it is open", async ({ company, arrive }) => {
  company.role('finanzas', ['utilidad:ver', 'gastos:ver', 'gastos:crear', 'gastos:editar']);
  layOutBooks(company);
  const person = await arrive('desk');
  const { page } = person;
  await person.enterAs(company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'finanzas' }));
  await open(page, /^análisis financiero$/i);
  let bringAccounts = () => {};
  const accountsWanted = new Promise<void>((resolve) => {
    bringAccounts = resolve;
  });
  await page.route(/asegurarCuentasObligaciones/, async (route) => {
    await accountsWanted;
    await route.continue();
  });
  await open(page, /Gestionar obligaciones/);
  await expect(button(page, 'Programar pago')).toBeDisabled();
  bringAccounts();
  await page.getByLabel('Tipo de compromiso').selectOption('DEUDA');
  await page.getByLabel('Beneficiario', { exact: true }).fill('banco');
  await page.getByRole('option', { name: /Banco Andino/ }).click();
  await page.getByLabel('Capital pendiente').fill('10000000');
  await page.getByLabel('Frecuencia').selectOption('MENSUAL');
  await page.getByLabel('Capital por cuota').fill('500000');
  await expect(button(page, 'Cuenta de la obligación')).toContainText('Acreedores varios');
  await button(page, 'Programar pago').click();
  await person.confirm('20 cuotas programadas.');

  await page.getByTitle('Editar').click();
  await expect(page.getByLabel('Capital pendiente')).toHaveValue('10.000.000');
  await button(page, 'Pagar').click();
  await page.getByLabel('Abono a capital').fill('300000');
  await button(page, 'Registrar pago').click();
  await person.confirm(/Abono registrado/);
  await expect(page.getByLabel('Capital pendiente')).toHaveValue('9.700.000');
  await page.getByLabel('Detalle').fill('Crédito de la bodega');
  await button(page, 'Guardar cambios').click();
  await person.confirm(/Programación actualizada/);
  expect(company.list('pagos_programados')).toHaveLength(20);
  await page.getByTitle('Editar').click();
  await expect(page.getByLabel('Capital pendiente')).toHaveValue('9.700.000');
});
