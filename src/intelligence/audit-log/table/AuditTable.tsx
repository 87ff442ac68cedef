import type { ReactNode, Ref } from 'react';
import styles from './AuditTable.module.css';

export interface AuditColumn {
  name: string;
  /** Shown in place of the name. */
  head?: ReactNode;
  /** Pixels; the columns without one share the rest. */
  width?: number;
  isFigure?: boolean;
}

interface AuditTableProps {
  columns: readonly AuditColumn[];
  /** Pixels below which it scrolls sideways. */
  minWidth: number;
  /** Given when the rows scroll inside the frame, below the heads. */
  scrollRef?: Ref<HTMLDivElement>;
  children: ReactNode;
}

export function AuditTable({ columns, minWidth, scrollRef, children }: AuditTableProps) {
  return (
    <div
      ref={scrollRef}
      className={`inv-table-wrap no-edge-back ${styles.frame} ${scrollRef ? styles.scrolls : ''}`}
    >
      <table className={`inv-table ${styles.table}`} style={{ minWidth }}>
        <thead>
          <tr>
            {columns.map(({ name, head, width, isFigure }) => (
              <th key={name} scope="col" className={isFigure ? 'num' : undefined} style={{ width }}>
                {head ?? name}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>{children}</tbody>
      </table>
    </div>
  );
}
