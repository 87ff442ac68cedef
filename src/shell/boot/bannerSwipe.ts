/** Pixels before a move has a direction. */
const SLOP = 8;

interface Swipe {
  pointerId: number;
  x: number;
  y: number;
  startedAt: number;
  isHorizontal: boolean;
}

/** A swipe to the right dismisses the banner, when it is long enough or quick enough. */
export function enableUpdateSwipeGesture(
  banner: HTMLElement,
  { isAllowed, dismiss }: { isAllowed(): boolean; dismiss(): void },
): void {
  // Null while no gesture is followed; moves and releases then fail the pointer comparison and are
  // ignored.
  let swipe: Swipe | null = null;
  /** Leftward moves don't count. */
  const offsetOf = (event: PointerEvent) => Math.max(0, event.clientX - (swipe?.x ?? 0));

  const springBack = () => {
    swipe = null;
    banner.classList.remove('is-swiping');
    banner.style.removeProperty('--app-update-swipe-x');
  };

  banner.addEventListener('pointerdown', (event) => {
    const isPress = event.pointerType === 'touch' || event.button === 0;
    // A press on a button must stay a click, so it never starts a swipe.
    const isOnButton = event.target instanceof Element && event.target.closest('button');
    if (!isPress || isOnButton || !isAllowed()) return;
    const { pointerId, clientX: x, clientY: y } = event;
    swipe = { pointerId, x, y, startedAt: event.timeStamp, isHorizontal: false };
    try {
      banner.setPointerCapture(pointerId);
    } catch {
      // The gesture then ends at the banner's edge.
    }
  });

  banner.addEventListener('pointermove', (event) => {
    if (swipe?.pointerId !== event.pointerId) return;
    if (!swipe.isHorizontal) {
      const across = Math.abs(event.clientX - swipe.x);
      const along = Math.abs(event.clientY - swipe.y);
      if (across < SLOP && along < SLOP) return;
      // Mostly vertical, or exactly diagonal, so the gesture is dropped for good. Nothing has been
      // styled yet, so there is nothing to spring back.
      if (along >= across) {
        swipe = null;
        return;
      }
      swipe.isHorizontal = true;
      banner.classList.add('is-swiping');
    }
    const offset = offsetOf(event);
    banner.style.setProperty('--app-update-swipe-x', `${offset}px`);
    if (offset > 0) event.preventDefault();
  });

  banner.addEventListener('pointerup', (event) => {
    if (swipe?.pointerId !== event.pointerId) return;
    const offset = offsetOf(event);
    // Pixels per millisecond over the whole gesture; the minimum of 1 avoids a division by zero.
    const speed = offset / Math.max(1, event.timeStamp - swipe.startedAt);
    // A banner 400 pixels wide needs 96 pixels; one of 200 would need 48, so the floor of 64
    // applies.
    const isFar = offset >= Math.max(64, banner.offsetWidth * 0.24);
    // For example, 40 pixels in 80 ms give 0.5, which is enough although the way is short.
    const isQuick = offset >= 32 && speed >= 0.45;
    // Asked again, because the answer may have changed since the press.
    if (swipe.isHorizontal && isAllowed() && (isFar || isQuick)) {
      swipe = null;
      dismiss();
    } else {
      springBack();
    }
  });

  // The browser took the gesture over, so it never dismisses, however far it went.
  banner.addEventListener('pointercancel', (event) => {
    if (swipe?.pointerId === event.pointerId) springBack();
  });
}
