import { ownsCache } from '@/core/cloud/cacheOwner';
import { showWarningAlert } from '@/core/messages/alertService';
import { readStoredSession } from '@/core/users/sessionRecord';

/** Milliseconds after which a write counts as waiting for the signal. */
const LONGEST_SENDING = 10_000;

const unsent = new Set<Promise<void>>();
let isTold = false;

/** Once somebody has signed out nothing is sent any more, and the page has to start anew. */
const askFirst = (event: BeforeUnloadEvent) => {
  if (readStoredSession()) event.preventDefault();
};

function tellOnce(): void {
  if (isTold) return;
  isTold = true;
  showWarningAlert(
    'No hay señal y la aplicación también está abierta en otra pestaña. Lo que guardaste aquí aún no se ha enviado: no cierres esta pestaña hasta que vuelva la señal.',
  );
}

/** Where another tab keeps the device's cache, what waits here ends with the page. Nobody shall close it unaware. */
export function guardUntilSent(sending: Promise<void>): void {
  if (ownsCache) return;
  unsent.add(sending);
  window.addEventListener('beforeunload', askFirst);
  const telling = setTimeout(tellOnce, LONGEST_SENDING);
  const settle = () => {
    clearTimeout(telling);
    unsent.delete(sending);
    if (!unsent.size) window.removeEventListener('beforeunload', askFirst);
  };
  sending.then(settle, settle);
}
