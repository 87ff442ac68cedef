import { useLayoutEffect } from 'react';
import '@/shell/boot/windowHooks';

/**
 * Draws nothing; tells the page in the next frame that the content beside it is on screen. Give it a new key to tell
 * it again.
 */
export function SplashDoneMarker() {
  useLayoutEffect(() => {
    const frame = requestAnimationFrame(() => window.hideSplash?.());
    return () => cancelAnimationFrame(frame);
  }, []);
  return null;
}
