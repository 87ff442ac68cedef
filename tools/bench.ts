// npm run bench: the large company in a real browser. Each figure stands beside a plain measure of the same work in the
// same run, so that machines can be compared.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium, type Locator, type Page } from 'playwright';
import { build } from 'vite';
import { DEMO_PASSWORD, layOutDemoCompany } from '../local-cloud/demo/demoCompany';
import { startLocalCloud } from '../local-cloud/server/startLocalCloud';
import { toAuthEmail } from '../src/core/cloud/loginAddress';
import { measureAllCards, measureProductChart } from './bench/indicatorWork';
import { measureStockAlerts, openUnitsAtDesk, typeUnits } from './bench/merchandiserWork';
import { measureOfficeWork } from './bench/officeWork';
import { measureSellerIndex } from './bench/sellerIndex';
import { buildForLocalCloud } from './buildForLocalCloud';
import { findChromium } from './chromium';
import { serveSite } from './site';

interface Row {
  what: string;
  ours: string;
  plain: string;
  beside: string;
}
const rows: Row[] = [];

const folder = mkdtempSync(join(tmpdir(), 'solvane-bench-'));
process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
await buildForLocalCloud(folder);

console.log('Laying out the large company and measuring; this takes some minutes…');
const cloud = await startLocalCloud({ isControlled: true });
const { database, accounts, documents } = cloud.project('bench');
layOutDemoCompany({ db: database, accounts, now: new Date(), large: true });
await accounts.settled();
const orders = [...documents.documentsOf('pedidos')];
const order = orders[0]?.id ?? '';

const site = await serveSite({
  folder,
  cloud: {
    project: 'bench',
    demoProject: 'bench-demo',
    firestore: cloud.firestore,
    services: cloud.services,
  },
});
const browser = await chromium.launch({ executablePath: findChromium() });

const LAURA = { id: 'laura-gomez', name: 'Laura Gómez', roleId: 'administrador' };
const DIANA = { id: 'diana-salas', name: 'Diana Salas', roleId: 'vendedor-senior' };
const JORGE = { id: 'jorge-pena', name: 'Jorge Peña', roleId: 'entregador' };
const PAULA = { id: 'paula-rincon', name: 'Paula Rincón', roleId: 'mercaderista' };
const CARLOS = { id: 'carlos-ruiz', name: 'Carlos Ruiz', roleId: 'vendedor' };

/** A new browser in which somebody of the company is signed in. */
async function newBrowser(person = LAURA): Promise<Page> {
  const context = await browser.newContext({
    baseURL: `http://127.0.0.1:${site.port}`,
    locale: 'es-CO',
    timezoneId: 'America/Bogota',
  });
  const page = await context.newPage();
  page.setDefaultTimeout(600_000);
  const account = { ...person, address: toAuthEmail(person.name), password: DEMO_PASSWORD };
  await page.goto(`/journeys/pages/?${new URLSearchParams({ page: 'SignIn', ...account })}`);
  await page.getByText('Signed in').waitFor();
  return page;
}

/** Milliseconds from the start of the page until it shows the text. */
async function openUntil(page: Page, text: string): Promise<number> {
  await page.goto(`/journeys/pages/?page=SharedLists&order=${order}`);
  return shownAt(page, text);
}

async function shownAt(page: Page, text: string): Promise<number> {
  const shown = await page.waitForFunction(
    (wanted) => document.body.textContent.includes(wanted) && performance.now(),
    text,
    { polling: 'raf' },
  );
  return (await shown.jsonValue()) as number;
}

async function plainWork(page: Page, name: string): Promise<number> {
  await page.goto(`/journeys/pages/?page=PlainReads&order=${order}`);
  await page.getByRole('button', { name }).click();
  const output = page.getByRole('status');
  await output.getByText('ms').waitFor();
  return Number.parseFloat(await output.innerText());
}

/** Milliseconds from a change by somebody else until the page shows it. */
async function changeUntilShown(page: Page): Promise<number> {
  const times: number[] = [];
  for (let round = 0; round < 5; round++) {
    const note = `Cambio ${round}`;
    const start = performance.now();
    database.transaction((tx) => tx.update(`pedidos/${order}`, { notas: note, updatedAt: tx.now }));
    await shownAt(page, note);
    times.push(performance.now() - start);
  }
  return times.sort((a, b) => a - b)[2] ?? 0;
}

