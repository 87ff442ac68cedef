import { type RefObject, useEffect, useEffectEvent } from 'react';
import { clearSlide, placePage } from '@/shell/navigation/useBackTransitions';

export interface EdgeSwipeBackInput {
  contenedor: RefObject<HTMLElement | null>;
  esMovil: boolean;
  rolSesion: string | null;
  adminActivo: boolean;
  mapaAbierto: boolean;
  adminPuedeRetroceder: boolean;
  campoPuedeRetroceder: boolean;
  bloqueoGesto: RefObject<boolean>;
  requestGestureBack(): boolean;
}

const SPRING_BACK =
  'transform 220ms cubic-bezier(0.22, 1, 0.36, 1), opacity 180ms ease, border-radius 220ms ease, box-shadow 220ms ease';
/** Milliseconds until the page has sprung back. */
const SPRING_BACK_END = 240;

const NOT_FOR_SWIPES =
  'input, textarea, select, button, a, [role="button"], [data-no-edge-back="true"], .no-edge-back';

/** iPhones and iPads go back by themselves; an iPad may call itself a Mac. */
const isIos = () =>
  /ipad|iphone|ipod/i.test(navigator.userAgent) ||
  (navigator.platform === 'MacIntel' && navigator.maxTouchPoints > 1);

interface Swipe {
  axis: 'pending' | 'horizontal';
  startX: number;
  startY: number;
  lastX: number;
  lastY: number;
  startedAt: number;
}

/** Far enough, or short and fast; CSS pixels and milliseconds. */
function goesBack({ axis, startX, startY, lastX, lastY, startedAt }: Swipe, now: number): boolean {
  const duration = now - startedAt;
  const right = lastX - startX;
  const drift = Math.abs(lastY - startY);
  const speed = duration ? right / duration : 0;
  return (
    axis === 'horizontal' &&
    duration <= 1000 &&
    drift <= Math.max(70, 0.65 * right) &&
    (right >= 56 || (right >= 36 && speed >= 0.32))
  );
}

/**
 * A swipe from the left edge goes one view back on Android phones. It never starts on a control or inside an
 * element with `data-no-edge-back="true"` or the class `no-edge-back`: put one on everything that is dragged sideways.
 */
export function useEdgeSwipeBack(input: EdgeSwipeBackInput): void {
  const { contenedor, esMovil, rolSesion, mapaAbierto } = input;
  const isOn = esMovil && rolSesion !== null;
  const canGoBack = input.adminActivo
    ? mapaAbierto || input.adminPuedeRetroceder
    : mapaAbierto || input.campoPuedeRetroceder;
  const mayStart = useEffectEvent(() => canGoBack && !input.bloqueoGesto.current);
  const requestBack = useEffectEvent(() => input.requestGestureBack());

  useEffect(() => {
    if (!isOn || isIos()) return;
    const edge = Math.min(64, Math.max(48, 0.16 * window.innerWidth));
    let swipe: Swipe | null = null;
    let clearing: ReturnType<typeof setTimeout> | undefined;

    const springBack = () => {
      if (!swipe) return;
      swipe = null;
      const container = contenedor.current;
      if (!container) return;
      requestAnimationFrame(() => {
        container.style.transition = SPRING_BACK;
        requestAnimationFrame(() => placePage(container, SPRING_BACK, 0, 1));
      });
      clearing = setTimeout(() => clearSlide(container), SPRING_BACK_END);
    };
    const onStart = ({ touches, target }: TouchEvent) => {
      const [touch] = touches;
      if (!touch || touches.length > 1 || touch.clientX > edge || !mayStart()) return;
      if (target instanceof Element && target.closest(NOT_FOR_SWIPES)) return;
      clearTimeout(clearing);
      clearSlide(contenedor.current);
      const { clientX: x, clientY: y } = touch;
      const startedAt = performance.now();
      swipe = { axis: 'pending', startX: x, startY: y, lastX: x, lastY: y, startedAt };
    };
    const onMove = (event: TouchEvent) => {
      const [touch] = event.touches;
      if (!swipe || !touch) return;
      if (event.touches.length > 1) {
        springBack();
        return;
      }
      swipe.lastX = touch.clientX;
      swipe.lastY = touch.clientY;
      const right = swipe.lastX - swipe.startX;
      const drift = Math.abs(swipe.lastY - swipe.startY);
      if (right < -8) {
        springBack();
        return;
      }
      if (swipe.axis === 'pending') {
        if (Math.max(Math.abs(right), drift) < 7) return;
        if (right <= 0 || right < 0.85 * drift) {
          springBack();
          return;
        }
        swipe.axis = 'horizontal';
      }
      if (event.cancelable) event.preventDefault();
      const moved = Math.max(0, right);
      const opacity = 1 - 0.01 * Math.min(1, moved / 56);
      if (contenedor.current) {
        placePage(contenedor.current, 'none', Math.min(0.08 * moved, 12), opacity);
      }
    };
    const onEnd = () => {
      if (!swipe) return;
      if (!goesBack(swipe, performance.now())) {
        springBack();
        return;
      }
      swipe = null;
      clearSlide(contenedor.current);
      requestBack();
    };

    window.addEventListener('touchstart', onStart, { passive: true });
    window.addEventListener('touchmove', onMove, { passive: false });
    window.addEventListener('touchend', onEnd, { passive: true });
    window.addEventListener('touchcancel', springBack, { passive: true });
    return () => {
      clearTimeout(clearing);
      window.removeEventListener('touchstart', onStart);
      window.removeEventListener('touchmove', onMove);
      window.removeEventListener('touchend', onEnd);
      window.removeEventListener('touchcancel', springBack);
    };
  }, [isOn, contenedor]);
}
