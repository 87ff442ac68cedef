import { hardReloadApp } from '@/shell/boot/hardReload';
import { APP_VERSION } from '@/shell/boot/release';
import { UpdateBanner } from '@/shell/boot/updateBanner';
import {
  endUpdate,
  forgetUpdates,
  isUpdatePending,
  markUpdatePending,
} from '@/shell/boot/updateMarkers';
import { readWorkerVersion } from '@/shell/boot/workerVersion';
import type { WorkerMessage } from '@/shell/worker/releaseFiles';

const SW_UPDATE_TIMEOUT_MS = 45_000;
/** Time to read that the new version opens. */
const RELOAD_DELAY_MS = 420;

const INSTALL_FAILED =
  'La instalación no pudo completarse. Comprueba la conexión e inténtalo nuevamente.';
const TOO_SLOW = 'La nueva versión tardó demasiado en responder. Inténtalo nuevamente.';

const isNewer = (version: string) => version !== '' && version !== APP_VERSION;

/** The way of one update, from the worker that brings it to the release that runs. */
export class AppUpdate {
  registration: ServiceWorkerRegistration | null = null;
  readonly banner = new UpdateBanner({
    action: () => this.request(),
    refusal: () => {
      this.#refusedWorker = this.#worker;
    },
  });
  /** The worker that brings the new release, and the release it names. */
  #worker: ServiceWorker | null = null;
  #version = '';
  #refusedWorker: ServiceWorker | null = null;
  #controllerBefore: ServiceWorker | null = null;
  #isRequested = false;
  /** Nothing starts a second update in the life of a page. */
  #isAccepted = false;
  #timeout: ReturnType<typeof setTimeout> | undefined;
  readonly #followed = new WeakSet<ServiceWorker>();

  /** In the background a new release is for the next start; otherwise it is offered, and taking it loads the page anew. */
  constructor(private readonly inBackground: boolean) {}

  /** Somebody asked for the update, here or on the page before this one. */
  get isUnderWay(): boolean {
    return this.#isRequested || isUpdatePending();
  }

