import { type RefObject, useEffect } from 'react';

/** Pixels from which a movement is a drag and no longer a click. */
const DRAG_FROM = 4;

/** Lets a mouse pull a row that scrolls sideways; the click that ends the pull presses nothing. */
export function useDragScroll(rowRef: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const row = rowRef.current;
    if (!row) return;
    const leave = new AbortController();
    const { signal } = leave;
    let start: { x: number; scrollLeft: number } | null = null;
    let isDragged = false;

    row.addEventListener(
      'pointerdown',
      ({ pointerType, button, clientX }) => {
        isDragged = false;
        if (pointerType !== 'mouse' || button !== 0 || row.scrollWidth <= row.clientWidth) return;
        start = { x: clientX, scrollLeft: row.scrollLeft };
      },
      { signal },
    );
    window.addEventListener(
      'pointermove',
      ({ clientX }) => {
        if (!start) return;
        isDragged ||= Math.abs(clientX - start.x) > DRAG_FROM;
        if (isDragged) row.scrollLeft = start.scrollLeft + start.x - clientX;
      },
      { signal },
    );
    const release = () => {
      start = null;
    };
    window.addEventListener('pointerup', release, { signal });
    window.addEventListener('pointercancel', release, { signal });
    row.addEventListener(
      'click',
      (event) => {
        if (!isDragged) return;
        isDragged = false;
        event.preventDefault();
        event.stopPropagation();
      },
      { signal, capture: true },
    );
    return () => leave.abort();
  }, [rowRef]);
}
