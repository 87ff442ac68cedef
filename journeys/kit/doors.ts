import type { Locator, Request } from 'playwright';
import { expect } from 'playwright/test';
import type { Person } from './person';

const PHONE = { width: 390, height: 844 };
const DESK = { width: 1440, height: 900 };

const BROKEN =
  /\bNaN\b|undefined|Infinity|Invalid Date|\[object |en construcción|Error Sección|Reintentar|Acceso (denegado|restringido)/;

/** Milliseconds; the books read a year of vouchers. */
const LONGEST_WAIT = 60_000;

interface Sight {
  text: string;
  isWaiting: boolean;
  /** Pixels by which the page is wider than the window. */
  sideways: number;
}

/** Runs in the page, once it is drawn. A table may scroll by itself; what holds the screen's title may not. */
async function readPage(width: number): Promise<Sight> {
  await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)));
  // biome-ignore lint/performance/useDomNodeTextContent: only what is drawn counts
  const text = document.body.innerText;
  const signs = document.querySelectorAll('.bone, .spin, [aria-busy=true]');
  const overflows = [document.documentElement.scrollWidth - width];
  for (let box = document.querySelector('h1')?.parentElement; box; box = box.parentElement) {
    const scrolls = /auto|scroll/.test(getComputedStyle(box).overflowX);
    if (scrolls) overflows.push(box.scrollWidth - box.clientWidth);
  }
  return {
    text,
    // The brand's mark covers a screen whose code is on its way.
    isWaiting: /Cargando|ERP & CRM/.test(text) || [...signs].some((one) => one.checkVisibility()),
    sideways: Math.max(...overflows),
  };
}

/**
 * Runs in the page: what it says that there isn't, and its figures of 0 with the words beside them. Other figures are left
 * out, since they go on changing.
 */
function readClaims(): string[] {
  const none = /^(no hay|no se enc|no tiene|aún no|todavía no|ning[uú]n|sin )/i;
  const zero = /^[^\d\p{L}]*0([.,]0+)?\s*([%/·)]|\p{L}|$)|\b0([.,]0+)?[^\d\p{L}]*$/u;
  // biome-ignore lint/performance/useDomNodeTextContent: only what is drawn counts
  const read = (element: HTMLElement) => element.innerText.replace(/\s+/g, ' ').trim();
  const claims: string[] = [];
  for (const element of document.body.querySelectorAll<HTMLElement>(':not(svg, svg *)')) {
    const hasText = Array.from(element.childNodes).some(
      (node) => node instanceof Text && node.data.trim(),
    );
    if (!hasText || !element.checkVisibility()) continue;
    const text = read(element);
    if (none.test(text)) claims.push(text);
    if (!zero.test(text)) continue;
    let place: HTMLElement | null = element;
    while (place && !/\p{L}{3}/u.test(place.textContent)) place = place.parentElement;
    const words = read(place ?? element);
    claims.push(words.replace(/\d[\d.,]*/g, (figure) => (/[1-9]/.test(figure) ? '#' : '0')));
  }
  return claims;
}

const fileName = (place: string) => place.replace(/[^\p{L}\d]+/gu, ' ');

/** Somebody who opens one door after another, and every tab behind it. */
abstract class Visitor {
  /** By their first two tabs. A menu that stands in several screens is walked in the first. */
  readonly #walkedMenus = new Set<string>();

  constructor(protected readonly person: Person) {}

  /** At what has just been opened. */
  protected abstract look(place: string): Promise<void>;

  /** Opens the door, and every tab behind it. */
  async through(door: Locator): Promise<void> {
    const label = (await door.getAttribute('title')) ?? (await door.innerText());
    const [name = ''] = label.trim().split('\n');
    await door.click();
    await this.around(name);
  }

  /** Looks at what is open, and opens every tab of it. */
  async around(name: string): Promise<void> {
    await this.look(name);
    await this.#throughTabs(name);
  }

