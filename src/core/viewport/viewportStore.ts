/*
 * Keeps one window size for the components that use it and renders them again when it changes.
 * Browser events lead to `requestCheck`, which allows one pending frame; `checkSize` then measures
 * and notifies only if a side differs. The window listeners exist only while there are
 * subscribers.
 */
import { useSyncExternalStore } from 'react';

export interface ViewportSize {
  /** CSS pixels. */
  width: number;
  height: number;
}

const DEFAULT_SIZE: ViewportSize = { width: 1024, height: 768 };

function measureWindow(): ViewportSize {
  if (typeof window === 'undefined') return DEFAULT_SIZE;
  return {
    width: window.innerWidth || DEFAULT_SIZE.width,
    height: window.innerHeight || DEFAULT_SIZE.height,
  };
}

/** Replaced, never changed in place: while nothing changes it is the same record. */
let size = measureWindow();
let pendingFrame: number | null = null;
const subscribers = new Set<() => void>();

function checkSize() {
  pendingFrame = null;
  const measured = measureWindow();
  if (measured.width === size.width && measured.height === size.height) return;
  size = measured;
  // Goes through a copy, since a notified component may subscribe or unsubscribe during the loop.
  for (const notify of [...subscribers]) notify();
}

function requestCheck() {
  pendingFrame ??= requestAnimationFrame(checkSize);
}

function subscribe(notify: () => void): () => void {
  if (!subscribers.size) {
    window.addEventListener('resize', requestCheck, { passive: true });
    window.addEventListener('orientationchange', requestCheck, { passive: true });
    window.visualViewport?.addEventListener('resize', requestCheck, { passive: true });
  }
  subscribers.add(notify);
  // The window may have changed while nobody listened, so each new subscriber asks for a fresh
  // measurement.
  requestCheck();
  return () => {
    subscribers.delete(notify);
    if (subscribers.size) return;
    window.removeEventListener('resize', requestCheck);
    window.removeEventListener('orientationchange', requestCheck);
    window.visualViewport?.removeEventListener('resize', requestCheck);
    if (pendingFrame !== null) cancelAnimationFrame(pendingFrame);
    // Must return to null: `requestCheck` would take an old id for a pending frame and never ask
    // again.
    pendingFrame = null;
  };
}

export function useViewportSize(): ViewportSize {
  return useSyncExternalStore(
    subscribe,
    () => size,
    () => DEFAULT_SIZE,
  );
}

/** Whether the window is narrower than the breakpoint (768 px when not given). */
export function useIsMobile(breakpoint = 768): boolean {
  // The snapshot is a boolean, so going from 900 to 800 px renders nothing; crossing 768 does.
  return useSyncExternalStore(
    subscribe,
    () => size.width < breakpoint,
    () => DEFAULT_SIZE.width < breakpoint,
  );
}