/** The slowest of some key presses, until the page has drawn what follows from it. */
async function slowestKey(
  page: Page,
  field: Locator,
  press = () => page.keyboard.type('tienda la esperanza', { delay: 120 }),
): Promise<number> {
  await field.click();
  await page.evaluate(() => {
    const window = globalThis as typeof globalThis & { slowestKey: number };
    window.slowestKey = 0;
    document.addEventListener(
      'keydown',
      // The event's own time includes its wait behind a long task.
      ({ timeStamp: start }) => {
        requestAnimationFrame(() =>
          setTimeout(() => {
            window.slowestKey = Math.max(window.slowestKey, performance.now() - start);
          }),
        );
      },
      true,
    );
  });
  await press();
  await page.waitForTimeout(1000);
  return page.evaluate(() => (globalThis as typeof globalThis & { slowestKey: number }).slowestKey);
}

const seconds = (millis: number) => `${(millis / 1000).toFixed(2)} s`;
const millis = (value: number) => `${Math.round(value)} ms`;
const kilobytes = (bytes: number) => `${Math.round(bytes / 1024)} kB`;

const loginCode = await codeOfLogin();
rows.push({
  what: 'Code that the login screen loads, compressed',
  ours: kilobytes(loginCode),
  plain: kilobytes(await codeOfSdk()),
  beside: 'the SDK alone',
});

const plain = await newBrowser();
const plainFirst = await plainWork(plain, 'readCollections');
const plainStored = await plainWork(plain, 'readStored');

const ours = await newBrowser();
const complete = `${orders.length} pedidos`;
rows.push({
  what: 'First start, until all orders are there',
  ours: seconds(await openUntil(ours, complete)),
  plain: seconds(plainFirst),
  beside: "the SDK's own read of orders, visits and purchases",
});

await plain.getByRole('button', { name: 'watch' }).click();
await plain.getByText('Note:').waitFor();
rows.push({
  what: 'A change by another person, until it shows',
  ours: millis(await changeUntilShown(ours)),
  plain: millis(await changeUntilShown(plain)),
  beside: 'one document, live',
});

// The lists are stored when nobody does anything.
await new Promise((resolve) => setTimeout(resolve, 20_000));
rows.push({
  what: 'Next start, until the stored orders are there',
  ours: seconds(await openUntil(ours, complete)),
  plain: seconds(plainStored),
  beside: "the same records from the browser's database",
});

await ours.goto('/');
await ours.getByRole('button', { name: /^pedidos$/i }).click();
await ours.locator('tbody tr').first().waitFor();
// In the first seconds the SDK still goes through its stored clients and products.
await ours.waitForTimeout(5000);
rows.push({
  what: 'Typing in the search of the orders, the slowest key',
  ours: millis(await slowestKey(ours, ours.getByPlaceholder('Buscar'))),
  plain: millis(await slowestKey(plain, plain.getByLabel('Plain'))),
  beside: 'a field that does nothing',
});

await ours.getByPlaceholder('Buscar').fill('');
await ours.waitForTimeout(2000);
const officeWork = [...(await measureOfficeWork(ours)), ...(await measureProductChart(ours))];
for (const { what, time, stall, plain: name, beside } of officeWork) {
  rows.push({
    what,
    ours: stall ? `${millis(time)}, stall ${millis(stall)}` : millis(time),
    plain: millis(await plainWork(plain, name)),
    beside,
  });
}

const cards = await measureAllCards(ours);
const plainPass = await plainWork(plain, 'addUpLines');
rows.push({
  what: 'All cards of the indicators',
  ours: `${millis(cards.computing)}, ${(cards.computing / plainPass).toFixed(1)} passes, stall ${millis(cards.stall)}`,
  plain: millis(plainPass),
  beside: 'the lines of all orders added up',
});

