import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  type CDPSession,
  chromium,
  type Page,
} from 'playwright';
import { DEMO_PASSWORD, layOutDemoCompany } from '../../local-cloud/demo/demoCompany';
import { type LocalCloud, startLocalCloud } from '../../local-cloud/server/startLocalCloud';
import { toAuthEmail } from '../../src/core/cloud/loginAddress';
import { buildForLocalCloud } from '../buildForLocalCloud';
import { findChromium } from '../chromium';
import { type Site, serveSite } from '../site';
import { installStopwatch, reportedAt, slowestKey, untilQuiet } from './stopwatch';

export const RESULTS = 'results/bench';
const IS_PROFILED = Boolean(process.env.PROFILE);
const PROJECT = 'bench';

const PEOPLE = {
  office: { id: 'laura-gomez', name: 'Laura Gómez', roleId: 'administrador' },
  seller: { id: 'diana-salas', name: 'Diana Salas', roleId: 'vendedor-senior' },
  deliverer: { id: 'jorge-pena', name: 'Jorge Peña', roleId: 'entregador' },
  merchandiser: { id: 'paula-rincon', name: 'Paula Rincón', roleId: 'mercaderista' },
};
export type Who = keyof typeof PEOPLE;

const DEVICES = {
  desk: { viewport: { width: 1440, height: 900 } },
  phone: {
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    userAgent:
      'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36',
  },
} satisfies Record<string, BrowserContextOptions>;
export type Device = keyof typeof DEVICES;

/** How many times slower a phone's processor is. */
const PHONE_SLOWDOWN = 4;

/** Names of the buttons on the page of plain measures. */
export type PlainWork =
  'readStored' | 'filterTexts' | 'addUpLines' | 'writeSheet' | 'groupRecords' | 'changeProducts';

export const ALL_LISTS_READ = 'Sincronización histórica completada';

const fileOf = (row: string, ending: string) =>
  join(RESULTS, `${row.replace(/[^\p{L}\p{N}]+/gu, ' ').trim()}${ending}`);

/** The large company with its browsers. What takes long is done when the first row needs it, and once. */
export class Stage {
  /** Name of the row that is measured, for its files. */
  row = '';
  readonly #firstStarts = new Map<string, Promise<{ browser: BrowserContext; took: number }>>();
  #plainRead?: Promise<{ browser: BrowserContext; took: number }>;
  readonly #plainTimes = new Map<PlainWork, number>();
  #pages: Page[] = [];
  #profiled?: CDPSession;

  private constructor(
    private readonly cloud: LocalCloud,
    private readonly site: Site,
    private readonly browser: Browser,
  ) {}

  static async setUp(): Promise<Stage> {
    const folder = mkdtempSync(join(tmpdir(), 'solvane-bench-'));
    process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
    await buildForLocalCloud(folder, { minify: !IS_PROFILED });

    const cloud = await startLocalCloud({ isControlled: true });
    const { database, accounts } = cloud.project(PROJECT);
    layOutDemoCompany({ db: database, accounts, now: new Date(), large: true });
    await accounts.settled();
    const { firestore, services } = cloud;
    const site = await serveSite({
      folder,
      cloud: { project: PROJECT, demoProject: `${PROJECT}-demo`, firestore, services },
    });
    return new Stage(cloud, site, await chromium.launch({ executablePath: findChromium() }));
  }

  /** Past all access rules. */
  get company() {
    return this.cloud.project(PROJECT);
  }

  /** A browser that has stored nothing but the sign-in, if anybody is named. */
  async newBrowser(who?: Who, device: Device = 'desk'): Promise<BrowserContext> {
    const browser = await this.browser.newContext({
      ...DEVICES[device],
      baseURL: `http://127.0.0.1:${this.site.port}`,
      locale: 'es-CO',
      timezoneId: 'America/Bogota',
    });
    browser.setDefaultTimeout(60_000);
    // The loader of TypeScript wraps named functions in this call.
    await browser.addInitScript(`globalThis.__name = (fn) => fn; (${installStopwatch})()`);
    // A seller's phone opens where it was left; here each tab begins on the home.
    await browser.addInitScript(() => {
      for (const key of Object.keys(localStorage)) {
        if (key.endsWith(':app_vendor_current_screen_v1')) localStorage.removeItem(key);
      }
    });
    if (who) {
      const person = PEOPLE[who];
      const account = { ...person, address: toAuthEmail(person.name), password: DEMO_PASSWORD };
      const page = await browser.newPage();
      await page.goto(`/journeys/pages/?${new URLSearchParams({ page: 'SignIn', ...account })}`);
      await page.getByText('Signed in').waitFor();
      await page.close();
    }
    return browser;
  }

  /** An empty tab, which is closed with the row. */
  async newTab(browser: BrowserContext): Promise<Page> {
    const page = await browser.newPage();
    this.#pages.push(page);
    return page;
  }

