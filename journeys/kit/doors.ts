import type { Locator } from 'playwright';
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

/** Somebody who opens one door after another, and looks behind each at the width of a desk and of a phone. */
export class Walk {
  #doors = 0;
  /** By their first two tabs. A menu that stands in several screens is walked in the first. */
  readonly #walkedMenus = new Set<string>();

  constructor(private readonly person: Person) {}

  /** Opens the door, and every tab behind it. */
  async through(door: Locator): Promise<void> {
    const label = (await door.getAttribute('title')) ?? (await door.innerText());
    const [name = ''] = label.trim().split('\n');
    await door.click();
    await this.around(name);
  }

  /** Looks at what is open, and opens every tab of it. */
  async around(name: string): Promise<void> {
    await this.#look(name);
    await this.#throughTabs(name);
  }

  /** What is open comes to rest, shows nothing broken and doesn't scroll sideways. */
  async #look(name: string): Promise<void> {
    const { page } = this.person;
    const [own, other] = page.viewportSize()?.width === PHONE.width ? [PHONE, DESK] : [DESK, PHONE];
    const picture = `${String(++this.#doors).padStart(2, '0')} ${name.replace(/[^\p{L}\d]+/gu, ' ')}`;
    for (const [{ width }, next] of [
      [own, other],
      [other, own],
    ] as const) {
      await this.#expectSound(`${name} at ${width} px`, width);
      await this.person.picture(`${picture} ${width}`);
      await page.setViewportSize(next);
    }
  }

  async #expectSound(place: string, width: number): Promise<void> {
    await expect(async () => {
      const { text, isWaiting, sideways } = await this.person.page.evaluate(readPage, width);
      expect(isWaiting, `${place} still loads`).toBe(false);
      expect(text, place).not.toMatch(BROKEN);
      expect(sideways, `${place} scrolls sideways`).toBeLessThanOrEqual(0);
    }).toPass({ intervals: [100], timeout: LONGEST_WAIT });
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
      await this.#look(`${path}, ${label}`);
      await this.#throughTabs(`${path}, ${label}`);
    }
  }
}
