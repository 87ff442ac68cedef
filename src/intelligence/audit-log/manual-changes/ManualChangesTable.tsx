/*
 * Draws the log of manual changes as a table with a checkbox and a delete button in each row. The
 * selection belongs to the parent: every tick builds a new set of ids and hands it over through
 * onSelect. Because the list can be long, only the rows in the current window are in the page,
 * with a spacer above and below standing in for the others. Deletion goes through deleteManualLog,
 * which asks the user and reports the outcome.
 */
import { PageCheckbox } from '@/controls/PageCheckbox';
import { SpaceRow } from '@/controls/SpaceRow';
import { TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { toggledId } from '@/intelligence/audit-log/auditValues';
import { deleteManualLog } from '@/intelligence/audit-log/manual-changes/deleteManualChanges';
import {
  fmtVal,
  formatManualTypeLabel,
  manualTypeTone,
} from '@/intelligence/audit-log/manual-changes/manualChangeFormats';
import {
  changeTime,
  type ManualChange,
} from '@/intelligence/audit-log/manual-changes/manualChanges';
import { type AuditColumn, AuditTable } from '@/intelligence/audit-log/table/AuditTable';
import {
  DeleteCell,
  MOMENT_COLUMNS,
  MomentCells,
  ValueChange,
} from '@/intelligence/audit-log/table/auditCells';
import { Badge } from '@/intelligence/audit-log/table/Badge';
import styles from './ManualChangesTable.module.css';

interface ManualChangesTableProps {
  rows: readonly ManualChange[];
  /** Entry ids, also of entries that aren't listed. */
  selection: ReadonlySet<string>;
  /**
   * Receives the whole new selection, not just the id that changed.
   */
  onSelect(selection: ReadonlySet<string>): void;
}

const COLUMNS: readonly AuditColumn[] = [
  ...MOMENT_COLUMNS,
  { name: 'Usuario', width: 132 },
  { name: 'Tipo', width: 152 },
  { name: 'SKU', width: 96 },
  { name: 'Producto' },
  { name: 'Detalle del Cambio' },
  { name: 'Acciones', width: 76 },
];

export function ManualChangesTable({ rows, selection, onSelect }: ManualChangesTableProps) {
  // `first` and `end` bound the slice to draw, with `end` excluded. The two heights keep the
  // scroll length right, and measureRow together with data-index ties each drawn row to its place
  // in the full list.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    TABLE_ROW,
  );
  // Both tests are needed because the selection may hold ids that aren't listed. With three rows
  // listed and four ids selected, the sizes differ; with equal sizes, one id could still belong to
  // a hidden entry.
  const isWhole = selection.size === rows.length && rows.every(({ id }) => selection.has(id));
  // Works on all listed rows, not just the drawn ones. From a whole selection it clears
  // everything; otherwise the listed ids replace the old selection, which lets go of hidden ones.
  const tickAll = (
    <span className={styles.tick}>
      <PageCheckbox
        label="Seleccionar todos"
        isWhole={isWhole}
        isPartial={!isWhole && selection.size > 0}
        onTick={() => onSelect(new Set(isWhole ? [] : rows.map(({ id }) => id)))}
      />
    </span>
  );
  // Built on each render because its first head holds the live checkbox. The spacers must span
  // this longer list, not COLUMNS.
  const columns = [{ name: 'Selección', head: tickAll, width: 44 }, ...COLUMNS];

  return (
    <AuditTable columns={columns} minWidth={1220} scrollRef={listRef}>
      <SpaceRow columns={columns.length} height={spaceBefore} />
      {rows.slice(first, end).map((row, place) => (
        <tr
          key={row.id}
          ref={measureRow}
          data-index={first + place}
          data-marked={selection.has(row.id)}
        >
          <td>
            <label className={styles.tick}>
              <input
                type="checkbox"
                aria-label={`Seleccionar ${row.producto || row.sku}`}
                checked={selection.has(row.id)}
                onChange={() => onSelect(toggledId(selection, row.id))}
              />
            </label>
          </td>
          <ChangeCells change={row} />
        </tr>
      ))}
      <SpaceRow columns={columns.length} height={spaceAfter} />
    </AuditTable>
  );
}

/**
 * Supplies the cells for COLUMNS, in the same order; the checkbox cell before them is drawn by the
 * table.
 */
function ChangeCells({ change }: { change: ManualChange }) {
  const { tipoCambio, valorAnterior, valorNuevo } = change;
  // Only the sign matters: 1200 to 1500 gives 300 and a "rise", 1500 to 1200 a "fall", and equal
  // numbers no trend.
  const rise = toFiniteNumber(valorNuevo) - toFiniteNumber(valorAnterior);
  // A blank text trims to "" and is then left out, together with its dash.
  const presentation = change.presentacion?.trim();
  const note = change.detalle?.trim();
  return (
    <>
      <MomentCells at={changeTime(change)} />
      <td>{change.usuario}</td>
      <td>
        <Badge tone={manualTypeTone(tipoCambio)}>{formatManualTypeLabel(tipoCambio)}</Badge>
      </td>
      <td>{change.sku || '-'}</td>
      <td>
        <b>{change.producto}</b>
        {presentation && ` - ${presentation}`}
      </td>
      <td>
        <ValueChange
          before={fmtVal(valorAnterior, tipoCambio)}
          after={fmtVal(valorNuevo, tipoCambio)}
          trend={rise === 0 ? undefined : rise > 0 ? 'rise' : 'fall'}
        />
        {note && <small className={styles.note}>{note}</small>}
      </td>
      <DeleteCell title="Eliminar registro" onDelete={() => deleteManualLog(change.id)} />
    </>
  );
}
