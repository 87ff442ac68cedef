/*
 * Draws report rows as a table from column descriptions, each with a title and a function that
 * makes the cell. `useListWindow` picks the range of rows to draw, and a spacer row above and
 * below stands in for the rest.
 */
import type { ReactNode } from 'react';
import { SpaceRow } from '@/controls/SpaceRow';
import { TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import styles from './Reports.module.css';

export interface ReportColumn<Row> {
  /**
   * Also the React key of the header and the cells, so titles must differ within a table.
   */
  title: string;
  cell(row: Row): ReactNode;
  /** 'amount' ends at the right edge, 'text' may wrap; everything else stays on one line. */
  kind?: 'amount' | 'text';
}

export interface ReportTableProps<Row> {
  columns: readonly ReportColumn<Row>[];
  rows: readonly Row[];
  /**
   * Must be unique among the rows.
   */
  keyOf(row: Row): string;
}

const CELL_CLASSES = { amount: 'num', text: styles.text };

/** A wide table that scrolls in its frame and draws only the rows in sight. */
export function ReportTable<Row>({ columns, rows, keyOf }: ReportTableProps<Row>) {
  // `end` is exclusive. With `first` 20 and `end` 40, rows 20 to 39 are drawn, and `data-index`
  // starts at 20 because it counts within all rows.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    TABLE_ROW,
  );
  return (
    <div ref={listRef} className={`fades-sideways ${styles.table}`}>
      <table>
        <thead>
          <tr>
            {columns.map(({ title, kind }) => (
              <th key={title} className={kind && CELL_CLASSES[kind]}>
                {title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          <SpaceRow columns={columns.length} height={spaceBefore} />
          {rows.slice(first, end).map((row, place) => (
            <tr key={keyOf(row)} ref={measureRow} data-index={first + place}>
              {columns.map(({ title, kind, cell }) => (
                <td key={title} className={kind && CELL_CLASSES[kind]}>
                  {cell(row)}
                </td>
              ))}
            </tr>
          ))}
          <SpaceRow columns={columns.length} height={spaceAfter} />
        </tbody>
      </table>
    </div>
  );
}
