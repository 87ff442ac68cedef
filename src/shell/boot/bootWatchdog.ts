/*
 * Counts down the visible time of a start and, when it runs out before the application has loaded,
 * reveals the recovery surface. The countdown runs in slices: hiding the page ends one and keeps
 * the rest, showing it starts the next.
 */
import '@/shell/boot/windowHooks';

/** Milliseconds of visible time that the application may take to be ready. */
const APP_BOOT_STALL_MS = 20_000;

/** Offers a retry when the application isn't ready in time; time in the background doesn't count. */
export function startBootWatchdog(): void {
  const surface = document.getElementById('app-resume-surface');
  let remaining = APP_BOOT_STALL_MS;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let sliceStart = 0;

  const offerRecovery = () => {
    if (window._appLoaded) return;
    surface?.classList.add('is-stalled');
    surface?.setAttribute('aria-hidden', 'false');
  };

  const resume = () => {
    // Several events can report the same return; a running timer means the slice has already
    // begun.
    if (window._appLoaded || document.hidden || timer !== undefined) return;
    if (remaining <= 0) {
      offerRecovery();
      return;
    }
    sliceStart = performance.now();
    timer = setTimeout(() => {
      timer = undefined;
      // If the page is hidden at this moment, the next `resume` finds nothing left and offers the
      // retry at once.
      remaining = 0;
      if (!document.hidden) offerRecovery();
    }, remaining);
  };

  const pause = () => {
    if (timer === undefined) return;
    clearTimeout(timer);
    timer = undefined;
    // Hidden after 5 seconds, 15,000 ms remain for the next slice.
    remaining = Math.max(0, remaining - (performance.now() - sliceStart));
  };

  const followVisibility = () => (document.hidden ? pause() : resume());

  window.stopAppBootWatchdog = () => {
    pause();
    document.removeEventListener('visibilitychange', followVisibility);
    window.removeEventListener('pagehide', pause);
    window.removeEventListener('pageshow', resume);
  };

  document.addEventListener('visibilitychange', followVisibility);
  window.addEventListener('pagehide', pause);
  window.addEventListener('pageshow', resume);
  resume();
}
