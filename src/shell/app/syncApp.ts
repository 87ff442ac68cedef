/*
 * Updates the service workers and deletes the caches side by side, then loads the start page anew.
 * A step that fails is logged and doesn't hold back the restart.
 */
import { showErrorAlert } from '@/core/messages/alertService';

async function updateWorkers(): Promise<void> {
  if (!('serviceWorker' in navigator)) return;
  const registrations = await navigator.serviceWorker.getRegistrations();
  await Promise.all(registrations.map((registration) => registration.update()));
}

async function deleteCaches(): Promise<void> {
  if (!('caches' in window)) return;
  const names = await caches.keys();
  await Promise.all(names.map((name) => caches.delete(name)));
}

/** Renews the installed application and restarts the page. */
export async function onSyncApp(): Promise<void> {
  // Comes before the deletion, since without a connection the emptied caches couldn't be filled
  // again.
  if (!navigator.onLine) {
    showErrorAlert('SIN_INTERNET', [
      'No tienes conexión. Conéctate a internet para actualizar la aplicación.',
    ]);
    return;
  }
  for (const outcome of await Promise.allSettled([updateWorkers(), deleteCaches()])) {
    if (outcome.status === 'fulfilled') continue;
    console.warn('[Sync] No fue posible renovar toda la cache de la aplicacion:', outcome.reason);
  }
  // The time makes the address a new one; setUpPage takes the parameter off again after loading.
  window.location.replace(`${window.location.origin}/?t=${Date.now()}`);
}
