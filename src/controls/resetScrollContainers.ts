/**
 * Selectors of the containers that are brought back to the top after a login and after focus changes on phones.
 * A screen that scrolls inside puts one of these classes on its scrolling element.
 */
const SCROLL_CONTAINER_SELECTORS: readonly string[] = [
  '#root > .container',
  '.app-container',
  '.main-container',
  '.admin-view-container',
  '.view-container',
  '.global-view-container',
  '.authenticated-mobile-landing',
  '.vendedor-screen-scroll',
  '.vendedor-dashboard-container',
  '.vendedor-ruta-container',
  '.vendedor-pedidos-scroll',
  '.mis-facturas-wrap',
  '.pedidos-view-root',
];

/** Scrolls the page and every listed container to the top left and drops the keyboard focus. */
export function resetScrollContainers(): void {
  if (typeof window === 'undefined' || typeof document === 'undefined') return;
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();

  const toTop: ScrollToOptions = { top: 0, left: 0, behavior: 'instant' };
  window.scrollTo(toTop);
  document.scrollingElement?.scrollTo?.(toTop);
  const containers = document.querySelectorAll(SCROLL_CONTAINER_SELECTORS.join(','));
  for (const element of [document.documentElement, document.body, ...containers]) {
    element.scrollTop = 0;
    element.scrollLeft = 0;
  }
}
