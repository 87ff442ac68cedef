// From the address to the orders, and from another person's change to the screen.
import type { Page } from 'playwright';
import type { Row } from './row';
import { median, type Stage } from './stage';
import { drawnAt, longestStall, reportedAt, untilQuiet } from './stopwatch';

/**
 * Both next-start rows wait for a report that begins with these words, so they must match what the
 * application logs; otherwise reportedAt waits until its five minutes run out.
 */
const RESTORED = 'Histórico restaurado';

/** Milliseconds from the cloud's write until the page has drawn it; the middle one of five. */
async function changeUntilShown(stage: Stage, page: Page, order: string): Promise<number> {
  // drawnAt counts from the page's own start, so this origin puts its result on the same epoch
  // clock as the driver's `start`. With an origin of 1,000,000, a drawing at 5,230 and a write at
  // 1,005,150, the change took 80 ms.
  const pageStart = await page.evaluate(() => performance.timeOrigin);
  const times: number[] = [];
  while (times.length < 5) {
    // Differs in each round, because a round lasts at least a second; a text from an earlier round
    // can't be taken for this one.
    const text = `C-${Date.now()}`;
    const start = performance.timeOrigin + performance.now();
    stage.company.database.transaction((tx) =>
      tx.update(`pedidos/${order}`, { facturaNum: text, notas: text, updatedAt: tx.now }),
    );
    // Looking for the text would hold up the page that is measured.
    await page.waitForTimeout(1000);
    times.push(pageStart + (await drawnAt(page.getByText(text).first())) - start);
  }
  return median(times);
}

export const START_ROWS: Row[] = [
  {
    what: 'First start, until all orders are there',
    beside: "the SDK's own read of orders, visits and purchases",
    goal: { times: 1.5 },
    // The two are awaited one after the other, so they don't compete for the machine.
    measure: async (stage) => ({
      ours: (await stage.firstStart('office')).took,
      plain: (await stage.plainRead()).took,
    }),
  },
  {
    what: 'Next start, until the stored orders are there',
    beside: "the same records from the browser's database",
    goal: { times: 1.5 },
    async measure(stage) {
      const times: number[] = [];
      let stall = 0;
      while (times.length < 3) {
        await stage.closeTabs();
        const page = await stage.tabOf('office');
        await stage.profile(page);
        await page.goto('/');
        times.push(await reportedAt(page, RESTORED));
        stall = await longestStall(page);
      }
      return { ours: median(times), stall, plain: await stage.plain('readStored') };
    },
  },
  {
    what: "Next start on a phone, until the seller's home shows",
    beside: 'until her stored orders are there',
    async measure(stage) {
      const page = await stage.tabOf('seller', 'phone');
      await stage.slowDown(page);
      await stage.profile(page);
      await page.goto('/');
      // Both moments come from one page load and are recorded inside the page, so waiting for the
      // report first doesn't lengthen the button's time.
      const plain = await reportedAt(page, RESTORED);
      const ours = await drawnAt(page.getByRole('button', { name: 'RUTA HOY' }));
      return { ours, plain, stall: await longestStall(page) };
    },
  },
  {
    what: "Another person's change, until it shows in the orders",
    beside: 'one document, live',
    goal: { millis: 100 },
    async measure(stage) {
      const page = await stage.home('office');
      await page.getByRole('button', { name: /^pedidos$/i }).click();
      const number = await page.locator('tbody td:nth-child(2)').first().innerText();
      // Work left over from opening the list would otherwise count towards the first change.
      await untilQuiet(page);
      const { database } = stage.company;
      const [order] = database.transaction((tx) =>
        tx.find('pedidos', { where: [['facturaNum', '==', number]] }),
      );
      if (!order) throw new Error(`No order has the number ${number}.`);
      await stage.profile(page);
      const ours = await changeUntilShown(stage, page, order.id);

      // Found by id, since the rounds above have already overwritten the number that led to this
      // order.
      const watching = await stage.plainPage(order.id);
      await watching.getByRole('button', { name: 'watch' }).click();
      await watching.getByText('Note:').waitFor();
      return { ours, plain: await changeUntilShown(stage, watching, order.id) };
    },
  },
];
