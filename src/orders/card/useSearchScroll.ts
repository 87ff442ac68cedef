import { type RefObject, useEffect, useState } from 'react';
import { createSchedule } from '@/orders/card/schedule';
import { SELLER_SCROLL_CLASS } from '@/orders/card/searchHostMarkers';

export interface SearchScrollInput {
  /** What holds the card's search field. */
  boxRef: RefObject<HTMLElement | null>;
  /** Places the list anew. */
  measure(): void;
}

export interface SearchScroll {
  /** Puts the card where the list and the keyboard leave it alone. */
  bringIntoView(): void;
  /** After the search: back to the top of the host's scrolling area. */
  restore(): void;
}

/** Milliseconds at which a keyboard that comes up has moved the page again. */
const WHILE_KEYBOARD_COMES = [160, 360, 520];
const KEYBOARD_IS_THERE = 700;
const WHILE_KEYBOARD_GOES = [140, 360];

/** Follows the keyboard's animation in a few steps; each new sequence replaces the one before. */
export function useSearchScroll({ boxRef, measure }: SearchScrollInput): SearchScroll {
  const [schedule] = useState(createSchedule);
  useEffect(() => schedule.clear, [schedule]);

  const findScroller = () =>
    boxRef.current?.closest<HTMLElement>(`.${SELLER_SCROLL_CLASS}`) ?? null;

  return {
    bringIntoView() {
      const settle = () => {
        const scroller = findScroller();
        if (scroller) {
          scrollToTop(scroller, 'instant');
          window.scrollTo({ top: 0, behavior: 'instant' });
        } else {
          boxRef.current?.closest('article')?.scrollIntoView({ behavior: 'instant' });
        }
        measure();
      };
      schedule.clear();
      schedule.onNextFrame(settle);
      for (const moment of WHILE_KEYBOARD_COMES) schedule.after(moment, settle);
      schedule.onceOn(window.visualViewport, ['resize', 'scroll'], settle, KEYBOARD_IS_THERE);
    },
    restore() {
      schedule.clear();
      const scroller = findScroller();
      if (!scroller) return;
      schedule.onNextFrame(() => scrollToTop(scroller, 'smooth'));
      const settle = () => scrollToTop(scroller, 'instant');
      for (const moment of WHILE_KEYBOARD_GOES) schedule.after(moment, settle);
      schedule.onceOn(window.visualViewport, ['resize'], settle);
    },
  };
}

function scrollToTop(scroller: HTMLElement, behavior: ScrollBehavior) {
  scroller.style.paddingTop = '0px';
  scroller.scrollTo({ top: 0, behavior });
}
