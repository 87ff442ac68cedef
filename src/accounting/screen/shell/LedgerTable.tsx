import type { ReactNode } from 'react';
import { SpaceRow } from '@/controls/SpaceRow';
import { useListWindow } from '@/controls/useListWindow';
import styles from './accounting.module.css';

export interface LedgerTableProps<T> {
  label: string;
  /** Headings of the columns of words, then of those of amounts. */
  texts: readonly string[];
  amounts: readonly string[];
  rows: readonly T[];
  cellsOf(row: T): ReactNode;
  /** The cells of a last row that stays in view. */
  footer?: ReactNode;
}

const ROW = { height: 40 };

/** Rows to compare, of any number; on a phone they scroll sideways. */
export function LedgerTable<T>({
  label,
  texts,
  amounts,
  rows,
  cellsOf,
  footer,
}: LedgerTableProps<T>) {
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    ROW,
  );
  const columns = texts.length + amounts.length;
  return (
    <section ref={listRef} className={`table-container ${styles.frame}`} aria-label={label}>
      <table className={`inv-table ${styles.table}`}>
        <thead>
          <tr>
            {[...texts, ...amounts].map((heading, place) => (
              <th key={heading} className={place < texts.length ? undefined : 'num'}>
                {heading}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          <SpaceRow columns={columns} height={spaceBefore} />
          {rows.slice(first, end).map((row, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: rows hold no state, and are measured by their place
            <tr key={first + place} ref={measureRow} data-index={first + place}>
              {cellsOf(row)}
            </tr>
          ))}
          <SpaceRow columns={columns} height={spaceAfter} />
        </tbody>
        {footer && (
          <tfoot>
            <tr>{footer}</tr>
          </tfoot>
        )}
      </table>
    </section>
  );
}
