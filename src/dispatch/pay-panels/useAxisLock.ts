import { type TouchEvent, type UIEvent, useRef } from 'react';

/** Pixels of movement that decide between sideways and up or down. */
const DECIDES_AT = 8;

interface Gesture {
  x: number;
  y: number;
  scrollLeft: number;
  scrollTop: number;
  /** The position that stays as it was when the finger came down. */
  held?: 'scrollLeft' | 'scrollTop';
}

/**
 * Lets a finger scroll a wide and long table along one axis at a time. Spread the answer on what scrolls. Browsers
 * read `touch-action` only when a gesture begins, so the other axis is put back instead.
 */
export function useAxisLock() {
  const gesture = useRef<Gesture | null>(null);
  const release = () => {
    gesture.current = null;
  };
  return {
    onTouchStart({ touches, currentTarget: { scrollLeft, scrollTop } }: TouchEvent) {
      const finger = touches[0];
      gesture.current = finger
        ? { x: finger.clientX, y: finger.clientY, scrollLeft, scrollTop }
        : null;
    },
    onTouchMove({ touches }: TouchEvent) {
      const [finger, start] = [touches[0], gesture.current];
      if (!finger || !start || start.held) return;
      const x = Math.abs(finger.clientX - start.x);
      const y = Math.abs(finger.clientY - start.y);
      if (Math.max(x, y) < DECIDES_AT) return;
      gesture.current = { ...start, held: x > y ? 'scrollTop' : 'scrollLeft' };
    },
    onScroll({ currentTarget }: UIEvent) {
      const start = gesture.current;
      if (start?.held) currentTarget[start.held] = start[start.held];
    },
    onTouchEnd: release,
    onTouchCancel: release,
  };
}
