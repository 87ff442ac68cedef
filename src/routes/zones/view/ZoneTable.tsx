import type { ReactNode } from 'react';
import { SpaceRow } from '@/controls/SpaceRow';
import { TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import type { Cliente } from '@/core/records/cliente';
import styles from './Zones.module.css';

export interface ZoneTableProps<Row> {
  columns: readonly string[];
  rows: readonly Row[];
  keyOf(row: Row): string;
  cellsOf(row: Row, place: number): ReactNode;
  emptyText: string;
}

/** Of a zone's clients or of those left out, who can be thousands. */
export function ZoneTable<Row>({ columns, rows, keyOf, cellsOf, emptyText }: ZoneTableProps<Row>) {
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    TABLE_ROW,
  );
  return (
    <div ref={listRef} className={`inv-table-wrap ${styles.table}`}>
      <table className="inv-table">
        <thead>
          <tr>
            {columns.map((column) => (
              <th key={column}>{column}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          <SpaceRow columns={columns.length} height={spaceBefore} />
          {rows.slice(first, end).map((row, place) => (
            <tr key={keyOf(row)} ref={measureRow} data-index={first + place}>
              {cellsOf(row, first + place)}
            </tr>
          ))}
          <SpaceRow columns={columns.length} height={spaceAfter} />
          {!rows.length && (
            <tr>
              <td colSpan={columns.length} className="muted">
                {emptyText}
              </td>
            </tr>
          )}
        </tbody>
      </table>
    </div>
  );
}

export function ClientNameCell({ client }: { client: Cliente }) {
  return (
    <td className={styles.name}>
      <b>{client.nombre}</b> <small>{client.nombre_negocio}</small>
    </td>
  );
}
