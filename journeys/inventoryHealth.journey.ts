/*
 * Checks the figures of the inventory matrix, its alerts and its monthly strategy against a small
 * set of products and orders whose results can be worked out by hand. The orders of March and June
 * and the sellers' quotas feed the numbers on all three tabs, so changing one price, quantity or
 * the starting day shifts expectations throughout. The journey goes from matrix to alerts to
 * strategy, then leaves and returns to see that the gap and the exclusion were kept. A second
 * arrival of the same user ends it.
 */
import type { Page } from 'playwright/test';
import { expect, journey } from './kit/journey';

// June has 18 working days, 10 gone and 8 left.
journey.use({ startsAt: '2025-06-17 10:00' });

const PRODUCTS = [
  { sku: 'CAF-500', nombre: 'Café', price: 10_000, costo: 6000, stock: 50 },
  { sku: 'ARR-1K', nombre: 'Arroz', price: 5000, costo: 4500, stock: 0 },
  { sku: 'ACE-900', nombre: 'Aceite', price: 20_000, costo: 10_000, stock: 300 },
  { sku: 'SAL-1K', nombre: 'Sal', price: 8000, costo: 7200, stock: 25 },
];

/**
 * `total` is given apart from the units and has to agree with the prices by hand: 40 × 10.000 + 20
 * × 5000 + 3 × 20.000 makes the 560.000 of p-2.
 */
const order = (fecha: string, estado: string, total: number, units: Record<string, number>) => ({
  fecha,
  estado,
  total,
  clienteId: 'C-1',
  createdAt: new Date(`${fecha}T10:00:00-05:00`),
  items: Object.entries(units).map(([sku, qty]) => ({ sku, qty })),
});

/**
 * `exact` has no effect when the name is a regular expression.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });
const tab = (page: Page, name: string) =>
  page.getByRole('navigation', { name: 'Secciones' }).getByRole('button', { name, exact: true });
/**
 * A click needs a single match, and the pattern may fit more than one button, hence `first`.
 */
const openMatrix = (page: Page) =>
  button(page, /^matriz$/i)
    .first()
    .click();

