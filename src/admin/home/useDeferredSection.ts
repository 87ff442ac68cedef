import { useEffect, useState } from 'react';
import { isAndroidDevice } from '@/core/cloud/nativeShell';
import { readTabItem, writeTabItem } from '@/core/storage/tabStorage';
import { whenIdle } from '@/core/time/whenIdle';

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
  if (!isWide() && isAndroidDevice()) {
    const timer = setTimeout(show, ANDROID_PAUSE);
    return () => clearTimeout(timer);
  }
  if (!isWide() || wasWarm) {
    show();
    return () => {};
  }
  return whenIdle(show, LONGEST_WAIT_FOR_IDLE, PAUSE_WITHOUT_IDLE);
}

/** Whether the part of the home that may come last is to be drawn. */
export function useDeferredSection(): boolean {
  const [isShown, setIsShown] = useState(() => isWide() && isWarm());
  useEffect(() => scheduleSection(() => setIsShown(true)), []);
  return isShown;
}
