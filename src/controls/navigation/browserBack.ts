/**
 * Cancelable window event without detail by which a screen asks for one step back; the App cancels it and goes back.
 */
export const ADMIN_REQUEST_BROWSER_BACK = 'admin:request-browser-back';

/** Sends the event and goes back in the browser history itself when nobody cancelled it. */
export function requestBrowserBack(): void {
  const request = new CustomEvent(ADMIN_REQUEST_BROWSER_BACK, { cancelable: true });
  if (window.dispatchEvent(request)) history.back();
}
