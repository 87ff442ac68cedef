import { buildSettings } from '@/core/cloud/buildSettings';
import {
  cacheFirst,
  networkFirst,
  networkFirstWithTimeout,
  networkOnly,
  type Strategy,
  serveAppShellNavigation,
} from '@/shell/worker/fetchStrategies';

const LIVE_HOST = /firebase|firestore|(^|\.)googleapis\.com$/;
const LOCAL_CLOUD_HOST =
  buildSettings.localCloud && new URL(buildSettings.localCloud.firestore).hostname;

/** Pages and files of their own beside the application. */
const OUTSIDE_THE_APP = /^\/(gmail-oauth-bridge\.html$|downloads\/)/;
const HASHED_BUILD_FILE = /^\/static\/(js|css)\/[^/]*\.[0-9a-f]{8,}\.(js|css)$/i;
const SCRIPT_OR_STYLE = /\.(js|css)$/i;
const STATIC_ASSET = /\.(png|jpe?g|gif|svg|ico|woff2?|ttf|eot)$/i;

function isDynamicApiRequest({ hostname, pathname }: URL, ownHost: string): boolean {
  if (pathname.includes('/__/auth/')) return true;
  // The application's own host may have such a name as well.
  return hostname !== ownHost && (LIVE_HOST.test(hostname) || hostname === LOCAL_CLOUD_HOST);
}

/** How the worker answers a request; null leaves it to the browser. */
export function strategyFor(
  { url, method, mode }: Pick<Request, 'url' | 'method' | 'mode'>,
  ownHost: string,
): Strategy | null {
  const address = new URL(url);
  const { protocol, hostname, pathname } = address;
  if (protocol === 'chrome-extension:' || method !== 'GET') return null;
  if (isDynamicApiRequest(address, ownHost)) {
    // The database listens in requests that last for minutes. Answered from here, each would keep the next release's
    // worker waiting.
    return navigator.onLine ? null : networkOnly;
  }
  if (hostname !== ownHost) return networkFirstWithTimeout;
  if (mode === 'navigate') {
    return OUTSIDE_THE_APP.test(pathname) ? null : serveAppShellNavigation;
  }
  if (HASHED_BUILD_FILE.test(pathname)) return cacheFirst;
  if (SCRIPT_OR_STYLE.test(pathname)) return networkFirstWithTimeout;
  return STATIC_ASSET.test(pathname) ? cacheFirst : networkFirst;
}
