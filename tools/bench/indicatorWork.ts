// What the indicators cost in the large company.
import type { Page } from 'playwright';
import { sum } from './officeWork';
import type { Row } from './row';
import { IDLE_FIELD } from './searches';
import type { Stage } from './stage';
import { longestStall, slowestKey, timed, untilQuiet } from './stopwatch';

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

/** Milliseconds of the engine's slices since the page began. */
const computing = (page: Page) =>
  page.evaluate(() =>
    performance.getEntriesByName('kpi-slice').reduce((total, { duration }) => total + duration, 0),
  );

async function openAllCards(page: Page): Promise<void> {
  await openScreen(page, /^kpi$/i);
  await untilNoCardIsBusy(page, 'Valor del inventario');
}

async function openCharts(stage: Stage): Promise<Page> {
  const page = await stage.home('office');
  await openScreen(page, /^chart$/i);
  await untilNoCardIsBusy(page, 'Ventas por mes');
  await untilQuiet(page);
  return page;
}

async function openProductChart(page: Page): Promise<undefined> {
  await page.getByLabel('Categorías de gráficos').getByText('Productos').click();
  await untilNoCardIsBusy(page, 'Los productos que sostienen la venta');
  await page.getByText('Total Periodo').waitFor();
}

export const INDICATOR_ROWS: Row[] = [
  {
    what: 'Computing all cards of the indicators',
    beside: sum.beside,
    goal: { times: 5 },
    async measure(stage) {
      // The office's home has indexed the orders, and that is counted too.
      const page = await stage.home('office');
      await stage.profile(page);
      const opened = await page.evaluate(() => performance.now());
      await openAllCards(page);
      return {
        ours: await computing(page),
        stall: await longestStall(page, opened),
        plain: await stage.plain(sum.plain),
      };
    },
  },
  {
    what: "Indicators: the products' chart of a year",
    beside: sum.beside,
    async measure(stage) {
      const page = await openCharts(stage);
      await stage.profile(page);
      const result = await timed(page, () => openProductChart(page));
      return { ...result, plain: await stage.plain(sum.plain) };
    },
  },
  {
    what: 'Indicators: the same chart, from "Todo" to "Mes"',
    beside: sum.beside,
    async measure(stage) {
      const page = await openCharts(stage);
      await openProductChart(page);
      await untilQuiet(page);
      const total = await page.getByText('Total Periodo').locator('..').elementHandle();
      const before = await total?.textContent();
      await stage.profile(page);
      const result = await timed(page, async () => {
        await page.getByLabel('Periodo', { exact: true }).selectOption('Mes');
        await page.waitForFunction(
          (was) => was.total?.textContent !== was.before,
          { total, before },
          { polling: 'raf' },
        );
        return undefined;
      });
      return { ...result, plain: await stage.plain(sum.plain) };
    },
  },
  {
    what: "Scrolling the indicators at a phone's speed while orders change",
    beside: IDLE_FIELD,
    async measure(stage) {
      const page = await stage.home('office');
      await openAllCards(page);
      await page.getByRole('article').getByRole('heading').first().click();
      await untilQuiet(page);
      const { database, documents } = stage.company;
      const [order] = documents.documentsOf('pedidos');
      await stage.slowDown(page);
      await stage.profile(page);
      const ours = await slowestKey(page, async () => {
        for (let press = 0; press < 24; press++) {
          if (press % 6 === 0) {
            database.transaction((tx) =>
              tx.update(`pedidos/${order?.id}`, { notas: `Tecla ${press}`, updatedAt: tx.now }),
            );
          }
          await page.keyboard.press(press < 12 ? 'ArrowDown' : 'ArrowUp', { delay: 120 });
        }
      });
      return { ours, plain: await stage.plainKey() };
    },
  },
];