async function scrollWhileOrdersChange(): Promise<void> {
  for (let press = 0; press < 24; press++) {
    if (press % 6 === 0) {
      database.transaction((tx) =>
        tx.update(`pedidos/${order}`, { notas: `Tecla ${press}`, updatedAt: tx.now }),
      );
    }
    await ours.keyboard.press(press < 12 ? 'ArrowDown' : 'ArrowUp', { delay: 120 });
  }
}
rows.push({
  what: 'Scrolling the indicators by key while orders change',
  ours: millis(
    await slowestKey(
      ours,
      ours.getByRole('article').getByRole('heading').first(),
      scrollWhileOrdersChange,
    ),
  ),
  plain: millis(await slowestKey(plain, plain.getByLabel('Plain'))),
  beside: 'a field that does nothing',
});

const indexPauses = await measureSellerIndex(await newBrowser(CARLOS));
rows.push({
  what: "Rebuilding the seller's index, the longest pause",
  ours: millis(indexPauses.inWorker),
  plain: millis(indexPauses.onPage),
  beside: "the same build on the page's own thread",
});

const officeCode = await codeOfHome(LAURA, /^pedidos$/i);
for (const [whose, person, button] of [
  ["seller's", CARLOS, 'RUTA HOY'],
  ["deliverer's", JORGE, 'Inicio'],
] as const) {
  rows.push({
    what: `Code that the ${whose} first screen adds to the login's`,
    ours: kilobytes((await codeOfHome(person, button)) - loginCode),
    plain: kilobytes(officeCode - loginCode),
    beside: "the office's first screen",
  });
}

const onRoute = await newBrowser(DIANA);
await onRoute.goto('/');
await onRoute.getByRole('button', { name: 'RUTA HOY' }).click();
// The first start reads and indexes every order.
await onRoute.waitForTimeout(30_000);
rows.push({
  what: "Typing in the search of the seller's route, the slowest key",
  ours: millis(await slowestKey(onRoute, onRoute.getByLabel('Buscar clientes'))),
  plain: millis(await slowestKey(plain, plain.getByLabel('Plain'))),
  beside: 'a field that does nothing',
});

const inShops = await newBrowser(PAULA);
await inShops.goto('/');
await inShops.waitForTimeout(30_000);
rows.push({
  what: "Opening the merchandiser's stock alerts",
  ours: millis(await measureStockAlerts(inShops)),
  plain: millis(plainPass),
  beside: 'the lines of all orders added up',
});
await inShops.goBack();
rows.push({
  what: "Typing a line's units at the order desk, the slowest key",
  ours: millis(await slowestKey(inShops, await openUnitsAtDesk(inShops), () => typeUnits(inShops))),
  plain: millis(await slowestKey(plain, plain.getByLabel('Plain'))),
  beside: 'a field that does nothing',
});

await browser.close();
await site.close();
await cloud.stop();
printTable();

async function codeOfLogin(): Promise<number> {
  return codeUntil(await browser.newPage(), 'Vendedor');
}

async function codeOfHome(person: typeof LAURA, button: string | RegExp): Promise<number> {
  return codeUntil(await newBrowser(person), button);
}

/** Compressed bytes of the scripts that the application asks for until it shows the button. */
async function codeUntil(page: Page, button: string | RegExp): Promise<number> {
  const scripts: Promise<Buffer>[] = [];
  page.on('response', (response) => {
    if (response.request().resourceType() === 'script') scripts.push(response.body());
  });
  await page.goto(`http://127.0.0.1:${site.port}/`);
  await page.getByRole('button', { name: button }).first().waitFor();
  const sizes = (await Promise.all(scripts)).map((script) => gzipSync(script).length);
  await page.close();
  return sizes.reduce((sum, size) => sum + size, 0);
}

async function codeOfSdk(): Promise<number> {
  const result = await build({
    logLevel: 'error',
    build: { write: false, rolldownOptions: { input: 'tools/bench/sdkAlone.ts' } },
  });
  const { output } = result as { output: { type: string; code?: string }[] };
  return output.reduce((size, { code }) => size + (code ? gzipSync(code).length : 0), 0);
}

function printTable(): void {
  const cells = [
    ['', 'here', 'plain', 'plain measure'],
    ...rows.map(({ what, ours, plain, beside }) => [what, ours, plain, beside]),
  ];
  const widths = [0, 1, 2, 3].map((column) =>
    Math.max(...cells.map((row) => row[column]?.length ?? 0)),
  );
  for (const row of cells) {
    console.log(row.map((cell, column) => cell.padEnd(widths[column] ?? 0)).join('  '));
  }
}
