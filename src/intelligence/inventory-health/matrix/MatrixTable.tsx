/*
 * Draws the products of one class as a table that holds only the rows of the current scroll
 * window. useListWindow gives the range to draw and the heights before and after it, two SpaceRow
 * elements fill those heights, and the footer totals all rows, drawn or not. The margin column
 * comes and goes with showMargin, and the header, the spans and the minimum width follow it.
 */
import { useEffect } from 'react';
import { SpaceRow } from '@/controls/SpaceRow';
import { TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import {
  type InventoryMatrixRow,
  stockValue,
} from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { MatrixRow } from '@/intelligence/inventory-health/matrix/MatrixRow';
import { InventoryTable } from '@/intelligence/inventory-health/shared/InventoryTable';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { totalOf } from '@/intelligence/shared/figures';
import styles from './matrix.module.css';

interface MatrixTableProps {
  rows: InventoryMatrixRow[];
  /** The text by which the rows were found. */
  searched: string;
  showMargin: boolean;
  onAdd(row: InventoryMatrixRow): void;
}

/**
 * Named apart because the filter in MatrixTable finds the column by comparing this very text.
 */
const MARGIN = 'Margen config. %';
/**
 * The titles also serve as React keys in InventoryTable, so no two may be equal. The last three
 * have to stay last: the footer puts its two totals and an empty cell under them.
 */
const COLUMNS = [
  'Producto',
  'Stock',
  'Ventas / Mes',
  MARGIN,
  'Cobertura',
  'Facturacion Est.',
  'Valor Stock',
  'Accion',
];

export function MatrixTable({ rows, searched, showMargin, onAdd }: MatrixTableProps) {
  // first is included and end is not, as slice takes them. A window from 40 to 60 draws 20 rows,
  // and the first of them gets place 40, its position in the whole list.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    TABLE_ROW,
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: what a search finds is read from its first row
  useEffect(() => {
    listRef.current?.scrollTo({ top: 0 });
  }, [searched, listRef]);

  // Eight titles with the margin and seven without. The footer label spans all but three, so 5 or
  // 4, which keeps both totals under their own columns either way.
  const columns = COLUMNS.filter((title) => showMargin || title !== MARGIN);
  return (
    <InventoryTable
      label="Productos de la clase"
      className={styles.table}
      columns={columns}
      minWidth={showMargin ? 920 : 820}
      boxRef={listRef}
      isWindowed={end - first < rows.length}
      emptyText={!rows.length && 'No hay productos para mostrar en esta clase.'}
      footer={
        <tr>
          <td className="num" colSpan={columns.length - 3}>
            Totales:
          </td>
          <td className="num">
            {formatPesos(totalOf(rows, (row) => row.facturacionMensualPromedio))}
          </td>
          <td className="num">{formatPesos(totalOf(rows, stockValue))}</td>
          <td />
        </tr>
      }
    >
      <SpaceRow columns={columns.length} height={spaceBefore} />
      {rows.slice(first, end).map((row, place) => (
        <MatrixRow
          key={row.sku}
          row={row}
          place={first + place}
          showMargin={showMargin}
          measure={measureRow}
          onAdd={onAdd}
        />
      ))}
      <SpaceRow columns={columns.length} height={spaceAfter} />
    </InventoryTable>
  );
}
