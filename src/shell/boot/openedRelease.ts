import { APP_VERSION } from '@/shell/boot/release';
import { endUpdate, markUpdateCompleted } from '@/shell/boot/updateMarkers';

const RETRY_PARAMETERS = ['_appv', '_app_retry'];
const OPENED_RELEASE_KEY = 'app_version';

/** Earlier releases loaded the page anew with parameters in its address. */
export function removeRetryParameters(): void {
  try {
    const address = new URL(window.location.href);
    if (!RETRY_PARAMETERS.some((name) => address.searchParams.has(name))) return;
    for (const name of RETRY_PARAMETERS) address.searchParams.delete(name);
    const { pathname, search, hash } = address;
    window.history.replaceState(window.history.state, '', pathname + search + hash);
  } catch (error) {
    console.warn('[App] No fue posible limpiar parámetros antiguos de actualización:', error);
  }
}

/** The first start of another release than last time is to say that the update is complete. */
export function recordOpenedRelease(): void {
  try {
    const before = localStorage.getItem(OPENED_RELEASE_KEY);
    if (before === APP_VERSION) return;
    console.log('[App] Nueva versión abierta:', APP_VERSION);
    if (before) {
      markUpdateCompleted(APP_VERSION);
      endUpdate();
    }
    localStorage.setItem(OPENED_RELEASE_KEY, APP_VERSION);
  } catch {
    // Without storage nothing is known of earlier starts.
  }
}
