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

/** After a login or a restored session the home starts at its top. */
export function useSettledViewport(userId: string | undefined): void {
  useEffect(() => {
    if (!userId) return;
    const reset = createReset();
    const settle = reset.nowAndInNextFrame;
    const stopListening = () => {
      window.visualViewport?.removeEventListener('resize', settle);
      window.removeEventListener('orientationchange', settle);
    };
    settle();
    window.visualViewport?.addEventListener('resize', settle);
    window.addEventListener('orientationchange', settle);
    const timers = [
      ...LATE_MOVES.map((delay) => setTimeout(settle, delay)),
      setTimeout(stopListening, SETTLED),
    ];
    return () => {
      timers.forEach(clearTimeout);
      stopListening();
      reset.cancel();
    };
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
