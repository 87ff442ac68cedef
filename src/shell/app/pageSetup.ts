import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import { getDefaultMessages } from '@/core/messages/messageCatalog';

/** What reloads and updates add to the address so that no cache answers. */
const RELOAD_PARAMETERS = ['t', '_force_update', '_swu'];
const APP_ICON = '/logo192.png';
const APP_TITLE = 'Quorvel App';

function showBrowserAlert(message?: unknown): void {
  const text = String(message ?? '');
  const key = text.length < 50 ? text.toUpperCase().replace(/[^A-Z0-9]/g, '_') : '';
  if (key && Object.hasOwn(getDefaultMessages(), key)) showWarningAlert(key);
  else showErrorAlert(text || 'ALERTA');
}

/** `alert` shows the application's own dialog; `confirm` has to answer at once and stays the browser's. */
function replaceBrowserDialogs(): () => void {
  const { alert, confirm } = window;
  window.alert = showBrowserAlert;
  window.confirm = (message) => confirm.call(window, message || '¿Desea continuar?');
  return () => {
    window.alert = alert;
    window.confirm = confirm;
  };
}

function cleanAddress(): void {
  const address = new URL(window.location.href);
  if (!RELOAD_PARAMETERS.some((name) => address.searchParams.has(name))) return;
  for (const name of RELOAD_PARAMETERS) address.searchParams.delete(name);
  window.history.replaceState({}, document.title, address.pathname + address.search);
}

function nameThePage(): void {
  let icon = document.querySelector<HTMLLinkElement>('link[rel*="icon"]');
  if (!icon) {
    icon = document.createElement('link');
    icon.rel = 'icon';
    document.head.append(icon);
  }
  icon.href = APP_ICON;
  document.title = APP_TITLE;
}

/** What the whole client expects of the page that it runs in; gives the function that takes it back. */
export function setUpPage(): () => void {
  const restoreDialogs = replaceBrowserDialogs();
  cleanAddress();
  nameThePage();
  const { scrollRestoration } = window.history;
  window.history.scrollRestoration = 'manual';
  return () => {
    restoreDialogs();
    window.history.scrollRestoration = scrollRestoration;
  };
}
