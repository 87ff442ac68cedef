/*
 * Sells known amounts, opens the charts made from them and compares columns, shares and totals
 * with figures that can be worked out by hand. The first journey runs at two screen sizes and
 * takes one product chart through its tabs, periods and detail panel. The others check that a
 * point's details follow the chosen scope, and that visits without a sale are counted by reason.
 * Data is stored before the person enters, and the expected numbers hang on those amounts and on
 * the fixed clock.
 */
import type { Company } from './kit/company';
import { aSale, hireSellers, storeIndicators } from './kit/indicators';
import { expect, journey } from './kit/journey';

// The periods are counted from this Wednesday. The sale of 7 October falls in the week before,
// that of 14 October in the current one.
journey.use({ startsAt: '2025-10-15 10:00' });

const PRODUCTS = /Café molido|Margarina 500g|Arroz|Aceite|Panela/;
/**
 * Split at spaces, so a tab whose name has two words cannot stand in this list.
 */
const OTHER_TABS = 'Horizontal Línea Área Donut Lista Spline Pareto Mosaico Lollipop'.split(' ');

/**
 * Each product has its quantity and its price. The orders come to 1,660,000, 940,000 and 400,000,
 * together 3,000,000; a change here moves nearly every figure expected below.
 */
const SALES = [
  ['2025-10-02', 'Tienda Sol', { 'Café molido': [40, 20_000], 'Margarina 500g': [43, 20_000] }],
  ['2025-10-07', 'Tienda Luna', { 'Café molido': [22, 20_000], Arroz: [100, 5_000] }],
  ['2025-10-14', 'Tienda Sol', { Aceite: [20, 15_000], Panela: [25, 4_000] }],
] as const;

/** Three orders of five products, and their chart; gives who may look at it. */
function sellFiveProducts(company: Company) {
  storeIndicators(company, {
    chart_productos_top: {
      label: 'Lo más vendido',
      type: 'STRING',
      period: 'YEAR',
      isChart: true,
      showInChartsView: true,
      gridSpan: 4,
      chartDisplayType: 'BAR',
    },
  });
  for (const [fecha, client, products] of SALES) {
    const items = Object.entries(products).map(([nombre, [cantidad, precio]]) => ({
      sku: nombre,
      nombre,
      cantidad,
      precio,
      totalLinea: cantidad * precio,
    }));
    const total = items.reduce((sum, { totalLinea }) => sum + totalLinea, 0);
    // The date is also the order's key, so two sales on one day would land on the same record.
    company.store({
      [`pedidos/${fecha}`]: {
        ...aSale('Ana', fecha, total),
        clienteId: client,
        clienteNombre: client,
        items,
      },
    });
  }
  return hireSellers(company, { ana: 0 });
}

for (const size of ['desk', 'phone'] as const) {
  journey(`A product chart is read in every way at a ${size}`, async ({ company, arrive }) => {
    const person = await arrive(size);
    const { page } = person;
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    const points = page.getByRole('button', { name: PRODUCTS });
    // The label's parent element, because the figure stands beside the label and not in it.
    const total = page.getByText('Total Periodo').locator('..');
    const period = page.getByLabel('Periodo', { exact: true });
    const breakdown = page.getByLabel('Desglose del periodo');
    // Reads the heights at once without waiting for the columns, which is why the callers poll it.
    // One decimal keeps tiny drawing differences out of the comparison.
    const columnHeights = () =>
      page
        .locator('g[role=button] path')
        .evaluateAll((paths: SVGPathElement[]) => paths.map((p) => p.getBBox().height.toFixed(1)));
    const expectAllColumns = async () => {
      await expect(total).toContainText('$ 3.000.000');
      // Heights follow the money: Café molido with 1,240,000 gives 163.6, and Arroz with 500,000
      // gives 163.6 × 500 / 1240 = 66.0.
      await expect.poll(columnHeights).toEqual(['163.6', '113.5', '66.0', '39.6', '13.2']);
    };

    await person.enterAs(sellFiveProducts(company));
    if (size === 'phone') await person.chooseInSideMenu('CHART');
    else
      await page
        .getByRole('button', { name: /^chart$/i })
        .first()
        .click();
    await page.getByLabel('Categorías de gráficos').getByText('Productos').click();
    await expectAllColumns();
    await expect(page.getByText('$1.4M')).toBeVisible();

    // Whatever the form of the chart, the five products must stay reachable as buttons with their
    // names.
    for (const tab of OTHER_TABS) {
      await button(tab).click();
      await expect(points).toHaveCount(5);
    }
    await button('Treemap').click();
    await expect(page.locator('svg').getByRole('button')).toHaveCount(5);
    await button('Donut').click();
    await expect(page.getByText('3M', { exact: true })).toBeVisible();
    await button('Pareto').click();
    // Shares add up from the largest product: 1,240,000 of 3,000,000 is 41.3%, and Margarina's
    // 860,000 brings it to 2,100,000, or 70.0%.
    await expect(points).toContainText(
      ['41.3', '70.0', '86.7', '96.7', '100.0'].map((share) => `${share}% acumulado`),
    );
    // Only the first two places are marked as leading; the third would take the sum from 70.0% to
    // 86.7%.
    await expect(page.locator('[data-leading=true]')).toHaveText(['1', '2']);

    // The lines behind a point, and how they follow the period.
    await button('Barras').click();
    await button('Café molido').click();
    const panel = page.getByRole('region', { name: 'Detalle de Café molido' });
    // Café molido was sold in two orders, 40 + 22 = 62 units. Tienda Sol leads with 40 × 20,000 =
    // 800,000 against 22 × 20,000 = 440,000 for Tienda Luna.
    await expect(panel).toContainText(/Unidades Vendidas62.*Facturas2Top ClienteTienda Sol/);
    await button('Ver lista: Top Cliente').click();
    await expect(page.getByRole('region', { name: 'Ranking Clientes (Año)' })).toContainText(
      /Tienda Sol.*800\.000.*Tienda Luna.*440\.000/,
    );
    await person.picture('panel');
    // A second click on the same point closes its panel.
    await button('Café molido').click();
    await expect(panel).toBeHidden();

    // The indicator is set up with the period YEAR, so choosing the year by hand must change
    // nothing.
    await period.selectOption('Año');
    await expectAllColumns();
    await period.selectOption('Mes');
    // Choosing the month turns the breakdown to days by itself.
    await expect(breakdown).toHaveValue('DAILY');
    // Now there is a column for each day with sales: 1,660,000, 940,000 and 400,000. The tallest
    // again takes 163.6, so the scale is set anew for the period.
    await expect.poll(columnHeights).toEqual(['163.6', '92.7', '39.4']);
    await period.selectOption('Sem. Ant.');
    // Back from days to products. The week before holds just the order of 7 October, with 940,000
    // in two products.
    await breakdown.selectOption('Normal');
    await expect(total).toContainText('$ 940.000');
    await expect(points).toHaveCount(2);
    await button('Reiniciar filtros').click();
    await expectAllColumns();
  });
}

