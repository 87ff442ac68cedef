// Milliseconds.
const BETWEEN_TAPS = 180;
const AFTER_SCROLLING = 220;
/** Pixels by which a finger may slip without scrolling. */
const SLIP = 8;

/** Tells a tap that was meant from a doubled one and from the end of a scroll. */
export interface TapGuard {
  /** Whether the tap of this moment counts. */
  accepts(): boolean;
  scrolled(): void;
  touchStarted(y: number): void;
  touchMoved(y: number): void;
}

export function createTapGuard(now: () => number = Date.now): TapGuard {
  let lastTap = Number.NEGATIVE_INFINITY;
  let lastScroll = Number.NEGATIVE_INFINITY;
  let touchStart = 0;
  const scrolled = () => {
    lastScroll = now();
  };
  return {
    accepts() {
      const time = now();
      if (time - lastTap < BETWEEN_TAPS || time - lastScroll < AFTER_SCROLLING) return false;
      lastTap = time;
      return true;
    },
    scrolled,
    touchStarted(y) {
      touchStart = y;
    },
    touchMoved(y) {
      if (Math.abs(y - touchStart) > SLIP) scrolled();
    },
  };
}
