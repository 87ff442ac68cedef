import { useEffect, useState } from 'react';
import { readTabItem, writeTabItem } from '@/admin/home/tabStorage';
import { isAndroidDevice } from '@/core/cloud/nativeShell';

const WARM = 'admin-dashboard:sections-warm';

// Milliseconds.
const ANDROID_PAUSE = 900;
const LONGEST_WAIT_FOR_IDLE = 400;
const PAUSE_WITHOUT_IDLE = 180;

const isWide = () => window.innerWidth > 768;
const isWarm = () => readTabItem(WARM) === '1';

/** Calls `show` at once or when the browser has time; gives the function that calls it off. */
function scheduleSection(show: () => void): () => void {
  const wasWarm = isWarm();
  writeTabItem(WARM, '1');
  const after = (delay: number) => {
    const timer = setTimeout(show, delay);
    return () => clearTimeout(timer);
  };
  if (!isWide() && isAndroidDevice()) return after(ANDROID_PAUSE);
  if (!isWide() || wasWarm) {
    show();
    return () => {};
  }
  // Some browsers have no idle callbacks.
  if (typeof requestIdleCallback !== 'function') return after(PAUSE_WITHOUT_IDLE);
  const idle = requestIdleCallback(show, { timeout: LONGEST_WAIT_FOR_IDLE });
  return () => cancelIdleCallback(idle);
}

/** Whether the part of the home that may come last is to be drawn. */
export function useDeferredSection(): boolean {
  const [isShown, setIsShown] = useState(() => isWide() && isWarm());
  useEffect(() => scheduleSection(() => setIsShown(true)), []);
  return isShown;
}
