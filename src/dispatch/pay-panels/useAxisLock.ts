import { type TouchEvent, useRef, useState } from 'react';

/** Pixels of movement that decide between sideways and up or down. */
const DECIDES_AT = 8;

/** Lets a finger scroll a wide and long table along one axis at a time. Spread the answer on what scrolls. */
export function useAxisLock() {
  const start = useRef<{ x: number; y: number } | null>(null);
  const [touchAction, setTouchAction] = useState<'pan-x' | 'pan-y'>();
  const release = () => {
    start.current = null;
    setTouchAction(undefined);
  };
  return {
    style: { touchAction },
    onTouchStart({ touches }: TouchEvent) {
      const finger = touches[0];
      setTouchAction(undefined);
      start.current = finger ? { x: finger.clientX, y: finger.clientY } : null;
    },
    onTouchMove({ touches }: TouchEvent) {
      const finger = touches[0];
      if (!finger || !start.current) return;
      const x = Math.abs(finger.clientX - start.current.x);
      const y = Math.abs(finger.clientY - start.current.y);
      if (Math.max(x, y) < DECIDES_AT) return;
      start.current = null;
      setTouchAction(x > y ? 'pan-x' : 'pan-y');
    },
    onTouchEnd: release,
    onTouchCancel: release,
  };
}
