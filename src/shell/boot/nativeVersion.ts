/*
 * Looks for another published release from within a native shell and puts a button on the page
 * when it finds one. A timer and three page events lead to the same check, which keeps a running
 * flag and a start time so that a burst of events costs one request. The open page stays as it is
 * until somebody presses the button, which starts a hard reload.
 */
import { isNativeShell } from '@/core/cloud/nativeShell';
import {
  CANONICAL_APP_ORIGIN,
  hardReloadApp,
  shouldPreferCanonicalNativeOrigin,
} from '@/shell/boot/hardReload';
import { fetchPublishedVersion } from '@/shell/boot/publishedVersion';
import { APP_VERSION } from '@/shell/boot/release';

const NATIVE_VERSION_MIN_INTERVAL_MS = 15_000;
const FIRST_CHECK_MS = 1800;

function showPill(): void {
  // The element's id is the memory here: later checks that find a release don't add a second
  // button.
  if (document.getElementById('native-update-pill')) return;
  const pill = document.createElement('button');
  pill.id = 'native-update-pill';
  pill.type = 'button';
  pill.textContent = 'Nueva version disponible · Actualizar';
  pill.addEventListener('click', () => {
    pill.textContent = 'Actualizando app...';
    hardReloadApp('native-version-accepted');
  });
  document.body.append(pill);
}

/** Inside a native shell without background workers the page itself looks for another release. */
export function startNativeVersionChecks(): void {
  if (!isNativeShell() || shouldPreferCanonicalNativeOrigin() || 'serviceWorker' in navigator) {
    return;
  }
  let isChecking = false;
  // Minus infinity lets the first check pass, whatever the clock says.
  let lastStart = Number.NEGATIVE_INFINITY;

  async function check(reason: string): Promise<void> {
    if (isChecking || Date.now() - lastStart < NATIVE_VERSION_MIN_INTERVAL_MS) return;
    isChecking = true;
    // Counted from the start and set before the request, so a failed check also waits 15 s before
    // the next.
    lastStart = Date.now();
    try {
      const address = `${CANONICAL_APP_ORIGIN}/version.json?_=${lastStart}`;
      const version = await fetchPublishedVersion(address);
      if (version && version !== APP_VERSION) {
        console.log(
          '[App] Nueva version nativa detectada:',
          version,
          'actual:',
          APP_VERSION,
          'motivo:',
          reason,
        );
        showPill();
      }
    } catch (error) {
      console.warn('[App] No se pudo verificar version nativa:', error);
    }
    // Reached after a failure too, since the catch above swallows the error; otherwise one lost
    // request would end the checks.
    isChecking = false;
  }

  setTimeout(check, FIRST_CHECK_MS, 'initial');
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) check('visibilitychange');
  });
  window.addEventListener('focus', () => check('focus'));
  window.addEventListener('pageshow', () => check('pageshow'));
}
