import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2025-10-15 10:00' });

const PRODUCTS = /Café molido|Margarina 500g|Arroz|Aceite|Panela/;
const OTHER_TABS = 'Horizontal Línea Área Donut Lista Spline Pareto Mosaico Lollipop'.split(' ');

for (const size of ['desk', 'phone'] as const) {
  journey(`A product chart is read in every way at a ${size}`, async ({ arrive }) => {
    const person = await arrive(size);
    const { page } = person;
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    const points = page.getByRole('button', { name: PRODUCTS });
    const total = page.getByText('Total Periodo').locator('..');
    const period = page.getByLabel('Periodo', { exact: true });
    const breakdown = page.getByLabel('Desglose del periodo');
    const columnHeights = () =>
      page
        .locator('g[role=button] path')
        .evaluateAll((paths: SVGPathElement[]) => paths.map((p) => p.getBBox().height.toFixed(1)));
    const expectAllColumns = async () => {
      await expect(total).toContainText('$ 3.000.000');
      await expect.poll(columnHeights).toEqual(['163.6', '113.5', '66.0', '39.6', '13.2']);
    };

    await person.openPage('ChartGallery');
    await expectAllColumns();
    await expect(page.getByText('$1.4M')).toBeVisible();

    for (const tab of OTHER_TABS) {
      await button(tab).click();
      await expect(points).toHaveCount(5);
    }
    await button('Treemap').click();
    await expect(page.locator('svg').getByRole('button')).toHaveCount(5);
    await button('Donut').click();
    await expect(page.getByText('3M', { exact: true })).toBeVisible();
    await button('Pareto').click();
    await expect(points).toContainText(
      ['41.3', '70.0', '86.7', '96.7', '100.0'].map((share) => `${share}% acumulado`),
    );
    await expect(page.locator('[data-leading=true]')).toHaveText(['1', '2']);

    // The lines behind a point, and how they follow the period.
    await button('Barras').click();
    await button('Café molido').click();
    const panel = page.getByRole('region', { name: 'Detalle de Café molido' });
    await expect(panel).toContainText(/Unidades Vendidas62.*Facturas2Top ClienteTienda Sol/);
    await button('Ver lista: Top Cliente').click();
    await expect(page.getByRole('region', { name: 'Ranking Clientes (Total)' })).toContainText(
      /Tienda Sol.*800\.000.*Tienda Luna.*440\.000/,
    );
    await person.picture('panel');
    await button('Café molido').click();
    await expect(panel).toBeHidden();

    await period.selectOption('Año');
    await expectAllColumns();
    await period.selectOption('Mes');
    await expect(breakdown).toHaveValue('DAILY');
    await expect.poll(columnHeights).toEqual(['163.6', '92.7', '39.4']);
    await period.selectOption('Sem. Ant.');
    await breakdown.selectOption('Normal');
    await expect(total).toContainText('$ 940.000');
    await expect(points).toHaveCount(2);
    await button('Reiniciar filtros').click();
    await expectAllColumns();
  });
}

journey('The reasons for not selling become a chart', async ({ company, arrive }) => {
  company.role('oficina', ['reportes:ver', 'clientes:ver', 'visitas:ver']);
  const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'oficina' });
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
  await expect(page.getByText('Total Periodo').locator('..')).toHaveText('Total Periodo4');
  await columns.first().click();
  await expect(page.getByRole('region', { name: 'Detalle de CERRADO' })).toContainText('Registros');
});
