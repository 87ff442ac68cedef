import { useEffect } from 'react';
import { screenModuleLoaders } from '@/admin/registry/screenRegistry';
import type { ScreenId } from '@/shell/navigation/screenIds';

const IDLE_TIMEOUT = 2000;
const PAUSE_WITHOUT_IDLE_CALLBACKS = 250;

interface NetworkInformation {
  saveData?: boolean;
  effectiveType?: string;
}

/** Not every browser tells about its connection; without word it counts as good. */
function isConnectionSparing(): boolean {
  const { connection } = navigator as Navigator & { connection?: NetworkInformation };
  return Boolean(connection?.saveData) || /(^|-)2g$/.test(connection?.effectiveType ?? '');
}

/** Calls back when the browser has nothing better to do; gives the function that cancels it. */
function whenIdle(callback: () => void): () => void {
  if (typeof window.requestIdleCallback === 'function') {
    const handle = window.requestIdleCallback(callback, { timeout: IDLE_TIMEOUT });
    return () => window.cancelIdleCallback(handle);
  }
  const timer = setTimeout(callback, PAUSE_WITHOUT_IDLE_CALLBACKS);
  return () => clearTimeout(timer);
}

/** Fetches the screens' code one by one while the browser is idle; not at all on a slow or data-saving connection. */
export function useIdlePrefetch(screenIds: readonly ScreenId[]): void {
  // The list is made anew with every change of the roles, mostly with the same screens.
  const wanted = screenIds.join(' ');
  useEffect(() => {
    if (!wanted || isConnectionSparing()) return;
    const waiting = wanted.split(' ');
    let cancel = () => {};
    const fetchNext = () => {
      // A failed fetch is repeated when the user opens the screen.
      screenModuleLoaders[waiting.shift() ?? '']?.().catch(() => {});
      if (waiting.length) cancel = whenIdle(fetchNext);
    };
    cancel = whenIdle(fetchNext);
    return () => cancel();
  }, [wanted]);
}
