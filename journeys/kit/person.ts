import { writeFileSync } from 'node:fs';
import type { Browser, BrowserContext, BrowserContextOptions, Locator, Page } from 'playwright';
import { expect } from 'playwright/test';
import type { Clock } from './clock';
import type { User } from './company';
import { shiftClock } from './pageClock';

export type ScreenSize = 'phone' | 'desk';

const SCREENS: Record<ScreenSize, BrowserContextOptions> = {
  phone: {
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    userAgent:
      'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36',
  },
  desk: { viewport: { width: 1440, height: 900 } },
};

/**
 * Milliseconds for which people read a notice. The application counts on it: for a second after a success, also one that
 * another message has covered, it shows no other.
 */
const READS_NOTICE = 1100;
/** Questions are answered faster, but never so fast that it passes for the second press of a double press. */
const READS_QUESTION = 300;

/** Two deeds changed one document at the same moment: the database client does the later one again, and nobody notices. */
const TAKES_TURNS = /409 \(Conflict\).*documents:commit/;

/** Role cards of the login screen. */
export type LoginCard =
  'Administrativo' | 'Vendedor' | 'Mercaderista' | 'Entregador' | 'Supervisor' | 'Demo';

export interface PersonSetup {
  browser: Browser;
  /** Address of the application, without a slash at its end. */
  address: string;
  size: ScreenSize;
  clock: Clock;
  /** Beginning of the paths of what this person leaves behind. */
  results: string;
}

/** Somebody with a browser of their own: nothing is shared with others but the cloud. */
export class Person {
  readonly #consoleErrors: string[] = [];
  /** Console, uncaught errors and requests that failed, in the order of their time. */
  readonly #log: string[] = [];
  readonly #expectedErrors: RegExp[] = [TAKES_TURNS];
  #origin = '';

  private constructor(
    readonly page: Page,
    private readonly context: BrowserContext,
    private readonly setup: PersonSetup,
  ) {
    context.on('console', (message) => {
      this.#note(`${message.type()}: ${message.text()}`);
      if (message.type() === 'error') {
        const { url } = message.location();
        this.#consoleErrors.push(url ? `${message.text()} (${url})` : message.text());
      }
    });
    context.on('weberror', (thrown) => {
      const error = thrown.error();
      this.#note(`uncaught: ${error.stack ?? error.message}`);
      this.#consoleErrors.push(`Uncaught: ${error.message}`);
    });
    context.on('response', (response) => {
      if (response.status() >= 400) this.#note(`${response.status()} ${response.url()}`);
    });
    context.on('requestfailed', (request) => {
      const reason = request.failure()?.errorText ?? 'failed';
      // The SDK breaks off its long requests by itself all the time.
      if (reason !== 'net::ERR_ABORTED') this.#note(`${reason} ${request.url()}`);
    });
  }

  static async arrive(setup: PersonSetup): Promise<Person> {
    const context = await setup.browser.newContext({
      ...SCREENS[setup.size],
      baseURL: setup.address,
      locale: 'es-CO',
      timezoneId: 'America/Bogota',
    });
    await context.addInitScript(shiftClock, setup.clock.ahead);
    setup.clock.tell(async (ahead) => {
      await context.addInitScript(shiftClock, ahead);
      await Promise.all(context.pages().map((page) => page.evaluate(shiftClock, ahead)));
    });
    return new Person(await context.newPage(), context, setup);
  }

