import {
  aSale,
  enterIndicatorSettings,
  hireSellers,
  indicator,
  storeIndicators,
} from './kit/indicators';
import { expect, journey } from './kit/journey';
import { aRoute, aShop, SELLER_KEYS } from './kit/sellerDay';

journey.use({ startsAt: '2026-06-30 17:00' });

journey(
  'Pages left open over the end of the month turn to the new one',
  async ({ company, clock, arrive }) => {
    const laura = hireSellers(company, { ana: 22_000_000 });
    company.role('vendedor', SELLER_KEYS);
    company.role('finanzas', ['utilidad:ver', 'gastos:ver', 'gastos:crear']);
    const marta = company.user({ id: 'marta', name: 'Marta', roleId: 'finanzas' });
    const rosa = company.user({ id: 'rosa', name: 'Rosa', roleId: 'vendedor' });
    storeIndicators(company, {
      sys_ciclo_comercial: { label: 'Ciclo', type: 'NUMBER', period: 'MONTH' },
      ventas_totales: {
        label: 'Ventas Totales',
        chartType: 'BULLET',
        showSalesDays: true,
        isChallenge: true,
        challengeFieldKey: 'ventas_totales',
        challengeType: 'CURRENCY',
        challengeTargetValue: 50_000_000,
        challengeStartDate: '2026-06-24',
        challengeDeadline: '2026-07-03',
      },
    });
    company.store({
      ...aShop('C-1', 'Tienda Sol'),
      'rutas_optimizadas/r-1': aRoute(rosa, '2026-06-30', ['C-1']),
      'pedidos/o-1': aSale('Rosa', '2026-06-30', 3_000_000),
      'pagos_programados/rent': {
        beneficiario: 'Bodega Central',
        fechaProgramada: '2026-07-10',
        monto: 800_000,
        estado: 'PENDIENTE',
      },
    });

    const [cards, pay, dues, desk, phone] = [
      await arrive(),
      await arrive(),
      await arrive(),
      await arrive(),
      await arrive('phone'),
    ];
    const sales = indicator(cards.page, 'Ventas Totales');
    await enterIndicatorSettings(cards, laura);
    await expect(sales).toContainText(/Junio 2026.*3\.000\.000/);
    await expect(sales).toContainText('4 días');
    await expect(sales).toContainText('Dia 30/');

    const payment = pay.page.getByRole('dialog', { name: 'Registro de pago' });
    await pay.enterAs(laura);
    await pay.page
      .getByRole('button', { name: /^incentivos$/i })
      .first()
      .click();
    await pay.page.getByRole('row', { name: 'ANA' }).getByTitle('Simular Flujo de Caja').click();
    await expect(payment).toContainText('2026-06-01 al 2026-06-30');

    await dues.enterAs(marta);
    for (const name of [/^análisis financiero$/i, /Gestionar obligaciones/]) {
      await dues.page.getByRole('button', { name }).first().click();
    }
    await expect(dues.page.getByText('No hay compromisos para este mes.')).toBeVisible();

    const expense = desk.page.getByRole('form', { name: 'Nuevo gasto' });
    await desk.enterAs(marta);
    await desk.page
      .getByRole('button', { name: /^gastos$/i })
      .first()
      .click();
    await expect(expense).toContainText('30/06/2026');

    const day = phone.page.getByRole('region', { name: 'Resumen de la ruta' });
    await phone.enterAs(rosa);
    await phone.page.getByRole('button', { name: 'AVANCE', exact: true }).click();
    await expect(day).toContainText('Vendido Hoy $ 3.000.000');

    await clock.moveTo('2026-07-01 07:30');
    for (const { page } of [cards, pay, dues, desk, phone]) await page.mouse.move(5, 5);
    await expect(sales).toContainText(/Julio 2026/);
    await expect(sales).toContainText('3 días');
    await expect(sales).toContainText('Dia 1/');
    await expect(payment).toContainText('2026-07-01 al 2026-07-31');
    await expect(expense).toContainText('01/07/2026');
    await expect
      .soft(dues.page.getByRole('row', { name: /Bodega Central/ }))
      .toContainText('800.000');
    await expect(day).toContainText('Vendido Hoy $ 0');
  },
);
