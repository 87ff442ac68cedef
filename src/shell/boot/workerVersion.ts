import type { WorkerMessage } from '@/shell/worker/releaseFiles';

const REPLY_WAIT_MS = 1500;

/** The release that a background worker says it is; "" when it doesn't tell. */
export function readWorkerVersion(worker: ServiceWorker | null | undefined): Promise<string> {
  if (!worker || typeof MessageChannel === 'undefined') return Promise.resolve('');
  return new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    const answer = (version: unknown) => {
      clearTimeout(timer);
      port1.close();
      resolve(String(version ?? ''));
    };
    const timer = setTimeout(answer, REPLY_WAIT_MS, '');
    port1.onmessage = ({ data }) => answer(data?.version);
    try {
      worker.postMessage({ type: 'GET_VERSION' } satisfies WorkerMessage, [port2]);
    } catch {
      answer('');
    }
  });
}