  /** Opens a place of the application. */
  async goTo(path = '/'): Promise<void> {
    await this.page.goto(this.#origin + path);
  }

  /** From now on at a host on which the application installs its worker, and so starts without a connection. */
  useInstallingHost(): void {
    this.#origin = this.setup.address.replace('127.0.0.1', 'solvane.localhost');
  }

  /** From now on at an origin other than the hosting one, as the phone shell is. */
  useOtherOrigin(): void {
    this.#origin = this.setup.address.replace('127.0.0.1', 'localhost');
  }

  /** Opens the page of journeys/pages/ that hosts a single component. */
  async openPage(name: string, settings: Record<string, string> = {}): Promise<void> {
    await this.goTo(`/journeys/pages/?${new URLSearchParams({ page: name, ...settings })}`);
  }

  /** Through the login screen, as everybody does it. */
  async signIn(card: LoginCard, userName: string, password: string): Promise<void> {
    const { page } = this;
    await page.getByRole('button', { name: card, exact: true }).click();
    await page.getByPlaceholder('Usuario').fill(userName);
    await page.getByPlaceholder('Contraseña').fill(password);
    await page.getByRole('button', { name: 'Entrar' }).click();
  }

  /** Signed in at once, without the login screen; then `path` opens. */
  async enterAs(user: User, path = '/'): Promise<void> {
    await this.openPage('SignIn', { ...user });
    await expect(this.page.getByText('Signed in')).toBeVisible();
    await this.goTo(path);
  }

  /** For a screen of the office that no control leads to: the browser's history does. */
  async returnToScreen(adminView: string, selectedClientId = ''): Promise<void> {
    await this.page.waitForFunction(() => history.state?.role === 'admin');
    await this.page.evaluate(
      (screen) => {
        const entry = { __appNav: true, role: 'admin' };
        history.pushState({ ...entry, ...screen }, '');
        history.pushState({ ...entry, adminView: 'DASHBOARD' }, '');
      },
      { adminView, selectedClientId },
    );
    await this.page.goBack();
  }

  /** An entry of the office's side menu on a phone. */
  async chooseInSideMenu(name: string): Promise<void> {
    const opener = this.page.getByRole('button', { name: 'Abrir menu lateral' });
    const entry = this.page
      .getByRole('navigation', { name: 'Menú lateral' })
      .getByRole('button', { name });
    await opener.click();
    await expect(opener).toHaveAttribute('aria-expanded', 'true');
    // A tap right after scrolling is taken for the end of the scroll, and the menu stays open.
    await expect(async () => {
      if ((await opener.getAttribute('aria-expanded')) === 'true')
        await entry.click({ timeout: 5000 });
      await expect(opener).toHaveAttribute('aria-expanded', 'false', { timeout: 500 });
    }).toPass({ timeout: 60_000 });
  }

  /** What somebody does while the device has no signal. */
  async withoutSignal(act: () => Promise<void>): Promise<void> {
    // The database client may still look for the internet in the moment in which the signal is back.
    this.expectErrors(
      /ERR_INTERNET_DISCONNECTED|cleardot.gif|Could not reach Cloud Firestore|No hay conexión/,
    );
    await this.page.context().setOffline(true);
    await act();
    await this.page.context().setOffline(false);
  }

  /** Presses a save without a signal and reads the answer; then the connection is back, for the same save once more. */
  async saveInVain(
    save: Locator,
    answer: string | RegExp = /No hay conexión|Error al guardar/,
  ): Promise<void> {
    await this.withoutSignal(async () => {
      await save.click();
      await this.confirm(answer);
    });
  }

  /** Reads a notice of the application and closes it, or answers a question with the button that is named. */
  async confirm(text: string | RegExp, button?: string): Promise<void> {
    const message = this.page.getByRole('alertdialog').filter({ hasText: text });
    await expect(message).toBeVisible();
    await this.page.waitForTimeout(button ? READS_QUESTION : READS_NOTICE);
    await message.getByRole('button', { name: button }).click();
    await expect(message).toBeHidden();
  }

  /** Console errors that belong to the journey; all others make it fail. */
  expectErrors(...errors: RegExp[]): void {
    this.#expectedErrors.push(...errors);
  }

  async picture(name: string): Promise<void> {
    await this.page.screenshot({ path: `${this.setup.results} ${name}.png` });
  }

  /** Leaves a picture, and what else helps to understand a failure; gives the errors that nobody expected. */
  async leave(failed: boolean): Promise<string[]> {
    const errors = this.#consoleErrors.filter(
      (error) => !this.#expectedErrors.some((expected) => expected.test(error)),
    );
    await this.picture('at the end').catch(() => {});
    if (failed || errors.length) {
      writeFileSync(`${this.setup.results} console.txt`, this.#log.join('\n'));
    }
    await this.context.close();
    return errors;
  }

  #note(line: string): void {
    this.#log.push(`${new Date().toISOString().slice(11, 23)} ${line}`);
  }
}
