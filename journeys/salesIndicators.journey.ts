/*
 * Checks the month's figures and the indicator cards of the sales screen against orders around 15
 * October 2025. The journey stores a quota, card definitions, bonuses and six orders, reads the
 * screen as an office user, then annuls one order and expects the total to follow. The same data
 * then serves a second person, whose role holds a single permission and who must see the figures
 * without cards.
 */
import type { Page } from 'playwright/test';
import { aSale, hireSellers, indicator, storeIndicators } from './kit/indicators';
import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2025-10-15 10:00' });

const press = (page: Page, name: RegExp) => page.getByRole('button', { name }).first().click();
const figures = (page: Page) => page.locator('dl', { hasText: 'Días Restantes' });

journey(
  'The sales screen shows the month, and its cards to who may see them',
  async ({ company, arrive }) => {
    const laura = hireSellers(company, { ana: 22_000_000 });
    storeIndicators(company, {
      sys_ciclo_comercial: { label: 'Ciclo', type: 'NUMBER', period: 'MONTH' },
      meta_diaria: { label: 'Ventas Diarias', period: 'DAY', showInVentasView: true },
      ven_brecha_meta: { label: 'Faltante para Meta', showInVentasView: true },
      ventas_totales: { label: 'Ventas Totales', showInVentasView: 'true' },
    });
    const bonus = {
      category: 'BONO',
      assignedUserId: 'ALL',
      startDate: '2025-10-01',
      endDate: '2025-10-31',
    };
    company.store({
      'configuracion/incentivosLista': {
        items: [
          { ...bonus, id: 'visitas', metricType: 'VISITS_COUNT', targetValue: 20 },
          { ...bonus, id: 'ventas', metricType: 'SALES_VOLUME', targetValue: 25_000_000 },
        ],
      },
      'pedidos/o-1': aSale('Ana', '2025-09-30', 9_000_000),
      'pedidos/o-2': aSale('Ana', '2025-10-02', 3_000_000, 'FACTURADO'),
      'pedidos/o-3': aSale('Ana', '2025-10-09', 500_000, 'ANULADO'),
      'pedidos/o-4': aSale('Ana', '2025-10-10', 4_000_000),
      'pedidos/o-5': aSale('Ana', '2025-10-14', 1_000_000, 'CANCELADO'),
      'pedidos/o-6': aSale('Ana', '2025-10-15', 600_000, 'PENDIENTE'),
    });

    const office = await arrive();
    const { page } = office;
    await office.enterAs(laura);
    await press(page, /^ventas$/i);
    // The amount is o-2, o-4, o-5 and o-6: September and ANULADO are left out, CANCELADO still
    // counts. The 13 days are the weekdays from the 15th to the 31st, today included.
    await expect(figures(page)).toHaveText('Ventas de Octubre$ 8.600.000Facturas4Días Restantes13');
    // The quota of 22.000.000 less the 8.000.000 sold before today, over 13 days; today's 600.000
    // doesn't lower it.
    await expect(indicator(page, 'Ventas Diarias')).toContainText('$ 1.076.923');
    // The sales bonus is the goal, also for somebody who hasn't opened the incentives before.
    await expect(indicator(page, 'Faltante para Meta')).toContainText('$ 16.400.000');
    // Its setting is the text 'true', not the boolean, which doesn't show the card. A missing
    // element also passes as hidden, so the cards awaited above matter: they prove the screen is
    // drawn.
    await expect(indicator(page, 'Ventas Totales')).toBeHidden();
    company.change('pedidos/o-2', { estado: 'ANULADO' });
    await expect(figures(page)).toContainText('$ 5.600.000');

    company.role('auxiliar', ['ventas:ver']);
    const assistant = await arrive('phone');
    await assistant.enterAs(company.user({ id: 'sara', name: 'Sara', roleId: 'auxiliar' }));
    await assistant.chooseInSideMenu('VENTAS');
    await expect(figures(assistant.page)).toContainText('$ 5.600.000');
    await expect(assistant.page.getByRole('article')).toHaveCount(0);
  },
);
