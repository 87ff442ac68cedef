import { type TouchEventHandler, useEffect, useRef, useState } from 'react';
import { CLOSE_PRODUCT_SUGGESTIONS_EVENT } from '@/orders/card/productSearch';
import { SELLER_SCROLL_CLASS } from '@/orders/card/searchHostMarkers';

export interface NarrowSearchModeInput {
  isNarrow: boolean;
  isOrdenLocked: boolean;
  clientCode?: string;
  onFocusChange?(focused: boolean, progress: number): void;
}

export interface NarrowSearchMode {
  focused: boolean;
  /** 0: the search fills the screen; 1: normal layout. */
  progress: number;
  onSearchFocusChange(focused: boolean, progress?: number): void;
  /** For the element that the user pulls down to leave the search. */
  pullHandlers: {
    onTouchStart: TouchEventHandler;
    onTouchMove: TouchEventHandler;
    onTouchEnd: TouchEventHandler;
    onTouchCancel: TouchEventHandler;
  };
}

interface Pull {
  x: number;
  y: number;
  progress: number;
  /** The finger has gone far enough down for the card to follow. */
  isFollowed: boolean;
}

const OFF = { focused: false, progress: 0 };

/** What a finger presses or types into is never pulled. */
const NOT_FOR_PULLS =
  'input, textarea, select, button, a, label, [contenteditable="true"], [role="button"]';

/** CSS pixels. */
const FOLLOWS_AFTER = 12;
const FULL_PROGRESS = 120;
const LEAVES_AFTER = 70;
/** Let go from here on, the search ends however the finger came here. */
const LEAVES_AT_PROGRESS = 0.58;
/** Milliseconds until the client summary has unfolded. */
const UNFOLDED = 380;

const closeSuggestions = () => window.dispatchEvent(new Event(CLOSE_PRODUCT_SUGGESTIONS_EVENT));

/** The order card while its product search has the focus on a phone, and the pull that ends it. */
export function useNarrowSearchMode(input: NarrowSearchModeInput): NarrowSearchMode {
  const { isNarrow, isOrdenLocked, clientCode, onFocusChange } = input;
  const [mode, setMode] = useState(OFF);
  const isFocusedRef = useRef(false);
  const pullRef = useRef<Pull | null>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another client or a locked order ends the search
  useEffect(() => {
    isFocusedRef.current = false;
    pullRef.current = null;
    setMode(OFF);
    onFocusChange?.(false, 1);
  }, [isOrdenLocked, clientCode, onFocusChange]);

  const hasProgressLeft = !mode.focused && mode.progress > 0;
  useEffect(() => {
    if (!hasProgressLeft) return;
    const timer = setTimeout(() => setMode(OFF), UNFOLDED);
    return () => clearTimeout(timer);
  }, [hasProgressLeft]);

  const tell = (focused: boolean, progress: number) => {
    isFocusedRef.current = focused;
    setMode({ focused, progress });
    onFocusChange?.(focused, progress);
  };

  return {
    ...mode,
    onSearchFocusChange(focused, progress) {
      if (!isNarrow) return;
      const shown = Math.min(Math.max(progress ?? (focused ? 0 : 1), 0), 1);
      if (focused && !isFocusedRef.current && shown === 0) {
        requestAnimationFrame(() =>
          document
            .querySelector(`.${SELLER_SCROLL_CLASS}`)
            ?.scrollTo({ top: 0, behavior: 'instant' }),
        );
      }
      tell(focused, shown);
    },
    pullHandlers: {
      onTouchStart({ target, touches }) {
        const touch = touches[0];
        pullRef.current = null;
        if (!isNarrow || !isFocusedRef.current || !touch) return;
        if (target instanceof Element && target.closest(NOT_FOR_PULLS)) return;
        pullRef.current = { x: touch.clientX, y: touch.clientY, progress: 0, isFollowed: false };
        tell(true, 0);
      },
      onTouchMove({ touches }) {
        const pull = pullRef.current;
        const touch = touches[0];
        if (!pull || !touch) return;
        const down = touch.clientY - pull.y;
        const aside = Math.abs(touch.clientX - pull.x);
        pull.isFollowed ||= down >= FOLLOWS_AFTER && down >= 1.15 * aside;
        if (!pull.isFollowed) return;
        closeSuggestions();
        pull.progress = Math.min(Math.max(down / FULL_PROGRESS, 0), 1);
        tell(true, pull.progress);
      },
      onTouchEnd({ changedTouches }) {
        const pull = pullRef.current;
        const touch = changedTouches[0];
        pullRef.current = null;
        if (!pull || !touch) return;
        const down = touch.clientY - pull.y;
        const aside = Math.abs(touch.clientX - pull.x);
        const isFarEnough = down > LEAVES_AFTER && down > 1.2 * aside;
        if (!isFarEnough && pull.progress < LEAVES_AT_PROGRESS) {
          tell(true, 0);
          return;
        }
        closeSuggestions();
        if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
        tell(false, 1);
      },
      onTouchCancel() {
        if (!pullRef.current) return;
        pullRef.current = null;
        tell(true, 0);
      },
    },
  };
}