  /** A menu that a tab brings is walked before the next tab. */
  async #throughTabs(path: string): Promise<void> {
    const menus = this.person.page.locator('.seg-nav').filter({ visible: true });
    const shown = await menus.evaluateAll((all) =>
      all.map((menu) =>
        Array.from(menu.querySelectorAll('.seg-nav-btn'), (tab) => ({
          label: tab.textContent.replace(/[^\p{L} ]/gu, '').trim(),
          isOpen: tab.classList.contains('active'),
        })),
      ),
    );
    const names = shown.map(([first, second]) => `${first?.label}, ${second?.label}`);
    const place = names.findIndex((name) => !this.#walkedMenus.has(name));
    if (place < 0) return;
    this.#walkedMenus.add(names[place] ?? '');
    await this.#throughTabs(path);

    const tabs = menus.nth(place).locator('.seg-nav-btn');
    for (const [index, { label, isOpen }] of (shown[place] ?? []).entries()) {
      if (isOpen) continue;
      // Some tabs stand only beside the first ones, others only while they are open.
      if (index >= (await tabs.count())) await tabs.first().click();
      if (index >= (await tabs.count())) break;
      await tabs.nth(index).click();
      await this.look(`${path}, ${label}`);
      await this.#throughTabs(`${path}, ${label}`);
    }
  }
}

/**
 * Before the first lists have come, which takes minutes on a slow line. Whatever is said of them now must still be true
 * afterwards; what a screen reads itself comes as ever, and may be none.
 */
export class FirstSeconds extends Visitor {
  readonly #claims = new Map<string, string[]>();
  readonly #codeOnItsWay = new Set<Request>();

  constructor(person: Person) {
    super(person);
    const { page } = person;
    page.on('request', (request) => {
      if (/script|style/.test(request.resourceType())) this.#codeOnItsWay.add(request);
    });
    const arrived = (request: Request) => void this.#codeOnItsWay.delete(request);
    page.on('requestfinished', arrived);
    page.on('requestfailed', arrived);
  }

  claimsOf(place: string): readonly string[] {
    return this.#claims.get(place) ?? [];
  }

  protected override async look(place: string): Promise<void> {
    const { page } = this.person;
    let shown = '';
    await expect(async () => {
      const before = shown;
      shown = (await page.evaluate(readPage, 0)).text;
      expect(this.#codeOnItsWay.size, `${place} waits for its code`).toBe(0);
      expect(shown, place).not.toMatch(BROKEN);
      expect(shown, `${place} still changes`).toBe(before);
    }).toPass({ intervals: [200], timeout: LONGEST_WAIT });
    this.#claims.set(place, await page.evaluate(readClaims));
    await this.person.picture(`${fileName(place)} at first`);
  }
}

/** Looks behind each door at the width of a desk and of a phone. */
export class Walk extends Visitor {
  #doors = 0;

  constructor(
    person: Person,
    private readonly firstSeconds: FirstSeconds,
  ) {
    super(person);
  }

  /** What is open comes to rest, shows nothing broken and doesn't scroll sideways. */
  protected override async look(name: string): Promise<void> {
    const { page } = this.person;
    const [own, other] = page.viewportSize()?.width === PHONE.width ? [PHONE, DESK] : [DESK, PHONE];
    const picture = `${String(++this.#doors).padStart(2, '0')} ${fileName(name)}`;
    for (const [{ width }, next] of [
      [own, other],
      [other, own],
    ] as const) {
      await this.#expectSound(`${name} at ${width} px`, width);
      if (width === own.width) await this.#expectTruth(name);
      await this.person.picture(`${picture} ${width}`);
      await page.setViewportSize(next);
    }
  }

  async #expectTruth(place: string): Promise<void> {
    const claims = this.firstSeconds.claimsOf(place);
    if (!claims.length) return;
    // Asked again while it differs: what a screen reads itself may just be loading anew.
    const untrue = async () => {
      const truth = new Set(await this.person.page.evaluate(readClaims));
      return claims.filter((claim) => !truth.has(claim));
    };
    const message = `${place} said this before the first lists had come`;
    await expect.configure({ soft: true }).poll(untrue, { message }).toEqual([]);
  }

  async #expectSound(place: string, width: number): Promise<void> {
    await expect(async () => {
      const { text, isWaiting, sideways } = await this.person.page.evaluate(readPage, width);
      expect(isWaiting, `${place} still loads`).toBe(false);
      expect(text, place).not.toMatch(BROKEN);
      expect(sideways, `${place} scrolls sideways`).toBeLessThanOrEqual(0);
    }).toPass({ intervals: [100], timeout: LONGEST_WAIT });
  }
}
