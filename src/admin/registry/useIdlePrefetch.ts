import { useEffect } from 'react';
import { screenModuleLoaders } from '@/admin/registry/screenRegistry';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { whenIdle } from '@/core/time/whenIdle';

// Milliseconds.
const LONGEST_WAIT = 2000;
const PAUSE_WITHOUT_IDLE = 250;

interface NetworkInformation {
  saveData?: boolean;
  effectiveType?: string;
}

/** Not every browser tells about its connection; without word it counts as good. */
function isConnectionSparing(): boolean {
  const { connection } = navigator as Navigator & { connection?: NetworkInformation };
  return Boolean(connection?.saveData) || /(^|-)2g$/.test(connection?.effectiveType ?? '');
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
      if (waiting.length) cancel = whenIdle(fetchNext, LONGEST_WAIT, PAUSE_WITHOUT_IDLE);
    };
    cancel = whenIdle(fetchNext, LONGEST_WAIT, PAUSE_WITHOUT_IDLE);
    return () => cancel();
  }, [wanted]);
}
