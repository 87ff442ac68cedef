// What the indicators cost in the large company. Both measures begin on any screen of the office.
import type { Page } from 'playwright';
import { type OfficeFigure, sum, timed } from './officeWork';

const openScreen = (page: Page, name: RegExp) => page.getByRole('button', { name }).first().click();

async function untilNoCardIsBusy(page: Page, title: string): Promise<void> {
  await page.waitForFunction(
    (label) =>
      document.querySelector(`article[aria-label="${label}"]`) &&
      !document.querySelector('article[aria-busy="true"]'),
    title,
    { polling: 'raf' },
  );
}

/** Milliseconds of the engine's slices until "KPI Global" has all its figures; it is left open. */
export async function measureAllCards(page: Page): Promise<{ computing: number; stall: number }> {
  await page.evaluate(() => localStorage.setItem('kpi_perf_debug', '1'));
  // Anew, so that no other screen's work is remembered. The home has indexed the orders, and that is counted too.
  await page.goto('/');
  await untilNoCardIsBusy(page, 'Pedidos del mes');
  await page.waitForTimeout(5000);
  const { stall } = await timed(page, async () => {
    await openScreen(page, /^kpi$/i);
    await untilNoCardIsBusy(page, 'Valor del inventario');
  });
  const computing = await page.evaluate(() =>
    performance.getEntriesByName('kpi-slice').reduce((total, { duration }) => total + duration, 0),
  );
  return { computing, stall };
}

/** The chart of all products over the year: opening its tab, then narrowing its period. */
export async function measureProductChart(page: Page): Promise<OfficeFigure[]> {
  await openScreen(page, /^chart$/i);
  await untilNoCardIsBusy(page, 'Ventas por mes');
  const opening = await timed(page, async () => {
    await page.getByLabel('Categorías de gráficos').getByText('Productos').click();
    await untilNoCardIsBusy(page, 'Los productos que sostienen la venta');
    await page.getByText('Total Periodo').waitFor();
  });

  const total = await page.getByText('Total Periodo').locator('..').elementHandle();
  const before = await total?.textContent();
  const narrowing = await timed(page, async () => {
    await page.getByLabel('Periodo', { exact: true }).selectOption('Mes');
    await page.waitForFunction(
      (was) => was.total?.textContent !== was.before,
      { total, before },
      { polling: 'raf' },
    );
  });
  return [
    { what: "The products' chart of a year", ...opening, ...sum },
    { what: 'The same chart, from "Todo" to "Mes"', ...narrowing, ...sum },
  ];
}
