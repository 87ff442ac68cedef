// The background worker: keeps each release complete on the device, so that the application starts without a network.
import { strategyFor } from '@/shell/worker/fetchRoutes';
import { cleanupOldAppCaches, precacheCurrentVersion } from '@/shell/worker/releaseCaches';
import type { WorkerMessage } from '@/shell/worker/releaseFiles';

// A page's types know nothing of a worker's own events.
interface LifetimeEvent extends Event {
  /** Keeps the worker alive until the work is done. */
  waitUntil(work: Promise<unknown>): void;
}
interface PageMessageEvent extends LifetimeEvent {
  readonly data: unknown;
  readonly ports: readonly MessagePort[];
  readonly source: { postMessage(message: WorkerMessage): void } | null;
}
interface FetchEvent extends LifetimeEvent {
  readonly request: Request;
  respondWith(response: Promise<Response>): void;
}
interface WorkerScope {
  readonly location: Location;
  skipWaiting(): Promise<void>;
  addEventListener(type: 'install' | 'activate', listen: (event: LifetimeEvent) => void): void;
  addEventListener(type: 'message', listen: (event: PageMessageEvent) => void): void;
  addEventListener(type: 'fetch', listen: (event: FetchEvent) => void): void;
}
const worker = globalThis as unknown as WorkerScope;

worker.addEventListener('install', (event) => {
  event.waitUntil(precacheCurrentVersion().then(() => worker.skipWaiting()));
});

worker.addEventListener('activate', (event) => event.waitUntil(cleanupOldAppCaches()));

worker.addEventListener('fetch', (event) => {
  const strategy = strategyFor(event.request, worker.location.hostname);
  if (strategy) event.respondWith(strategy(event.request));
});

worker.addEventListener('message', (event) => {
  const message = event.data as Partial<WorkerMessage> | null;
  if (message?.type === 'SKIP_WAITING') event.waitUntil(worker.skipWaiting());
  if (message?.type === 'GET_VERSION') {
    // Pages learn of releases from /version.json; a named one would interrupt the open view.
    const answer: WorkerMessage = { type: 'SW_VERSION', version: '' };
    (event.ports[0] ?? event.source)?.postMessage(answer);
  }
});
