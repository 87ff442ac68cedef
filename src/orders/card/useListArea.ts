import { type RefObject, useEffectEvent, useLayoutEffect, useState } from 'react';
import { SELLER_SCROLL_CLASS } from '@/orders/card/searchHostMarkers';
import { followVisibleArea, getVisibleArea } from '@/orders/card/visibleArea';

export interface ListAreaInput {
  isOpen: boolean;
  isAdminHost: boolean;
  /** What holds the card's search field. */
  boxRef: RefObject<HTMLElement | null>;
}

export interface ListArea {
  /** CSS pixels, like `height`. */
  top: number;
  height: number;
  /** False: where the list belongs isn't known yet. */
  isMeasured: boolean;
  measure(): void;
}

/** A hair of the page stays in sight below the seller's list. */
const SELLER_GAP = 4;
/** The keyboard's first frames still move the visible area. */
const FRAMES_AFTER_OPENING = 4;

/** Where the list lies: over all that the on-screen keyboard leaves free. */
export function useListArea({ isOpen, isAdminHost, boxRef }: ListAreaInput): ListArea {
  const [area, setArea] = useState({ top: 180, height: 360, isMeasured: false });

  const measure = () => {
    const visible = getVisibleArea();
    const { top } = visible;
    const height = Math.max(0, visible.height - (isAdminHost ? 0 : SELLER_GAP));
    setArea((known) =>
      known.isMeasured && known.top === top && known.height === height
        ? known
        : { top, height, isMeasured: true },
    );
  };
  const measureNow = useEffectEvent(measure);

  useLayoutEffect(() => {
    const box = boxRef.current;
    if (!isOpen || !box) return;
    const follow = () => measureNow();
    follow();

    let frame = 0;
    const followFrames = (left: number) => {
      frame = requestAnimationFrame(() => {
        follow();
        if (left > 1) followFrames(left - 1);
      });
    };
    followFrames(FRAMES_AFTER_OPENING);

    const unfollow = followVisibleArea(follow);
    const scroller = box.closest(`.${SELLER_SCROLL_CLASS}`);
    const sizes = new ResizeObserver(follow);
    sizes.observe(box);
    const card = box.closest('article');
    if (card) sizes.observe(card);
    window.addEventListener('resize', follow);
    window.addEventListener('orientationchange', follow);
    scroller?.addEventListener('scroll', follow, { passive: true });
    return () => {
      cancelAnimationFrame(frame);
      unfollow();
      sizes.disconnect();
      window.removeEventListener('resize', follow);
      window.removeEventListener('orientationchange', follow);
      scroller?.removeEventListener('scroll', follow);
      setArea((known) => ({ ...known, isMeasured: false }));
    };
  }, [isOpen, boxRef]);

  return { ...area, measure };
}