journey(
  "A chart's point opens the lines of the scope that is looked at",
  async ({ company, arrive }) => {
    hireSellers(company, { ana: 0 });
    const marta = company.user({ id: 'marta', name: 'Marta', roleId: 'vendedor' });
    storeIndicators(company, {
      chart_historico_productos: {
        label: 'Productos',
        type: 'STRING',
        isChart: true,
        showInVendedorProfile: true,
        chartDisplayType: 'SIMPLE_LIST',
        chartItemsLimit: 5,
        chartDetailMode: 'SHOW',
      },
    });
    const line = (nombre: string, precio: number) => ({
      sku: nombre,
      nombre,
      cantidad: 1,
      precio,
      totalLinea: precio,
    });
    // The double colon in the stored name is shown as " - " on the chart and in the panel's title.
    const best = line('Arroz::Premium', 50_000);
    // More products than the engine keeps keys for.
    const others = Array.from({ length: 299 }, (_, place) => line(`Producto ${place}`, 100));
    // The second order is 50,000 + 299 × 100 = 79,900. The shared product stands in both orders,
    // one by Marta and one by Ana, so the two scopes must give different counts for it.
    company.store({
      'pedidos/o-1': { ...aSale('Marta', '2025-10-02', 50_000), items: [best] },
      'pedidos/o-2': { ...aSale('Ana', '2025-10-03', 79_900), items: [best, ...others] },
    });

    const seller = await arrive('phone');
    const button = (name: string) => seller.page.getByRole('button', { name, exact: true });
    const point = seller.page.getByRole('button', { name: /Arroz - Premium/ }).first();
    const panel = seller.page.getByRole('region', { name: 'Detalle de Arroz - Premium' });
    await seller.enterAs(marta);
    await button('KPI').click();
    // Global counts both orders, the seller's own scope only Marta's. A panel that kept the lines
    // of the former scope would still say two invoices.
    for (const [scope, sold, invoices] of [
      ['Global', '2 Und', 2],
      ['Mi Desempeño', '1 Und', 1],
    ] as const) {
      await button(scope).click();
      await expect(point).toContainText(sold);
      await point.click();
      await expect(panel).toContainText(`Facturas${invoices}`);
      // Closed again, so that the next scope opens the panel afresh instead of finding it open.
      await point.click();
      await expect(panel).toBeHidden();
    }
  },
);

journey('The reasons for not selling become a chart', async ({ company, arrive }) => {
  company.role('oficina', ['reportes:ver', 'clientes:ver', 'visitas:ver']);
  const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'oficina' });
  // The index goes into the key, so equal reasons remain separate visits: three CERRADO and one
  // SIN DINERO.
  for (const [index, motivo] of ['CERRADO', 'CERRADO', 'SIN DINERO', 'CERRADO'].entries()) {
    company.store({
      [`clientes_visitas/v-${index}`]: {
        tipo: 'No Venta',
        motivo,
        fecha: '2025-10-14',
        hora: '09:30',
        clienteCodigo: `C-${index}`,
        clienteNombre: `Tienda ${index}`,
      },
    });
  }

  const person = await arrive('desk');
  const { page } = person;
  await person.enterAs(marta);
  await page
    .getByRole('button', { name: /^auditoría$/i })
    .first()
    .click();
  await page.getByRole('button', { name: /NO VENTA REGISTROS/ }).click();
  await page.getByRole('button', { name: 'Gráfico' }).click();
  const columns = page.locator('svg').getByRole('button');
  await expect(columns).toHaveCount(2);
  // Four visits in two columns: the total counts visits, not reasons. The label and its figure are
  // read as one text without a space.
  await expect(page.getByText('Total Periodo').locator('..')).toHaveText('Total Periodo4');
  await columns.first().click();
  await expect(page.getByRole('region', { name: 'Detalle de CERRADO' })).toContainText('Registros');
});
