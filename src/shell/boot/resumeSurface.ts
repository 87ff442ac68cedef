import '@/shell/boot/windowHooks';

const GROUND = '#f8fafc';

/**
 * The brand cover: on the page from the start until the application is there, and whenever the page isn't seen, so that
 * neither the task switcher nor a page that wakes up shows an old or a white view.
 */
export function installResumeSurface(): void {
  const surface = document.getElementById('app-resume-surface');
  if (!surface) return;
  // A page that opens in the background was never hidden, and still has to be uncovered when it is seen.
  let isSuspended = document.hidden;
  let hideFrame = 0;

  const show = () => {
    cancelAnimationFrame(hideFrame);
    hideFrame = 0;
    surface.classList.remove('is-hidden');
    surface.setAttribute('aria-hidden', 'false');
    document.documentElement.style.background = GROUND;
    document.body.style.background = GROUND;
  };

  const hide = () => {
    surface.classList.remove('is-stalled');
    surface.classList.add('is-hidden');
    surface.setAttribute('aria-hidden', 'true');
  };

  const mayHide = () => window._appLoaded === true && !document.hidden;

  /** Two frames later the application has been painted below. */
  const hideAfterPaint = () => {
    if (!mayHide()) return;
    cancelAnimationFrame(hideFrame);
    hideFrame = requestAnimationFrame(() => {
      hideFrame = requestAnimationFrame(() => {
        hideFrame = 0;
        if (mayHide()) hide();
      });
    });
  };

  const suspend = () => {
    isSuspended = true;
    show();
    // Lays the cover out now: the page may be frozen before its next frame.
    surface.getBoundingClientRect();
  };

  const resume = () => {
    if (!isSuspended) return;
    isSuspended = false;
    hideAfterPaint();
  };

  window.hideSplash = () => {
    window._appLoaded = true;
    window.stopAppBootWatchdog?.();
    hideAfterPaint();
  };
  window.showSplash = () => {
    window._appLoaded = false;
    show();
  };

  const passive = { passive: true };
  document.addEventListener(
    'visibilitychange',
    () => (document.hidden ? suspend() : resume()),
    passive,
  );
  window.addEventListener('pagehide', suspend, passive);
  window.addEventListener('pageshow', resume, passive);
  document.addEventListener('freeze', suspend, passive);
  document.addEventListener('resume', resume, passive);
}
