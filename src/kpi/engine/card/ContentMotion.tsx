/*
 * Animates a wrapper around the card's content, comparing the signature with the last one drawn to
 * choose between entrance, change and no motion.
 */
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { prefersReducedMotion } from '@/core/viewport/reducedMotion';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';

/**
 * Starting opacity, pixels below the final place, and milliseconds.
 */
const ENTRANCE = { opacity: 0, drop: 7, duration: 320 };
const CHANGE = { opacity: 0.58, drop: 3, duration: 220 };

/** Fades its content in, and stirs it whenever the signature changes. */
export function ContentMotion({ signature, children }: { signature: string; children: ReactNode }) {
  const box = useRef<HTMLDivElement>(null);
  // Null until the first draw, which is how the entrance is told from a change.
  const shown = useRef<string | null>(null);

  // A layout effect runs before the browser paints, so the content doesn't flash at full strength
  // before fading in.
  useLayoutEffect(() => {
    const previous = shown.current;
    shown.current = signature;
    if (previous === signature || prefersReducedMotion()) return;
    const { opacity, drop, duration } = previous === null ? ENTRANCE : CHANGE;
    // Where the browser has no `animate`, the content simply appears.
    const motion = box.current?.animate?.(
      { opacity: [opacity, 1], transform: [`translateY(${drop}px)`, 'none'] },
      { duration, easing: 'cubic-bezier(0.16, 1, 0.3, 1)' },
    );
    return () => motion?.cancel();
  }, [signature]);

  return (
    <div ref={box} className={`kpi-native-content-motion ${shared.motion}`}>
      {children}
    </div>
  );
}
