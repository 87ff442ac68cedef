import { useVirtualizer } from '@tanstack/react-virtual';
import { type RefObject, useRef } from 'react';

export interface RowWindow {
  containerRef: RefObject<HTMLDivElement | null>;
  /** Places of the first row to draw and of the one behind the last. */
  first: number;
  end: number;
}

/** Pixels, as the style sheet has it. */
export const ROW_HEIGHT = 52;
/** Up to here a page is drawn whole. */
const DRAWN_WHOLE = 100;

/** Which rows of a long page have to be drawn; they scroll in the container. */
export function useRowWindow(rows: number): RowWindow {
  // The virtualizer stays the same object while its answers change.
  'use no memo';
  const containerRef = useRef<HTMLDivElement>(null);
  const isLong = rows > DRAWN_WHOLE;
  const virtualizer = useVirtualizer({
    count: isLong ? rows : 0,
    getScrollElement: () => containerRef.current,
    estimateSize: () => ROW_HEIGHT,
    overscan: 10,
  });
  if (!isLong) return { containerRef, first: 0, end: rows };
  const drawn = virtualizer.getVirtualItems();
  const first = drawn[0]?.index ?? 0;
  // Stripes go by place, so a window begins on a plain row.
  return { containerRef, first: first - (first % 2), end: first + drawn.length };
}
