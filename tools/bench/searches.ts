// Typing in the long lists, on a phone.
import type { Locator, Page } from 'playwright';
import type { Row } from './row';
import { median, type Who } from './stage';
import { slowestKey, timed, untilQuiet } from './stopwatch';

interface Search {
  /** The list, as the row names it. */
  of: string;
  who: Who;
  /** From the home to the field. */
  open(page: Page): Promise<Locator>;
  text: string;
}

const inOffice = (entry: string) => async (page: Page) => {
  await page.getByRole('button', { name: 'Abrir menu lateral' }).click();
  const menu = page.getByRole('navigation', { name: 'Menú lateral' });
  await menu.getByRole('button', { name: entry }).dispatchEvent('click');
  return page.getByPlaceholder('Buscar').first();
};

const ORDERS: Search = {
  of: 'the orders',
  who: 'office',
  open: inOffice('PEDIDOS'),
  text: 'tienda la esperanza',
};

const SEARCHES: Search[] = [
  ORDERS,
  { of: 'the clients', who: 'office', open: inOffice('Contactos'), text: 'tienda la esperanza' },
  { of: 'the products', who: 'office', open: inOffice('PRODUCTOS'), text: 'arroz blanco 500' },
  { of: 'the inventory', who: 'office', open: inOffice('INVENTARIO'), text: 'arroz blanco 500' },
  {
    of: 'the product kardex',
    who: 'office',
    async open(page) {
      await inOffice('AUDITORÍA')(page);
      await page.getByRole('button', { name: /^KARDEX PRODUCTO/ }).click();
      await page.getByText('Vendido').first().waitFor();
      return page.getByLabel('Buscar producto');
    },
    text: 'arroz blanco 500',
  },
  {
    of: 'the support desk',
    who: 'office',
    async open(page) {
      await inOffice('AJUSTES')(page);
      await page.getByRole('button', { name: /^MESA DE SOPORTE/ }).click();
      await page.getByRole('region', { name: 'Flujo del ticket' }).waitFor();
      return page.getByLabel('Buscar', { exact: true });
    },
    text: 'clientes incidente diana',
  },
  {
    of: "the seller's route",
    who: 'seller',
    async open(page) {
      await page.getByRole('button', { name: 'RUTA HOY' }).click();
      return page.getByLabel('Buscar clientes');
    },
    text: 'tienda la esperanza',
  },
];

/** Keys come at their own pace, whether or not the page has dealt with the one before. */
export async function typeBlindly(page: Page, text: string): Promise<void> {
  const sent: Promise<void>[] = [];
  for (const letter of text) {
    sent.push(page.keyboard.press(letter));
    await new Promise((resolve) => setTimeout(resolve, 150));
  }
  await Promise.all(sent);
}

export const IDLE_FIELD = 'a field that does nothing';

/** The slowest key of a search: the middle one of five searches, and the slowest of all. */
export async function searchRepeatedly(page: Page, field: Locator, text: string) {
  const times: number[] = [];
  while (times.length < 5) {
    await field.fill('');
    await untilQuiet(page);
    times.push(await slowestKey(page, () => typeBlindly(page, text)));
  }
  return { ours: median(times), slowest: Math.max(...times) };
}

const onceSettled = ({ of, who, open, text }: Search): Row => ({
  what: `Slowest key on a phone, searching ${of}`,
  beside: IDLE_FIELD,
  goal: { millis: 50 },
  async measure(stage) {
    const page = await stage.home(who, 'phone');
    const field = await open(page);
    await field.click();
    await stage.slowDown(page);
    await stage.profile(page);
    return { ...(await searchRepeatedly(page, field, text)), plain: await stage.plainKey() };
  },
});

export const SEARCH_ROWS: Row[] = [
  ...SEARCHES.map(onceSettled),
  {
    what: 'Slowest key on a phone, searching the orders during the start',
    beside: IDLE_FIELD,
    async measure(stage) {
      const page = await stage.tabOf('office', 'phone');
      await stage.slowDown(page);
      await page.goto('/');
      await (await ORDERS.open(page)).click();
      await stage.profile(page);
      const ours = await slowestKey(page, async () => {
        do {
          await typeBlindly(page, ORDERS.text);
          await page.keyboard.press('ControlOrMeta+a');
        } while ((await page.evaluate(() => performance.now())) < 15_000);
      });
      return { ours, plain: await stage.plainKey() };
    },
  },
  {
    what: 'Opening the clients on a phone',
    beside: 'the lines of all orders added up, at full speed',
    async measure(stage) {
      const page = await stage.home('office', 'phone');
      await stage.slowDown(page);
      await stage.profile(page);
      const result = await timed(page, () => inOffice('Contactos')(page));
      return { ...result, plain: await stage.plain('addUpLines') };
    },
  },
  {
    what: 'Searching the orders, until the rows of a letter show',
    beside: 'the same orders as plain texts, filtered',
    async measure(stage) {
      const page = await stage.home('office');
      await page.getByRole('button', { name: /^pedidos$/i }).click();
      await page.getByPlaceholder('Buscar').fill('zzzz');
      await page.locator('tbody tr').nth(5).waitFor({ state: 'detached' });
      await page.getByPlaceholder('Buscar').selectText();
      await untilQuiet(page);
      await stage.profile(page);
      const result = await timed(page, async () => {
        await page.keyboard.press('s');
        return page.locator('tbody tr').nth(5);
      });
      return { ...result, plain: await stage.plain('filterTexts') };
    },
  },
];
