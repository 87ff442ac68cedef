import type { ReactNode } from 'react';
import { useListWindow } from '@/controls/useListWindow';

interface WindowedRowsProps<T> {
  items: readonly T[];
  /** Pixels of a row before it is measured. */
  rowHeight: number;
  /** Items that stand side by side in a row. */
  columns?: number;
  /** Pixels between the items of a row, and under it. */
  gap?: number;
  /** Gives the list its greatest height and its scroll. */
  className: string | undefined;
  /** Draws an item, with its place as the key. */
  children(item: T, place: number): ReactNode;
}

/** A scrolling list that draws only the rows in sight when it is long. */
export function WindowedRows<T>(props: WindowedRowsProps<T>) {
  const { items, rowHeight, columns = 1, gap = 0, className, children } = props;
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    Math.ceil(items.length / columns),
    { height: rowHeight + gap },
  );
  const rows = Array.from({ length: end - first }, (_, offset) => first + offset);
  const rowStyle = {
    display: 'grid',
    gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
    gap,
    paddingBottom: gap,
  };
  return (
    <div ref={listRef} className={className}>
      <div style={{ paddingTop: spaceBefore, paddingBottom: spaceAfter }}>
        {rows.map((row) => (
          <div key={row} ref={measureRow} data-index={row} style={rowStyle}>
            {items
              .slice(row * columns, (row + 1) * columns)
              .map((item, column) => children(item, row * columns + column))}
          </div>
        ))}
      </div>
    </div>
  );
}

/** How many items of at least `itemWidth` pixels stand side by side in `width`. */
export const columnsThatFit = (width: number, itemWidth: number, gap: number): number =>
  Math.max(1, Math.floor((width + gap) / (itemWidth + gap)));
