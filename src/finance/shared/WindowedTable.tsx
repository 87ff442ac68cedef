import type { ReactNode } from 'react';
import { SpaceRow } from '@/controls/SpaceRow';
import { TABLE_CARD, TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import { useIsMobile } from '@/core/viewport/viewportStore';
import styles from './finance.module.css';

export interface WindowedTableProps<T> {
  label: string;
  /** The `th` elements. */
  headings: ReactNode;
  columns: number;
  rows: readonly T[];
  cellsOf(row: T): ReactNode;
}

/** A table of any length; on a phone its rows are cards. */
export function WindowedTable<T extends { id: string }>(props: WindowedTableProps<T>) {
  const { label, headings, columns, rows, cellsOf } = props;
  const size = useIsMobile(769) ? TABLE_CARD : TABLE_ROW;
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    size,
  );
  return (
    <div ref={listRef} className={`table-frame ${styles.window}`}>
      <table className="record-table" aria-label={label}>
        <thead>
          <tr>{headings}</tr>
        </thead>
        <tbody>
          <SpaceRow columns={columns} height={spaceBefore} />
          {rows.slice(first, end).map((row, place) => (
            <tr key={row.id} ref={measureRow} data-index={first + place}>
              {cellsOf(row)}
            </tr>
          ))}
          <SpaceRow columns={columns} height={spaceAfter} />
        </tbody>
      </table>
    </div>
  );
}
