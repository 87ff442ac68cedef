/*
 * Registers the background worker and watches for releases other than the one this page runs. Page
 * events and a timer read the published version; a difference makes the browser look for a new
 * worker, and what comes of it goes to a shared AppUpdate, which owns the banner. Two paths run
 * side by side: one follows the registration, the other the page's controller and its messages.
 * The background mode decides whether a found release waits quietly for the next start or is
 * offered here. On a development host none of this starts, and existing workers and caches are
 * removed instead.
 */
import { AppUpdate } from '@/shell/boot/appUpdate';
import { fetchPublishedVersion } from '@/shell/boot/publishedVersion';
import { APP_VERSION } from '@/shell/boot/release';
import { consumeCompletedUpdate, endUpdate, removeOldMarkers } from '@/shell/boot/updateMarkers';
import '@/shell/boot/windowHooks';
import { readWorkerVersion } from '@/shell/boot/workerVersion';

/**
 * On: a new release is installed for the next start, and the open view never changes. Off: the release is offered, and
 * taking it loads the page anew; that needs a background worker that tells its release.
 */
const ATOMIC_BACKGROUND_UPDATES: boolean = true;

const PUBLISHED_VERSION_CHECK_INTERVAL_MS = 15_000;
const PUBLISHED_VERSION_CHECK_MIN_INTERVAL_MS = 5000;
const SW_UPDATE_CHECK_MIN_INTERVAL_MS = 5000;
const COMPLETED_NOTICE_MS = 5000;

/** Work that runs once at a time and, unless it is forced, not again within some time after its start. */
function oneAtATime(minInterval: number, work: (reason: string) => Promise<void>) {
  let isRunning = false;
  let lastStart = Number.NEGATIVE_INFINITY;
  return async (reason: string, force: boolean) => {
    // A forced call skips the interval but not the running check. With 5000 ms, an unforced call
    // 4000 ms after the last start is dropped, while a forced one passes if that run has ended.
    if (isRunning || (!force && Date.now() - lastStart < minInterval)) return;
    isRunning = true;
    lastStart = Date.now();
    // The work has to catch its own errors: a rejection would leave isRunning true and block later
    // calls.
    await work(reason);
    isRunning = false;
  };
}

function isDevelopmentHost({ hostname, port }: { hostname: string; port: string }): boolean {
  return (
    ['localhost', '127.0.0.1', '0.0.0.0'].includes(hostname) ||
    hostname.startsWith('192.168.') ||
    hostname.startsWith('10.') ||
    port === '3000'
  );
}

/** Whoever develops must never see an older release. */
async function removeWorkersAndCaches(): Promise<void> {
  try {
    // Without worker support the list is empty, and the caches still get their turn.
    const registrations = (await navigator.serviceWorker?.getRegistrations()) ?? [];
    await Promise.all(registrations.map((registration) => registration.unregister()));
    const names = await caches.keys();
    await Promise.all(names.map((name) => caches.delete(name)));
  } catch {
    // A browser without workers or caches has nothing to remove.
  }
}

/** Keeps the client in step with the published release. */
export function startUpdates(inBackground = ATOMIC_BACKGROUND_UPDATES): void {
  if (isDevelopmentHost(window.location)) {
    removeWorkersAndCaches();
    return;
  }
  if (!('serviceWorker' in navigator)) return;
  removeOldMarkers();
  const update = new AppUpdate(inBackground);
  // With 'none' the browser's HTTP cache is passed over when it looks for a new worker script, so
  // an old copy can't hide a release.
  navigator.serviceWorker.register('/service-worker.js', { updateViaCache: 'none' }).then(
    (registration) => {
      console.log('[App] Service Worker registrado');
      // Set before following, since a retry from the banner needs the registration to search with.
      update.registration = registration;
      followRegistration(update, registration, inBackground);
    },
    (error) => console.warn('[App] Error registrando SW:', error),
  );
  // Doesn't wait for the registration, so a change of controller in the meantime is noticed.
  followController(update, inBackground);
}

