import type { ReactNode, Ref } from 'react';
import styles from './InventoryTable.module.css';

interface InventoryTableProps {
  /** For assistive technology. */
  label: string;
  columns: readonly string[];
  /** How many columns at the left hold words; the others hold figures. */
  wordColumns?: number;
  /** Pixels below which it scrolls sideways. */
  minWidth: number;
  /** Pixels from which it scrolls inside its box on a desk; null for no limit. */
  maxHeight?: number | null;
  /** Only some rows are drawn, so it scrolls inside its box on a phone too. */
  isWindowed?: boolean;
  /** The only row of a table without others. */
  emptyText?: string | false;
  footer?: ReactNode;
  className?: string;
  boxRef?: Ref<HTMLDivElement>;
  children: ReactNode;
}

export function InventoryTable({
  label,
  columns,
  wordColumns = 1,
  minWidth,
  maxHeight = 800,
  isWindowed,
  emptyText,
  footer,
  className = '',
  boxRef,
  children,
}: InventoryTableProps) {
  return (
    <div className={styles.frame}>
      <div
        ref={boxRef}
        className={`inv-table-wrap no-edge-back ${styles.box} ${isWindowed ? styles.windowed : ''}`}
        style={{ '--box-height': maxHeight ? `${maxHeight}px` : undefined }}
      >
        <table
          className={`inv-table ${styles.table} ${className}`}
          style={{ minWidth }}
          aria-label={label}
        >
          <thead>
            <tr>
              {columns.map((title, place) => (
                <th key={title} scope="col" className={place < wordColumns ? undefined : 'num'}>
                  {title}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {children}
            {emptyText && (
              <tr>
                <td colSpan={columns.length}>
                  <p className={styles.nothing}>{emptyText}</p>
                </td>
              </tr>
            )}
          </tbody>
          {footer && <tfoot>{footer}</tfoot>}
        </table>
      </div>
    </div>
  );
}
