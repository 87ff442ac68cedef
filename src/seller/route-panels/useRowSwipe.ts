import { type RefObject, useEffect, useEffectEvent } from 'react';

/** Pixels that an open row is pushed aside. */
const OPEN_OFFSET = -92;
/** Pixels that a finger may wander in a tap. */
const TAP_REACH = 28;

/** Every button but the one that stands for the row itself: a touch on that one is a touch on the row. */
export const OWN_BUTTONS = 'button:not([data-row-face])';

interface RowSwipeInput {
  /** The row can be pushed aside. */
  enabled: boolean;
  /** Where it rests, in pixels: 0 or less. */
  offset: number;
  onRest(offset: number): void;
  onTap(): void;
}

interface RowTouch {
  x: number;
  y: number;
  offset: number;
  direction: 'open' | 'sideways' | 'scroll';
}

/** Taps, clicks and the swipe of one row. While a finger moves the row, nothing is drawn again. */
export function useRowSwipe(rowRef: RefObject<HTMLElement | null>, input: RowSwipeInput): void {
  const current = useEffectEvent(() => input);

  useEffect(() => {
    const row = rowRef.current;
    if (!row) return;
    let touch: RowTouch | null = null;
    /** The browser may send a click after a touch that has been dealt with. */
    let clickIsEcho = false;
    const isOnButton = ({ target }: Event) =>
      target instanceof Element && target.closest(OWN_BUTTONS) !== null;

    const rest = (offset: number) => {
      row.style.transition = '';
      row.style.translate = '';
      current().onRest(offset);
    };

    const onStart = ({ touches: [finger] }: TouchEvent) => {
      if (!finger) return;
      const { enabled, offset } = current();
      touch = {
        x: finger.clientX,
        y: finger.clientY,
        offset,
        direction: enabled ? 'open' : 'scroll',
      };
    };

    const onMove = (event: TouchEvent) => {
      const finger = event.touches[0];
      if (!touch || !finger) return;
      const dx = finger.clientX - touch.x;
      if (touch.direction === 'open') {
        const [across, down] = [Math.abs(dx), Math.abs(finger.clientY - touch.y)];
        if (down > 10 && down > 1.2 * across) touch.direction = 'scroll';
        else if (across >= 10 && across >= 1.1 * down) touch.direction = 'sideways';
      }
      if (touch.direction !== 'sideways') return;
      if (event.cancelable) event.preventDefault();
      touch.offset = Math.min(0, Math.max(OPEN_OFFSET, current().offset + dx));
      row.style.transition = 'none';
      row.style.translate = `${touch.offset}px`;
    };

    const onEnd = (event: TouchEvent) => {
      if (!touch) return;
      const { x, y, offset, direction } = touch;
      const { clientX = x, clientY = y } = event.changedTouches[0] ?? {};
      touch = null;
      clickIsEcho = true;
      if (direction === 'sideways') return rest(offset <= OPEN_OFFSET / 2 ? OPEN_OFFSET : 0);
      const way = Math.max(Math.abs(clientX - x), Math.abs(clientY - y));
      if (way > TAP_REACH || isOnButton(event)) return;
      if (event.cancelable) event.preventDefault();
      current().onTap();
    };

    const onCancel = () => {
      touch = null;
      rest(0);
    };

    const onClick = (event: MouseEvent) => {
      const byKeyboard = event.detail === 0;
      if (!isOnButton(event) && (byKeyboard || !clickIsEcho)) current().onTap();
      clickIsEcho = false;
    };

    const onPointerDown = () => {
      clickIsEcho = false;
    };

    const listening = new AbortController();
    const { signal } = listening;
    row.addEventListener('touchstart', onStart, { signal, passive: true });
    row.addEventListener('touchmove', onMove, { signal, passive: false });
    row.addEventListener('touchend', onEnd, { signal });
    row.addEventListener('touchcancel', onCancel, { signal });
    row.addEventListener('pointerdown', onPointerDown, { signal });
    row.addEventListener('click', onClick, { signal });
    return () => listening.abort();
  }, [rowRef]);
}