  /** Looks at a worker that is ready to take over. */
  async inspectInstalledWorker(worker: ServiceWorker | null): Promise<void> {
    if (!worker || worker.state === 'redundant') return;
    this.#worker = worker;
    const version = await readWorkerVersion(worker);
    // It may have been given up while it was asked.
    if (this.#worker !== worker || (worker.state as ServiceWorkerState) === 'redundant') return;
    this.#version = version;
    if (this.inBackground) {
      endUpdate();
      console.log('[App] Release instalado en segundo plano; se usará en el próximo inicio.');
    } else if (version === APP_VERSION && !isUpdatePending()) {
      console.log('[App] Normalizando registro estable del Service Worker');
      worker.postMessage({ type: 'SKIP_WAITING' } satisfies WorkerMessage);
    } else if (isUpdatePending()) {
      this.#activateWaitingWorker(worker);
    } else if (worker !== this.#refusedWorker && !this.banner.isBusy) {
      this.banner.show('available');
      console.log('[App] Aviso de actualización mostrado');
    }
  }

  /** A release that a worker named: taken when somebody waits for it, else offered. */
  receive(version: string): void {
    if (!isNewer(version) || this.#isAccepted) return;
    if (this.isUnderWay) {
      this.#finish(version);
    } else {
      this.#version = version;
      this.banner.show('available');
    }
  }

  /** The new worker is at work; what release is it? */
  async confirmActivatedWorker(worker: ServiceWorker | null, version = ''): Promise<void> {
    if (this.#isAccepted || this.#finish(version)) return;
    if (this.#finish(await readWorkerVersion(worker))) return;
    if (this.#isAccepted || !this.banner.isBusy) return;
    if (this.inBackground) this.settle();
    else this.fail();
  }

  /** In the background an update is over when its worker is at work: the next start tells of it. */
  settle(): void {
    endUpdate();
    if (!this.banner.isBusy) return;
    clearTimeout(this.#timeout);
    this.#isRequested = false;
    this.banner.close();
  }

  fail(message?: string): void {
    clearTimeout(this.#timeout);
    forgetUpdates();
    this.#isRequested = false;
    this.#controllerBefore = null;
    this.banner.show('error', message);
  }

  /** A worker was given up before it was ready. */
  failInstallation(): void {
    if (isUpdatePending()) this.fail(INSTALL_FAILED);
  }

  /** Somebody pressed the banner's button. */
  async request(): Promise<void> {
    if (this.banner.isBusy) return;
    console.log('[App] Usuario solicitó actualización');
    this.#refusedWorker = null;
    this.#begin('checking');
    // A worker that can't be told to take over has already ended in a failure.
    if (this.#activateWaitingWorker() || !this.banner.isBusy) return;
    if (!this.registration) {
      this.fail(
        'No se encontró el servicio de actualización. Recarga la página e inténtalo nuevamente.',
      );
      return;
    }
    if (this.#finish(this.#version)) return;
    this.#scheduleTimeout(
      'No fue posible preparar la nueva versión. Comprueba la conexión e inténtalo nuevamente.',
    );
    try {
      await this.registration.update();
    } catch (error) {
      console.warn('[App] Error buscando actualización:', error);
      if (!this.banner.isBusy) return;
      this.fail(
        'No fue posible descargar la nueva versión. Comprueba la conexión e inténtalo nuevamente.',
      );
    }
  }

  #begin(phase: 'checking' | 'activating'): void {
    this.#isRequested = true;
    markUpdatePending(this.#version);
    this.#controllerBefore = navigator.serviceWorker?.controller ?? null;
    this.banner.show(phase);
  }

  /** Whether there is a worker that can take over, and it was told to. */
  #activateWaitingWorker(worker = this.#worker ?? this.registration?.waiting ?? null): boolean {
    if (!worker || worker.state === 'redundant') return false;
    this.#worker = worker;
    if (worker.state === 'activated') {
      this.confirmActivatedWorker(worker);
      return true;
    }
    this.#followActivation(worker);
    if (worker.state === 'activating') {
      this.banner.show('activating');
      this.#scheduleTimeout();
      return true;
    }
    if (worker.state !== 'installed') return false;
    this.#begin('activating');
    this.#scheduleTimeout();
    try {
      worker.postMessage({ type: 'SKIP_WAITING' } satisfies WorkerMessage);
      return true;
    } catch {
      this.fail('No fue posible activar la nueva versión. Inténtalo nuevamente.');
      return false;
    }
  }

  #followActivation(worker: ServiceWorker): void {
    if (this.#followed.has(worker)) return;
    this.#followed.add(worker);
    worker.addEventListener('statechange', () => {
      if (worker.state === 'activated') this.confirmActivatedWorker(worker);
      if (worker.state === 'redundant') this.failInstallation();
    });
  }

  #scheduleTimeout(message = TOO_SLOW): void {
    clearTimeout(this.#timeout);
    this.#timeout = setTimeout(async () => {
      if (this.#isAccepted) return;
      const { controller } = navigator.serviceWorker;
      if (this.#controllerBefore && controller !== this.#controllerBefore) {
        this.confirmActivatedWorker(controller);
        return;
      }
      const version = await readWorkerVersion(this.registration?.active);
      if (!this.#finish(version) && !this.#isAccepted) this.fail(message);
    }, SW_UPDATE_TIMEOUT_MS);
  }

  /** Takes the release, once; false when there is nothing new to take. */
  #finish(version: string): boolean {
    if (this.#isAccepted || !isNewer(version)) return false;
    this.#isAccepted = true;
    clearTimeout(this.#timeout);
    this.#version = version;
    endUpdate();
    if (this.inBackground) {
      console.log('[App] Service Worker actualizado; la vista actual continúa sin reiniciarse.');
      this.settle();
      return true;
    }
    markUpdatePending(version);
    this.banner.show('reloading');
    console.log('[App] Service Worker actualizado, abriendo la nueva versión...');
    setTimeout(hardReloadApp, RELOAD_DELAY_MS, 'service-worker-update');
    return true;
  }
}