function followRegistration(
  update: AppUpdate,
  registration: ServiceWorkerRegistration,
  inBackground: boolean,
): void {
  const { serviceWorker } = navigator;
  // The same worker can come from the direct look at installing and from 'updatefound'; this keeps
  // it to one listener.
  const followed = new WeakSet<ServiceWorker>();

  const observeInstallingWorker = (worker: ServiceWorker | null) => {
    if (!worker || followed.has(worker)) return;
    followed.add(worker);
    const look = () => {
      // On a page without a controller this is the first install, not an update.
      if (worker.state === 'installed' && serviceWorker.controller) {
        console.log('[App] Nueva versión del SW detectada');
        update.inspectInstalledWorker(worker);
      }
      if (worker.state === 'activated' && inBackground) update.settle();
      if (worker.state === 'redundant') update.failInstallation();
    };
    worker.addEventListener('statechange', look);
    // The worker may have reached a state before the listener was there, and no event would tell
    // of it again.
    look();
  };

  const checkForServiceWorkerUpdate = oneAtATime(
    SW_UPDATE_CHECK_MIN_INTERVAL_MS,
    async (reason) => {
      // An update that somebody has started goes first; a search now could disturb its phases.
      if (update.banner.isBusy) return;
      try {
        await registration.update();
        // The search can end while a new worker is still installing. Then none waits yet, and
        // observeInstallingWorker takes over.
        if (registration.waiting) {
          await update.inspectInstalledWorker(registration.waiting);
          return;
        }
        // With no worker waiting, the active one may already hold another release than this open
        // page. An empty answer or the same release changes nothing.
        const version = await readWorkerVersion(registration.active);
        if (!version || version === APP_VERSION) return;
        if (inBackground) {
          console.log('[App] Nueva versión preparada para el próximo inicio:', version);
          // Clears the pending marker only; the view stays, and the next start opens the new
          // release.
          endUpdate();
        } else {
          update.receive(version);
        }
      } catch (error) {
        console.warn(`[App] No fue posible verificar actualizaciones (${reason}):`, error);
      }
    },
  );

  const checkPublishedVersion = oneAtATime(
    PUBLISHED_VERSION_CHECK_MIN_INTERVAL_MS,
    async (reason) => {
      try {
        const version = await fetchPublishedVersion();
        // Compares for difference, not for order: a server that goes back from 2.0.2 to 2.0.1 also
        // sets off a search.
        if (!version || version === APP_VERSION) return;
        console.log('[App] Versión publicada detectada:', version, 'actual:', APP_VERSION);
        // Awaited, so the outer check counts as running until the worker search is over, and
        // events in between are dropped.
        await checkForServiceWorkerUpdate(reason, true);
      } catch (error) {
        console.warn('[App] No fue posible consultar la versión publicada:', error);
      }
    },
  );

  // True once, for the marker that recordOpenedRelease left at this start.
  if (consumeCompletedUpdate()) {
    update.banner.show('completed');
    endUpdate();
    setTimeout(() => {
      // Within the 5 s another phase may have taken the banner, and that one must stay.
      if (update.banner.phase === 'completed') update.banner.dismiss();
    }, COMPLETED_NOTICE_MS);
  }
  window.requestSolvaneUpdateCheck = () => {
    checkPublishedVersion('app-sync-version', true);
  };

  registration.addEventListener('updatefound', () =>
    observeInstallingWorker(registration.installing),
  );
  // The install may have begun before the listener above was attached.
  observeInstallingWorker(registration.installing);
  if (serviceWorker.controller) update.inspectInstalledWorker(registration.waiting);

  document.addEventListener('visibilitychange', () => {
    if (document.hidden) return;
    console.log('[App] App visible, verificando actualizaciones...');
    checkPublishedVersion('visibilitychange', true);
  });
  // These often fire together with 'visibilitychange'. All are forced, yet the running check lets
  // just the first through.
  for (const reason of ['focus', 'online', 'pageshow']) {
    window.addEventListener(reason, () => checkPublishedVersion(reason, true));
  }
  setInterval(() => {
    // Unforced: after a focus check at 13 s the tick at 15 s is only 2000 ms later and is skipped;
    // the one at 30 s runs if nothing else has started meanwhile.
    if (!document.hidden) checkPublishedVersion('interval', false);
  }, PUBLISHED_VERSION_CHECK_INTERVAL_MS);
  checkPublishedVersion('initial', true);
}

function followController(update: AppUpdate, inBackground: boolean): void {
  const { serviceWorker } = navigator;

  serviceWorker.addEventListener('controllerchange', async () => {
    if (inBackground) {
      update.settle();
      console.log('[App] Controlador actualizado sin reemplazar la vista activa.');
    } else if (update.isUnderWay) {
      // This page asked for the change, so the new controller still has to be confirmed as the
      // expected release.
      update.confirmActivatedWorker(serviceWorker.controller);
    } else {
      // The change came from elsewhere, such as another tab; the worker is asked for its release
      // first.
      update.receive(await readWorkerVersion(serviceWorker.controller));
    }
  });

  serviceWorker.addEventListener('message', ({ data, source }) => {
    if (data?.type !== 'UPDATE_ACTIVATED') return;
    if (inBackground) {
      update.settle();
      console.log('[App] Versión activada para el próximo inicio.');
      return;
    }
    const version = String(data.version ?? '');
    if (update.isUnderWay) {
      // The sender is the worker that was activated, which needn't control this page yet. The
      // controller stands in when the source is no worker.
      const worker = source instanceof ServiceWorker ? source : serviceWorker.controller;
      update.confirmActivatedWorker(worker, version);
    } else {
      update.receive(version);
    }
  });
}