  /** Somebody's browser after its first start, and the milliseconds until that had all orders. */
  firstStart(who: Who, device: Device = 'desk') {
    const start = async () => {
      const browser = await this.newBrowser(who, device);
      const page = await this.newTab(browser);
      await this.profile(page);
      await page.goto('/');
      const took = await reportedAt(page, ALL_LISTS_READ);
      await this.#saveProfile(`First start of ${who} on a ${device}`);
      await untilListsAreStored(page);
      await untilQuiet(page);
      await page.close();
      return { browser, took };
    };
    const key = `${who} ${device}`;
    const started = this.#firstStarts.get(key) ?? start();
    this.#firstStarts.set(key, started);
    return started;
  }

  /** An empty tab of a browser that has the lists stored. */
  async tabOf(who: Who, device: Device = 'desk'): Promise<Page> {
    return this.newTab((await this.firstStart(who, device)).browser);
  }

  /** Somebody's home, once the start is over. */
  async home(who: Who, device: Device = 'desk'): Promise<Page> {
    const page = await this.tabOf(who, device);
    await page.goto('/');
    await reportedAt(page, ALL_LISTS_READ);
    await reportedAt(page, 'Primer bloque core listo');
    await untilQuiet(page);
    return page;
  }

  /** From now on at a phone's speed. */
  async slowDown(page: Page): Promise<void> {
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: PHONE_SLOWDOWN });
  }

  /** The row's profile begins here, when one is asked for. */
  async profile(page: Page): Promise<void> {
    if (!IS_PROFILED) return;
    this.#profiled = await page.context().newCDPSession(page);
    await this.#profiled.send('Profiler.enable');
    await this.#profiled.send('Profiler.start');
  }

  /** A browser that holds plain copies of the lists, and the milliseconds in which the SDK alone read them. */
  plainRead() {
    const read = async () => {
      await this.closeTabs();
      const browser = await this.newBrowser('office');
      return { browser, took: await this.#pressPlain(browser, 'readCollections') };
    };
    this.#plainRead ??= read();
    return this.#plainRead;
  }

  /** Milliseconds; the middle one of three, each in a new tab. */
  async plain(work: PlainWork): Promise<number> {
    const known = this.#plainTimes.get(work);
    if (known !== undefined) return known;
    await this.closeTabs();
    const { browser } = await this.plainRead();
    const times: number[] = [];
    while (times.length < 3) times.push(await this.#pressPlain(browser, work));
    this.#plainTimes.set(work, median(times));
    return median(times);
  }

  /** The page of plain measures; it can watch the order. */
  async plainPage(order = ''): Promise<Page> {
    await this.closeTabs();
    const page = await this.newTab(await this.newBrowser('office'));
    await page.goto(`/journeys/pages/?page=PlainReads&order=${order}`);
    return page;
  }

  /** The slowest key in a field that does nothing, at a phone's speed. */
  async plainKey(): Promise<number> {
    const page = await this.plainPage();
    await page.getByLabel('Plain').click();
    await this.slowDown(page);
    return slowestKey(page, () => page.keyboard.type('tienda la esperanza', { delay: 120 }));
  }

  async takePicture(): Promise<void> {
    const page = this.#pages.findLast((open) => !open.isClosed());
    await page?.screenshot({ path: fileOf(this.row, '.png'), timeout: 10_000 }).catch(() => {});
  }

  /** Also before each plain measure, which is to have the machine to itself. */
  async closeTabs(): Promise<void> {
    await this.#saveProfile(this.row);
    await Promise.all(this.#pages.splice(0).map((page) => page.close()));
  }

  async takeDown(): Promise<void> {
    await this.browser.close();
    await this.site.close();
    await this.cloud.stop();
  }

  async #saveProfile(name: string): Promise<void> {
    const ended = await this.#profiled?.send('Profiler.stop').catch(() => null);
    this.#profiled = undefined;
    if (ended) writeFileSync(fileOf(name, '.cpuprofile'), JSON.stringify(ended.profile));
  }

  async #pressPlain(browser: BrowserContext, name: string): Promise<number> {
    const page = await this.newTab(browser);
    await page.goto('/journeys/pages/?page=PlainReads');
    await page.getByRole('button', { name }).click();
    const output = page.getByRole('status').getByText('ms');
    const took = Number.parseFloat(await output.innerText({ timeout: 300_000 }));
    await page.close();
    return took;
  }
}

export const median = (values: number[]): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

/** The record that names the slices is written last; its key ends in the role's category. */
async function untilListsAreStored(page: Page): Promise<void> {
  const isStored = () =>
    new Promise<boolean>((resolve) => {
      const opening = indexedDB.open('quorvel-app-cache');
      opening.onsuccess = () => {
        const store = 'historical-view-snapshots';
        const keys = opening.result.transaction(store).objectStore(store).getAllKeys();
        keys.onsuccess = () => resolve(keys.result.some((key) => /:[a-z]+$/.test(String(key))));
      };
    });
  for (let second = 0; !(await page.evaluate(isStored)); second++) {
    if (second > 300) throw new Error('The lists were never stored.');
    await page.waitForTimeout(1000);
  }
}
