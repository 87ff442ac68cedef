import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';

export interface ListGestureInput {
  isOpen: boolean;
  isAdminHost: boolean;
  /** From 0, the list lies still, to 1, it's nearly gone. */
  onPull(progress: number): void;
  onLeave(): void;
}

export interface ListGesture {
  listRef: RefObject<HTMLDivElement | null>;
  transform: string | undefined;
  isDragging: boolean;
}

interface Kind {
  mayStart(touch: Touch, list: HTMLElement): boolean;
  /** CSS pixels towards the way out, and across it. */
  along(x: number, y: number): { forward: number; aside: number };
  /** How much straighter than a diagonal the finger must go before the list follows. */
  straightness: number;
  move(offset: number): string;
}

const PULL_DOWN: Kind = {
  mayStart: (_, list) => list.scrollTop <= 1,
  along: (x, y) => ({ forward: y, aside: Math.abs(x) }),
  straightness: 1.15,
  move: (offset) => `translateY(${offset}px)`,
};

const SWIPE_FROM_EDGE: Kind = {
  mayStart: ({ clientX }) => clientX <= 32,
  along: (x, y) => ({ forward: x, aside: Math.abs(y) }),
  straightness: 1.2,
  move: (offset) => `translateX(${offset}px)`,
};

/** CSS pixels: the list follows no further; the page is back; letting go there ends the search. */
const FARTHEST = 140;
const FULL_PROGRESS = 120;
const LEAVES_AFTER = 70;

/** The way out of the list: a pull down for the office, a swipe from the left edge for the seller. */
export function useListGesture(input: ListGestureInput): ListGesture {
  const { isOpen, isAdminHost } = input;
  const listRef = useRef<HTMLDivElement>(null);
  const [offset, setOffset] = useState(0);
  const [isDragging, setIsDragging] = useState(false);
  const pull = useEffectEvent((progress: number) => input.onPull(progress));
  const leave = useEffectEvent(() => input.onLeave());
  const kind = isAdminHost ? PULL_DOWN : SWIPE_FROM_EDGE;

  useEffect(() => {
    const list = listRef.current;
    if (!isOpen || !list) return;
    let start: Touch | null = null;

    const letGo = () => {
      start = null;
      setIsDragging(false);
      setOffset(0);
    };
    const measure = ({ changedTouches: [touch] }: TouchEvent) =>
      start && touch
        ? kind.along(touch.clientX - start.clientX, touch.clientY - start.clientY)
        : null;

    // None of these reach the card below, which has a pull of its own.
    const onStart = (event: TouchEvent) => {
      event.stopPropagation();
      const [touch] = event.touches;
      start = touch && event.touches.length === 1 && kind.mayStart(touch, list) ? touch : null;
    };
    const onMove = (event: TouchEvent) => {
      event.stopPropagation();
      const way = measure(event);
      if (!way || way.forward <= 0 || way.forward <= kind.straightness * way.aside) return;
      if (event.cancelable) event.preventDefault();
      const followed = Math.min(FARTHEST, way.forward);
      setIsDragging(true);
      setOffset(followed);
      pull(Math.min(1, followed / FULL_PROGRESS));
    };
    const onEnd = (event: TouchEvent) => {
      event.stopPropagation();
      const way = measure(event);
      if (!way) return;
      letGo();
      if (way.forward > LEAVES_AFTER && way.forward > 1.2 * way.aside) leave();
      else pull(0);
    };
    const onCancel = (event: TouchEvent) => {
      event.stopPropagation();
      letGo();
      pull(0);
    };

    list.addEventListener('touchstart', onStart, { passive: true });
    // React's own listeners can't hold the page's scrolling back.
    list.addEventListener('touchmove', onMove, { passive: false });
    list.addEventListener('touchend', onEnd, { passive: true });
    list.addEventListener('touchcancel', onCancel, { passive: true });
    return () => {
      list.removeEventListener('touchstart', onStart);
      list.removeEventListener('touchmove', onMove);
      list.removeEventListener('touchend', onEnd);
      list.removeEventListener('touchcancel', onCancel);
      letGo();
    };
  }, [isOpen, kind]);

  return { listRef, transform: offset ? kind.move(offset) : undefined, isDragging };
}
