import { ACTIVE_APP_CACHE_NAME } from '@/shell/boot/release';

async function updateWorker(): Promise<void> {
  try {
    const registration = await navigator.serviceWorker?.getRegistration();
    await registration?.update();
  } catch {
    // The page can start again with the worker that is there.
  }
}

/** Replaces the page from which the background worker starts the application. */
async function renewPage(): Promise<void> {
  const page = await fetch('/index.html', { cache: 'reload', credentials: 'same-origin' });
  if (!page.ok) throw new Error('No fue posible renovar el App Shell.');
  if (!('caches' in window)) return;
  const cache = await caches.open(ACTIVE_APP_CACHE_NAME);
  await cache.put('/index.html', page);
}

/** "Reintentar" on the cover of an application that doesn't get ready. */
export function offerRetry(): void {
  const button = document.getElementById('app-resume-retry') as HTMLButtonElement | null;
  const message = document.getElementById('app-resume-recovery-message');
  if (!button || !message) return;

  button.addEventListener('click', async () => {
    if (!navigator.onLine) {
      message.textContent = 'Sin conexión. Revisa tu internet e intenta nuevamente.';
      return;
    }
    button.disabled = true;
    message.textContent = 'Actualizando la aplicación…';
    try {
      await Promise.all([updateWorker(), renewPage()]);
      window.location.reload();
    } catch (error) {
      console.warn('[App] No fue posible recuperar el arranque:', error);
      message.textContent = 'No pudimos actualizar. Verifica tu conexión e intenta nuevamente.';
      button.disabled = false;
    }
  });
}
