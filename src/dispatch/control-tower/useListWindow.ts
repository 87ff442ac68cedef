import { useVirtualizer } from '@tanstack/react-virtual';
import { type RefObject, useRef } from 'react';

export interface ListWindow<T extends HTMLElement> {
  /** For the element in which the rows scroll. */
  listRef: RefObject<T | null>;
  /** For each drawn row, which names its place in `data-index`. */
  measureRow(row: Element | null): void;
  /** Places of the first row to draw and of the one behind the last. */
  first: number;
  end: number;
  /** Pixels of the rows that aren't drawn. */
  spaceBefore: number;
  spaceAfter: number;
}

/** Up to here a list is drawn whole. */
const DRAWN_WHOLE = 60;

const measureNothing = () => {};

/** Which rows of a long list have to be drawn; `rowHeight` in pixels, until a row is measured. */
export function useListWindow<T extends HTMLElement>(
  rows: number,
  rowHeight: number,
): ListWindow<T> {
  // The virtualizer stays the same object while its answers change.
  'use no memo';
  const listRef = useRef<T>(null);
  const isLong = rows > DRAWN_WHOLE;
  const virtualizer = useVirtualizer({
    count: isLong ? rows : 0,
    getScrollElement: () => listRef.current,
    estimateSize: () => rowHeight,
    overscan: 10,
  });
  if (!isLong) {
    const whole = { first: 0, end: rows, spaceBefore: 0, spaceAfter: 0 };
    return { ...whole, listRef, measureRow: measureNothing };
  }
  const drawn = virtualizer.getVirtualItems();
  const [start, last] = [drawn[0], drawn.at(-1)];
  return {
    listRef,
    measureRow: virtualizer.measureElement,
    first: start?.index ?? 0,
    end: (last?.index ?? -1) + 1,
    spaceBefore: start?.start ?? 0,
    spaceAfter: virtualizer.getTotalSize() - (last?.end ?? 0),
  };
}
