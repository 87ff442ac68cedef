import { defaultRangeExtractor, type Range, useVirtualizer } from '@tanstack/react-virtual';
import { type RefObject, useRef } from 'react';

/** Pixels that a row takes before it is measured, and between two rows. */
export interface RowSize {
  height: number;
  gap?: number;
  /** Up to so many rows a list is drawn whole; 100 when not given. */
  drawnWhole?: number;
  /** Rows drawn beyond each edge of the window, an even number; 10 when not given. */
  drawnAhead?: number;
}

/** As the tables' style sheet has them; on a phone the rows of some tables are cards. */
export const TABLE_ROW: RowSize = { height: 52 };
/** Few at a time: laying out a hundred cards holds up a phone's next key. */
export const TABLE_CARD: RowSize = { height: 159, gap: 8, drawnWhole: 20, drawnAhead: 4 };
/** Fewer still where each letter of a search brings other cards. */
export const SEARCHED_CARD: RowSize = { ...TABLE_CARD, drawnWhole: 8, drawnAhead: 2 };

export interface ListWindow<T extends HTMLElement> {
  /** For the element in which the rows scroll. */
  listRef: RefObject<T | null>;
  /** For each drawn row, which names its place in `data-index`; not needed where all rows have the given height. */
  measureRow(row: Element | null): void;
  /** Brings a row to the top; of a list that is drawn whole nothing moves. */
  scrollToRow(place: number): void;
  /** Places of the first row to draw and of the one behind the last. */
  first: number;
  end: number;
  /** Pixels of the rows that aren't drawn. */
  spaceBefore: number;
  spaceAfter: number;
}

const doNothing = () => {};

/** Stripes go by place, so a window begins on a plain row; the rows drawn ahead are even in number. */
const rowsToDraw = (range: Range) =>
  defaultRangeExtractor({ ...range, startIndex: range.startIndex - (range.startIndex % 2) });

/** Which rows of a long list have to be drawn. */
export function useListWindow<T extends HTMLElement = HTMLDivElement>(
  rows: number,
  { height, gap = 0, drawnWhole = 100, drawnAhead = 10 }: RowSize,
): ListWindow<T> {
  // The virtualizer stays the same object while its answers change.
  'use no memo';
  const listRef = useRef<T>(null);
  const isLong = rows > drawnWhole;
  const virtualizer = useVirtualizer({
    count: isLong ? rows : 0,
    getScrollElement: () => listRef.current,
    estimateSize: () => height,
    gap,
    overscan: drawnAhead,
    rangeExtractor: rowsToDraw,
  });
  if (!isLong) {
    const whole = { first: 0, end: rows, spaceBefore: 0, spaceAfter: 0 };
    return { ...whole, listRef, measureRow: doNothing, scrollToRow: doNothing };
  }
  const drawn = virtualizer.getVirtualItems();
  const [start, last] = [drawn[0], drawn.at(-1)];
  return {
    listRef,
    measureRow: virtualizer.measureElement,
    scrollToRow: (place) => virtualizer.scrollToIndex(place, { align: 'start' }),
    first: start?.index ?? 0,
    end: (last?.index ?? -1) + 1,
    spaceBefore: start?.start ?? 0,
    spaceAfter: virtualizer.getTotalSize() - (last?.end ?? 0),
  };
}