journey('From the matrix and its alerts to the goal of the month', async ({ company, arrive }) => {
  company.role('gerencia', ['admin:full_access']);
  company.role('vendedor', ['clientes:ver']);
  const laura = company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'gerencia' });
  company.user({ id: 'v-1', name: 'Carlos Ruiz', roleId: 'vendedor' });
  company.user({ id: 'v-2', name: 'Ana Mora', roleId: 'vendedor' });
  // The March order spread over three months gives monthly averages of 100, 80, 12 and 6 units,
  // worth 1.688.000, a third of its total. The cancelled order, its state written with a trailing
  // space, must not count: it would add 4.000.000 to the month's sales.
  company.store({
    'configuracion/listasPrecios': { items: [{ id: 'GENERAL', nombre: 'GENERAL' }] },
    'configuracion/remuneracionRules': {
      rules: [
        { userId: 'v-1', roleId: 'vendedor', salesQuota: 1_500_000 },
        { userId: 'v-2', roleId: 'vendedor', salesQuota: 1_000_000 },
      ],
    },
    'pedidos/p-1': order('2025-03-03', 'ENTREGADO', 5_064_000, {
      'CAF-500': 300,
      'ARR-1K': 240,
      'ACE-900': 36,
      'SAL-1K': 18,
    }),
    'pedidos/p-2': order('2025-06-06', 'ENTREGADO', 560_000, {
      'CAF-500': 40,
      'ARR-1K': 20,
      'ACE-900': 3,
    }),
    'pedidos/p-3': order('2025-06-10', 'anulado ', 4_000_000, { 'SAL-1K': 500 }),
  });
  // `price` and `stock` are taken out because the stored product keeps them under other names; the
  // rest goes in unchanged.
  for (const { price, stock, ...product } of PRODUCTS) {
    const precios = { GENERAL: { precio_base: price } };
    company.store({
      [`productos/${product.sku}`]: { ...product, stock_disponible: stock, precios },
    });
  }
  const person = await arrive('desk');
  const { page } = person;
  const cells = (sku: string) => page.getByRole('row').filter({ hasText: sku }).getByRole('cell');
  const rows = page.locator('tbody').getByRole('row');
  const figure = (name: string) => page.getByRole('region', { name });
  await person.enterAs(laura);
  await openMatrix(page);

  // 100 units a month at 10.000 make 1.000.000, and the 50 in stock make 500.000. For the
  // coverage, 60 units are still to be sold in 8 days, 7.5 rounded up to 8 a day, and 50 / 8 gives
  // 6 days.
  await expect(cells('CAF-500')).toContainText(['100.0', '6 dias', '$1.000.000', '$500.000']);
  await person.picture('matrix');
  // The card's name includes its count, so finding the button already checks it. Aceite lacks 9
  // units in 8 days, rounded up to 2 a day, and 300 / 2 gives 150 days; Sal needs 1 a day for its
  // 25. Arroz has no stock and shows a dash.
  for (const [card, sku, coverage] of [
    ['GANCHOS: 1', 'ARR-1K', '-'],
    ['JOYAS: 1', 'ACE-900', '150 dias'],
    ['HUESOS: 1', 'SAL-1K', '25 dias'],
    ['ESTRELLAS: 1', 'CAF-500', '6 dias'],
  ] as const) {
    await button(page, card).click();
    await expect(cells(sku).nth(3)).toHaveText(coverage);
  }

  await tab(page, 'ALERTA').click();
  // Café lacks 60 of its 100 units, 600.000 at its price, and has reached 40 %.
  await expect(rows.first()).toContainText(/CAF-500.*-\$600\.000.*40%/);
  await person.picture('alerts');
  // Agotados has to be last, since the checks after the loop read the list that it leaves open.
  for (const card of ['Colgados: 3', 'Rápidos: 0', 'Exceso: 1', 'Quietos: 3', 'Agotados: 1']) {
    await button(page, card).click();
  }
  // 80 units a month over 18 working days make 26.7 in 6 days, and at 5000 each a loss of 133.333.
  await expect(cells('ARR-1K')).toContainText(['6 días', '26.7 uds']);
  await expect(page.getByText('Total Perdido (Ciclo): $133.333')).toBeVisible();
  await button(page, 'Riesgo: 1').click();
  await button(page, 'Reponer').click();
  await person.confirm('Café añadido al pedido.');
  // Pressing again must not add up: the quantity in the order stays 1.
  await button(page, 'Reponer').click();
  await person.confirm('Café ya está en el pedido.');
  await tab(page, 'PEDIDO').click();
  await expect(page.getByLabel('Cantidad de Café')).toHaveValue('1');

  await tab(page, 'ESTRATEGIA').click();
  // The goal is the sum of both quotas, and 2.500.000 less the expected 1.688.000 leaves 812.000.
  await expect(page.getByLabel('META MENSUAL')).toHaveValue('2.500.000');
  await expect(figure('REAL (HOY)')).toContainText('$560.000');
  await expect(figure('PROMEDIO ESPERADO')).toContainText('$1.688.000');
  await expect(figure('Faltante para Meta')).toContainText('$812.000');
  await expect(page.getByText('Dias Habiles: 8 restantes / 18')).toBeVisible();
  await button(page, 'Alerta Comercial').click();
  // An array asks for exactly these rows in this order; Arroz, with no stock, isn't among them.
  await expect(rows).toHaveText([/CAF-500 VENDER28\$/, /ACE-900 VENDER7\$/, /SAL-1K VENDER6\$/]);

  await button(page, 'Editar GAP').click();
  // Two texts of the cell run together here, "$22.500" and "2 uds/dia": 9 units at 20.000 over 8
  // days. With the gap of 10 it is 19 units, so 47.500 and 3 a day.
  await expect(cells('ACE-900').nth(7)).toHaveText('$22.5002 uds/dia');
  await page.getByLabel('Gap de Aceite').pressSequentially('10');
  await expect(figure('GAP (EXTRA)')).toContainText('$200.00010 uds adicionales');
  await expect(figure('Faltante para Meta')).toContainText('$612.000');
  await expect(cells('ACE-900').nth(7)).toHaveText('$47.5003 uds/dia');
  await button(page, 'Guardar GAP').click();

  await page.getByRole('switch', { name: 'Incluir Sal' }).click();
  await page.goBack();
  await openMatrix(page);
  await tab(page, 'ESTRATEGIA').click();
  // Without Sal the average drops by 6 × 8000 = 48.000. The saved gap of 200.000 still counts, so
  // 2.500.000 - 1.640.000 - 200.000 leaves 660.000.
  await expect(figure('PROMEDIO ESPERADO')).toContainText('$1.640.000');
  await expect(figure('Faltante para Meta')).toContainText('$660.000');
  // Polled because the write may arrive after the screen has changed. The key is the user's id in
  // capitals.
  await expect
    .poll(() => company.read('configuracion/estrategiaExclusiones')?.byUser)
    .toEqual({ 'U-1': ['SAL-1K'] });

  const elsewhere = await arrive('desk');
  await elsewhere.enterAs(laura);
  await openMatrix(elsewhere.page);
  await tab(elsewhere.page, 'ESTRATEGIA').click();
  await expect(elsewhere.page.getByRole('switch', { name: 'Incluir Sal' })).not.toBeChecked();
});
