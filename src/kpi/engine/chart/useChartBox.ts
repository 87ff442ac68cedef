import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { prefersReducedMotion } from '@/core/viewport/reducedMotion';

const ENTRANCE = { opacity: 0, transform: 'translateY(8px) scale(0.992)', duration: 380 };
const UPDATE = { opacity: 0.62, transform: 'translateY(3px) scale(0.996)', duration: 260 };

function move(box: HTMLElement, { duration, ...from }: typeof ENTRANCE): Animation | null {
  if (!box.animate || prefersReducedMotion()) return null;
  return box.animate([from, { opacity: 1, transform: 'none' }], {
    duration,
    easing: 'cubic-bezier(0.16, 1, 0.3, 1)',
  });
}

/** Measures the chart's outer box, and moves it when `motionSignature` says that it shows something else. */
export function useChartBox(motionSignature: string): {
  rootRef: RefObject<HTMLDivElement | null>;
  measuredWidth: number;
} {
  const rootRef = useRef<HTMLDivElement>(null);
  const shownSignature = useRef<string | null>(null);
  const [measuredWidth, setMeasuredWidth] = useState(0);

  useLayoutEffect(() => {
    const box = rootRef.current;
    if (!box) return;
    const measure = () => setMeasuredWidth(box.clientWidth);
    measure();
    if (typeof ResizeObserver === 'undefined') {
      window.addEventListener('resize', measure);
      return () => window.removeEventListener('resize', measure);
    }
    const observer = new ResizeObserver(measure);
    observer.observe(box);
    return () => observer.disconnect();
  }, []);

  useLayoutEffect(() => {
    const before = shownSignature.current;
    shownSignature.current = motionSignature;
    if (!rootRef.current || before === motionSignature) return;
    const animation = move(rootRef.current, before === null ? ENTRANCE : UPDATE);
    return () => animation?.cancel();
  }, [motionSignature]);

  return { rootRef, measuredWidth };
}
