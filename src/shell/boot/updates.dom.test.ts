/*
 * Tries the update flow from the page's side: the markers left between starts, an update taken
 * from the banner, and the swipe that refuses it. A small event target plays the background worker
 * and answers over real message ports, while the reload is a mock, so that a finished update can
 * be observed without leaving the page. Storage, body and navigator are reset before each test,
 * because markers and banners would otherwise carry over.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { AppUpdate } from '@/shell/boot/appUpdate';
import { hardReloadApp } from '@/shell/boot/hardReload';
import { recordOpenedRelease, removeRetryParameters } from '@/shell/boot/openedRelease';
import { consumeCompletedUpdate, isUpdatePending } from '@/shell/boot/updateMarkers';

// Has to be there before the imports run: the release is read from the tag once, and the markers
// are compared with it.
vi.hoisted(() => {
  document.head.innerHTML = '<meta name="release" content="2.0.2-20260609080000">';
});
vi.mock('@/shell/boot/hardReload', () => ({ hardReloadApp: vi.fn() }));
const SUCCESS = 'sw_update_success_v1';

/** A background worker that says which release it is. */
class Worker extends EventTarget {
  /**
   * Starts as installed, the state in which a worker waits to be activated.
   */
  state: ServiceWorkerState = 'installed';
  constructor(private readonly version: string) {
    super();
  }
  /**
   * A version request is answered on the port that came with it; other messages activate the
   * worker at once, as if it had been told to take over.
   */
  postMessage({ type }: { type: string }, [port]: MessagePort[] = []) {
    if (type === 'GET_VERSION') port?.postMessage({ type: 'SW_VERSION', version: this.version });
    else this.become('activated');
  }
  become(state: ServiceWorkerState) {
    this.state = state;
    this.dispatchEvent(new Event('statechange'));
  }
}
const asWorker = (worker: Worker) => worker as unknown as ServiceWorker;

const banner = () => document.getElementById('app-update-banner');
const title = () => document.getElementById('app-update-title')?.textContent;
const press = () => document.getElementById('app-update-action')?.click();

