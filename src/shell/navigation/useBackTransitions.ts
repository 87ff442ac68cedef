import { type RefObject, useEffect, useRef } from 'react';
import { prefersReducedMotion } from '@/core/viewport/reducedMotion';

export interface BackTransitions {
  /** Slides the page away, then runs the action; a second call during the slide is dropped. */
  runWithBackTransition(action: () => void): void;
  /** Slides the new view in after a step back. */
  playEnterTransition(): void;
}

const SLIDE_OUT = 'transform 135ms cubic-bezier(0.4, 0, 1, 1), opacity 120ms ease';
const SLIDE_IN = 'transform 230ms cubic-bezier(0.22, 1, 0.36, 1), opacity 190ms ease';

// Milliseconds.
const ACTION_DELAY = 125;
const SLIDE_IN_END = 250;
/** A step back that leads nowhere must not block the next one. */
const LONGEST_STEP = 1100;

/** Everything that sliding and swiping set on the page. */
const SLIDE_STYLES = [
  'transition',
  'transform',
  'opacity',
  'border-radius',
  'box-shadow',
  'will-change',
] as const;

export function clearSlide(container: HTMLElement | null): void {
  for (const property of SLIDE_STYLES) container?.style.removeProperty(property);
}

/** A page that is moved; `x` in CSS pixels. */
export function placePage(
  container: HTMLElement,
  transition: string,
  x: number,
  opacity: number,
): void {
  container.style.transition = transition;
  container.style.transform = x ? `translate3d(${x}px, 0, 0)` : 'none';
  container.style.opacity = String(opacity);
}

export function useBackTransitions(input: {
  contenedor: RefObject<HTMLElement | null>;
  esMovil: boolean;
}): BackTransitions {
  const { contenedor, esMovil } = input;
  const isRunning = useRef(false);
  const timers = useRef(new Set<ReturnType<typeof setTimeout>>());
  const safetyTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const clearingTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const after = (delay: number, run: () => void) => {
    const timer = setTimeout(() => {
      timers.current.delete(timer);
      run();
    }, delay);
    timers.current.add(timer);
    return timer;
  };
  useEffect(() => {
    const pending = timers.current;
    return () => pending.forEach(clearTimeout);
  }, []);

  return {
    runWithBackTransition(action) {
      const container = contenedor.current;
      if (!esMovil || !container || prefersReducedMotion()) {
        action();
        return;
      }
      if (isRunning.current) return;
      isRunning.current = true;
      clearTimeout(clearingTimer.current);
      placePage(container, SLIDE_OUT, 0, 1);
      requestAnimationFrame(() => {
        if (isRunning.current) placePage(container, SLIDE_OUT, 26, 0.94);
      });
      after(ACTION_DELAY, action);
      safetyTimer.current = after(LONGEST_STEP, () => {
        isRunning.current = false;
        clearSlide(contenedor.current);
      });
    },
    playEnterTransition() {
      if (!isRunning.current) return;
      isRunning.current = false;
      clearTimeout(safetyTimer.current);
      requestAnimationFrame(() => {
        if (!contenedor.current) return;
        placePage(contenedor.current, 'none', -18, 0.965);
        requestAnimationFrame(() => {
          if (contenedor.current) placePage(contenedor.current, SLIDE_IN, 0, 1);
        });
      });
      clearingTimer.current = after(SLIDE_IN_END, () => clearSlide(contenedor.current));
    },
  };
}
