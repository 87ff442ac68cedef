// All times are taken inside the page: the driver asks only now and then, and shares its process with the cloud.
import type { Locator, Page } from 'playwright';

/** Moments are milliseconds from the start of the page. */
interface Stopwatch {
  /** The application's "[Perf]" lines, each with the frame that followed it. */
  reports: { text: string; at: number }[];
  stalls: { start: number; duration: number }[];
  /** From each key's own time, which includes its wait behind a long task, until the next frame is drawn. */
  keys: number[];
  lastPress: number;
  /** When an element that was put into the page was first drawn. */
  drawn: WeakMap<Node, number>;
}

declare global {
  var stopwatch: Stopwatch;
}

/** Runs in every page before the application. */
export function installStopwatch(): void {
  localStorage.setItem('app_perf_debug', '1');
  localStorage.setItem('kpi_perf_debug', '1');
  globalThis.stopwatch = { reports: [], stalls: [], keys: [], lastPress: 0, drawn: new WeakMap() };

  const afterFrame = (note: (at: number) => void) =>
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => note(performance.now());
      port2.postMessage(null);
    });

  console.info = (tag, text) => {
    if (tag === '[Perf]') afterFrame((at) => stopwatch.reports.push({ text: String(text), at }));
  };
  new PerformanceObserver((list) => {
    for (const { startTime, duration } of list.getEntries()) {
      stopwatch.stalls.push({ start: startTime, duration });
    }
  }).observe({ type: 'longtask' });
  new MutationObserver((changes) =>
    afterFrame((at) => {
      for (const { type, target, addedNodes } of changes) {
        for (const node of type === 'childList' ? addedNodes : [target]) {
          stopwatch.drawn.set(node instanceof Text ? (node.parentNode ?? node) : node, at);
        }
      }
    }),
  ).observe(document, { childList: true, characterData: true, subtree: true });

  for (const type of ['click', 'change', 'keydown']) {
    addEventListener(
      type,
      ({ timeStamp, target }) => {
        // A download is a click of the page's own.
        if (!(target instanceof HTMLAnchorElement)) stopwatch.lastPress = timeStamp;
        if (type === 'keydown') afterFrame((at) => stopwatch.keys.push(at - timeStamp));
      },
      true,
    );
  }
}

/** The moment of the first report that begins like this. */
export async function reportedAt(page: Page, beginning: string): Promise<number> {
  const found = await page.waitForFunction(
    (wanted) => stopwatch.reports.find(({ text }) => text.startsWith(wanted))?.at,
    beginning,
    { polling: 200, timeout: 300_000 },
  );
  return (await found.jsonValue()) ?? 0;
}

/** The moment in which the element was first seen as it is now. */
export function drawnAt(element: Locator): Promise<number> {
  return element.evaluate(async (shown) => {
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    let latest = 0;
    for (let node: Node | null = shown; node; node = node.parentNode) {
      latest = Math.max(latest, stopwatch.drawn.get(node) ?? 0);
    }
    return latest;
  });
}

/** Until the page has had no stall for two seconds; half a minute at most. */
export async function untilQuiet(page: Page): Promise<void> {
  await page.waitForFunction(
    (since) => {
      const last = stopwatch.stalls.at(-1);
      const busyUntil = Math.max(since, last ? last.start + last.duration : 0);
      return performance.now() > Math.min(busyUntil + 2000, since + 30_000);
    },
    await page.evaluate(() => performance.now()),
    { polling: 200 },
  );
}

export const longestStall = (page: Page, since = 0): Promise<number> =>
  page.evaluate(
    (from) =>
      Math.max(
        0,
        ...stopwatch.stalls.filter((s) => s.start + s.duration > from).map((s) => s.duration),
      ),
    since,
  );

/** Megabytes of all that the page still holds. */
export async function memoryOf(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  return usedSize / 1_000_000;
}

/**
 * From the last press of `act` until the element that it gives is drawn, or without one until `act` ends; with the
 * longest stall up to a second later.
 */
export async function timed(
  page: Page,
  act: () => Promise<Locator | undefined>,
): Promise<{ ours: number; stall: number }> {
  const shown = await act();
  const end = await (shown ? drawnAt(shown) : page.evaluate(() => performance.now()));
  const start = await page.evaluate(() => stopwatch.lastPress);
  if (end < start) throw new Error('What the row waits for was there before its press.');
  await page.waitForTimeout(1000);
  return { ours: end - start, stall: await longestStall(page, start) };
}

/** The slowest of the keys that `press` sends. */
export async function slowestKey(page: Page, press: () => Promise<unknown>): Promise<number> {
  await page.evaluate(() => stopwatch.keys.splice(0));
  await press();
  await page.waitForTimeout(1000);
  return page.evaluate(() => Math.max(...stopwatch.keys));
}