beforeEach(() => {
  // The mock is made once for the module, so its calls would add up across tests.
  vi.mocked(hardReloadApp).mockClear();
  localStorage.clear();
  sessionStorage.clear();
  document.body.innerHTML = '';
  vi.spyOn(console, 'log').mockReturnValue();
  // Replaces the whole navigator. There is no controller, so a worker reaches an update only when
  // a test hands it over.
  vi.stubGlobal('navigator', { serviceWorker: { controller: null } });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe('the first start of a release', () => {
  test('tells of the update once, and never in a new browser', () => {
    recordOpenedRelease();
    // Empty storage means no earlier release: the current one is stored, but no marker is written.
    expect(consumeCompletedUpdate()).toBe(false);
    localStorage.setItem('app_version', '2.0.1-20260608080000');
    recordOpenedRelease();
    // The first call has stored the current release, so this one returns early and doesn't write a
    // second marker.
    recordOpenedRelease();
    expect(consumeCompletedUpdate()).toBe(true);
    expect(consumeCompletedUpdate()).toBe(false);
  });

  // 120,001 ms is just past the lifetime of 120,000, so that marker is removed. The one for
  // 3.0.0-1 is recent and stays for the start of that release. The lone brace can't be parsed, and
  // reading removes it.
  test.each([
    ['too old', { completedAt: Date.now() - 120_001, targetVersion: '' }, false],
    ['of another release', { completedAt: Date.now(), targetVersion: '3.0.0-1' }, true],
    ['damaged', '{', false],
  ])('says nothing when the marker is %s', (_, marker, stays) => {
    sessionStorage.setItem(SUCCESS, typeof marker === 'string' ? marker : JSON.stringify(marker));
    expect(consumeCompletedUpdate()).toBe(false);
    // Tells a marker that was left alone from one that was cleared, as both return false.
    expect(sessionStorage.getItem(SUCCESS) !== null).toBe(stays);
  });

  test('takes the retry parameters out of the address', () => {
    history.replaceState({ place: 1 }, '', '/pedidos?_appv=2&dia=hoy&_app_retry=1#fin');
    removeRetryParameters();
    expect(location.pathname + location.search + location.hash).toBe('/pedidos?dia=hoy#fin');
    // The history state has to survive the rewritten address, along with the other parameter and
    // the hash.
    expect(history.state).toEqual({ place: 1 });
  });
});

describe('an update that somebody asks for', () => {
  test('opens the new release when it is offered', async () => {
    const update = new AppUpdate(false);
    await update.inspectInstalledWorker(asWorker(new Worker('2.0.3-20260610080000')));
    expect(title()).toBe('Nueva versión');
    press();
    // The title of the 'reloading' phase, which comes after activation. The reload itself is
    // awaited separately, since it needn't happen in the same turn.
    await vi.waitFor(() => expect(title()).toBe('Versión verificada'));
    await vi.waitFor(() => expect(hardReloadApp).toHaveBeenCalledWith('service-worker-update'));
  });

  test('ends in a failure when the worker names no release', async () => {
    const update = new AppUpdate(false);
    await update.inspectInstalledWorker(asWorker(new Worker('')));
    press();
    await vi.waitFor(() => expect(title()).toBe('No se completó la actualización'));
    // A failure has to take the pending marker along, or the next page would believe that an
    // update is still under way.
    expect(isUpdatePending()).toBe(false);
  });

  test('in the background is over as soon as its worker is at work', async () => {
    const update = new AppUpdate(true);
    const worker = new Worker('');
    // Plays the browser's search, which finds a worker and has it inspected before the search
    // ends.
    const search = vi.fn(async () => {
      await update.inspectInstalledWorker(asWorker(worker));
    });
    update.registration = { update: search } as unknown as ServiceWorkerRegistration;
    // Brings up the error phase, whose button starts the search again.
    update.fail();
    press();
    expect(title()).toBe('Preparando actualización');
    await vi.waitFor(() => expect(search).toHaveBeenCalled());
    // Reports the worker as active, the call that a change of controller makes in background mode.
    update.settle();
    // The phase changes at once, but the visible class goes only after the 190 ms of the
    // animation, so this has to wait in real time.
    await vi.waitFor(() => expect(banner()?.classList.contains('is-visible')).toBe(false));
    expect(hardReloadApp).not.toHaveBeenCalled();
  });

  test('fails with a reason when the browser finds no service or no network', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const update = new AppUpdate(true);
    update.fail();
    press();
    const status = () => document.getElementById('app-update-status')?.textContent;
    // No registration has been set, so the failure shows at once, with its own message in place of
    // the phase's usual status.
    expect(status()).toContain('No se encontró el servicio de actualización.');
    const search = () => Promise.reject(new TypeError('Failed to fetch'));
    update.registration = { update: search } as unknown as ServiceWorkerRegistration;
    press();
    await vi.waitFor(() => expect(status()).toContain('No fue posible descargar'));
  });
});

describe('swiping the banner away', () => {
  // On a width of 400, 90 px in 1000 ms stays and 96 px goes, so the limit for a slow swipe lies
  // between them. The flick covers only 40 px, but at 0.5 px per ms. The last two are fast and
  // long enough, yet one goes left and the other as far down as across.
  test.each([
    ['a slow short way', { x: 90, y: 0, millis: 1000 }, true],
    ['a slow long way', { x: 96, y: 0, millis: 1000 }, false],
    ['a flick', { x: 40, y: 0, millis: 80 }, false],
    ['to the left', { x: -200, y: 0, millis: 80 }, true],
    ['downwards', { x: 100, y: 100, millis: 80 }, true],
  ])('%s', async (_, { x, y, millis }, stays) => {
    const update = new AppUpdate(true);
    // The error phase isn't busy, so it may be swiped away.
    update.banner.show('error');
    const element = banner() as HTMLElement;
    // Nothing is laid out in the test's DOM, so the width has to be given.
    vi.spyOn(element, 'offsetWidth', 'get').mockReturnValue(400);
    const send = (type: string, clientX: number, clientY: number, timeStamp: number) => {
      const event = new MouseEvent(type, { clientX, clientY, bubbles: true, cancelable: true });
      // A mouse event has no pointerId, and timeStamp can't be set through the constructor;
      // defining both makes the speed exact.
      Object.defineProperties(event, { pointerId: { value: 1 }, timeStamp: { value: timeStamp } });
      element.dispatchEvent(event);
    };
    send('pointerdown', 300, 300, 0);
    send('pointermove', 300 + x, 300 + y, millis);
    send('pointerup', 300 + x, 300 + y, millis);
    // Needs no waiting, because closing sets the phase before its animation begins.
    expect(update.banner.phase).toBe(stays ? 'error' : 'dismissed');
  });
});
