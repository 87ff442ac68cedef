import { useVirtualizer } from '@tanstack/react-virtual';
import { type RefObject, useRef } from 'react';
import { useIsMobile } from '@/core/viewport/viewportStore';

export interface ProductWindow {
  containerRef: RefObject<HTMLDivElement | null>;
  /** For each drawn row, which names its place in `data-index`. */
  measureRow(row: Element | null): void;
  /** Places of the first row to draw and of the one behind the last. */
  first: number;
  end: number;
  /** Pixels of the rows that aren't drawn. */
  spaceBefore: number;
  spaceAfter: number;
}

/** Pixels that a row takes before it is measured, and between two; on a phone rows are cards. */
const ROW = { height: 52, gap: 0 };
const CARD = { height: 159, gap: 8 };
/** Up to here a list is drawn whole. */
const DRAWN_WHOLE = 60;

const measureNothing = () => {};

/** Which rows of a long list have to be drawn; they scroll in the container. `isWide`: rows on a phone, too. */
export function useProductWindow(rows: number, isWide = false): ProductWindow {
  // The virtualizer stays the same object while its answers change.
  'use no memo';
  const containerRef = useRef<HTMLDivElement>(null);
  const { height, gap } = useIsMobile(769) && !isWide ? CARD : ROW;
  const isLong = rows > DRAWN_WHOLE;
  const virtualizer = useVirtualizer({
    count: isLong ? rows : 0,
    getScrollElement: () => containerRef.current,
    estimateSize: () => height,
    gap,
    overscan: 10,
  });
  if (!isLong) {
    const whole = { first: 0, end: rows, spaceBefore: 0, spaceAfter: 0 };
    return { ...whole, containerRef, measureRow: measureNothing };
  }
  const drawn = virtualizer.getVirtualItems();
  const [start, last] = [drawn[0], drawn.at(-1)];
  return {
    containerRef,
    measureRow: virtualizer.measureElement,
    first: start?.index ?? 0,
    end: (last?.index ?? -1) + 1,
    spaceBefore: start?.start ?? 0,
    spaceAfter: virtualizer.getTotalSize() - (last?.end ?? 0),
  };
}
