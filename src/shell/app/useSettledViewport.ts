import { useEffect } from 'react';
import { resetScrollContainers } from '@/controls/resetScrollContainers';

/** Milliseconds after a login at which phones may still move the page, while their keyboard goes away. */
const LATE_MOVES = [80, 180, 320, 520, 800, 1200];
const SETTLED = 1250;

/** Brings the page to its top left, now and again in the next frame; gives the function that cancels the latter. */
function createReset() {
  let frame = 0;
  const cancel = () => cancelAnimationFrame(frame);
  const inNextFrame = () => {
    cancel();
    frame = requestAnimationFrame(resetScrollContainers);
  };
  const nowAndInNextFrame = () => {
    resetScrollContainers();
    inNextFrame();
  };
  return { cancel, inNextFrame, nowAndInNextFrame };
}

/** Whoever does one of these uses the home: from then on it moves only by hand, and keeps its focus. */
const SIGNS_OF_USE = ['pointerdown', 'touchstart', 'wheel', 'keydown', 'focusin'];

/** After a login or a restored session the home starts at its top. */
export function useSettledViewport(userId: string | undefined): void {
  useEffect(() => {
    if (!userId) return;
    const reset = createReset();
    const settle = reset.nowAndInNextFrame;
    const settling = new AbortController();
    const { signal } = settling;
    const timers = LATE_MOVES.map((delay) => setTimeout(settle, delay));
    const finish = () => {
      settling.abort();
      timers.forEach(clearTimeout);
      reset.cancel();
    };
    timers.push(setTimeout(finish, SETTLED));
    settle();
    window.visualViewport?.addEventListener('resize', settle, { signal });
    window.addEventListener('orientationchange', settle, { signal });
    for (const sign of SIGNS_OF_USE) {
      window.addEventListener(sign, finish, { signal, capture: true, passive: true });
    }
    return finish;
  }, [userId]);
}

/** A page that comes back from the background starts at its top; for the seller's first screen on a phone. */
export function useTopAfterReturn(active: boolean): void {
  useEffect(() => {
    if (!active) return;
    const reset = createReset();
    const onVisible = () => {
      if (document.visibilityState === 'visible') reset.inNextFrame();
    };
    window.addEventListener('pageshow', reset.inNextFrame);
    window.addEventListener('focus', reset.inNextFrame);
    document.addEventListener('visibilitychange', onVisible);
    return () => {
      window.removeEventListener('pageshow', reset.inNextFrame);
      window.removeEventListener('focus', reset.inNextFrame);
      document.removeEventListener('visibilitychange', onVisible);
      reset.cancel();
    };
  }, [active]);
}
