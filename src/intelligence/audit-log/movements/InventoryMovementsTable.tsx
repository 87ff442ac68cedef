/*
 * Draws the filtered movements as a table folded by day, in which a row can open its timeline. The
 * parent owns the set of unfolded days, while the expanded rows and the target of the latest jump
 * are state of this component. Only the rows up to the render limit are grouped and drawn, yet
 * timelines are built from all rows passed in. A step of a timeline may therefore have no row on
 * screen, which a jump has to check before it unfolds, expands and marks.
 */
import { Fragment, useEffect, useState } from 'react';
import { formatCount } from '@/core/formatting/numberFormats';
import { showErrorAlert } from '@/core/messages/alertService';
import type { AuditCatalogMaps } from '@/intelligence/audit-log/auditCatalog';
import { auditLimits } from '@/intelligence/audit-log/auditTabs';
import { toggledId } from '@/intelligence/audit-log/auditValues';
import { MOVEMENT_COLUMNS, MovementRow } from '@/intelligence/audit-log/movements/MovementRow';
import {
  dayKeyOf,
  groupMovementsByDay,
  type MovementDayGroup,
} from '@/intelligence/audit-log/movements/movementDays';
import type {
  MovementView,
  MovimientoInventario,
} from '@/intelligence/audit-log/movements/movementRecords';
import { getMovementTimelineForRow } from '@/intelligence/audit-log/movements/movementTimelines';
import { AuditTable } from '@/intelligence/audit-log/table/AuditTable';
import { WideRow } from '@/intelligence/audit-log/table/auditCells';
import styles from './Movements.module.css';

interface InventoryMovementsTableProps {
  /** All that pass the filters, newest first. */
  rows: readonly MovimientoInventario[];
  view: MovementView;
  maps: AuditCatalogMaps;
  /** Keys of days; all others are folded. */
  unfoldedDays: ReadonlySet<string>;
  /**
   * Takes the whole new set, not the day that changed.
   */
  onUnfold(days: ReadonlySet<string>): void;
}

/** Milliseconds for which the row of a jump stands out. */
const HIGHLIGHT = 1400;

export function InventoryMovementsTable(props: InventoryMovementsTableProps) {
  const { rows, view, maps, unfoldedDays, onUnfold } = props;
  const [expanded, setExpanded] = useState<ReadonlySet<string>>(new Set());
  const [targetId, setTargetId] = useState('');
  // With the newest first, the cut drops the oldest rows. Day headers count what is drawn, so the
  // last day may show fewer movements than passed the filters.
  const drawn = rows.slice(0, auditLimits.MOVIMIENTOS_RENDER);

  useEffect(() => {
    // An empty id means that no row is marked. Clearing the target after the delay lets a later
    // jump to the same row change the state again, and so scroll again. The cleanup keeps the
    // timer of an earlier jump from ending the mark of a newer one.
    if (!targetId) return;
    const timer = setTimeout(() => setTargetId(''), HIGHLIGHT);
    return () => clearTimeout(timer);
  }, [targetId]);

  const jumpTo = (step: MovimientoInventario) => {
    // Compares by identity, so `step` must be the very object held in `rows`; a copy with the same
    // id would be refused.
    if (!drawn.includes(step)) {
      showErrorAlert('Ese movimiento no está en las filas visibles actuales.');
      return;
    }
    // A folded day renders no rows, so without this there would be nothing to scroll to. Adding to
    // a copy leaves a day that is already open as it is, where a toggle would fold it.
    onUnfold(new Set(unfoldedDays).add(dayKeyOf(step)));
    setExpanded(new Set(expanded).add(step.id));
    setTargetId(step.id);
  };

  return (
    <>
      {rows.length > drawn.length && (
        <p className="muted on-ground">
          Mostrando {drawn.length} de {formatCount(rows.length)} movimientos (más recientes).
        </p>
      )}
      <AuditTable columns={MOVEMENT_COLUMNS} minWidth={1180}>
        {groupMovementsByDay(drawn).map((day) => (
          <Fragment key={day.key}>
            <DayHeader
              day={day}
              view={view}
              isUnfolded={unfoldedDays.has(day.key)}
              onToggle={() => onUnfold(toggledId(unfoldedDays, day.key))}
            />
            {unfoldedDays.has(day.key) &&
              day.rows.map((row) => (
                <MovementRow
                  key={row.id}
                  row={row}
                  maps={maps}
                  steps={expanded.has(row.id) ? getMovementTimelineForRow(row, rows) : null}
                  isTarget={row.id === targetId}
                  onToggle={() => setExpanded(toggledId(expanded, row.id))}
                  onJump={jumpTo}
                />
              ))}
          </Fragment>
        ))}
      </AuditTable>
    </>
  );
}

interface DayHeaderProps {
  day: MovementDayGroup;
  view: MovementView;
  isUnfolded: boolean;
  onToggle(): void;
}

function DayHeader({ day, view, isUnfolded, onToggle }: DayHeaderProps) {
  return (
    <WideRow columns={MOVEMENT_COLUMNS.length}>
      <button
        className={styles.day}
        type="button"
        title={isUnfolded ? 'Contraer día' : 'Expandir día'}
        aria-expanded={isUnfolded}
        onClick={onToggle}
      >
        <span aria-hidden="true">{isUnfolded ? '▾' : '▸'}</span>
        <span>
          <b>{day.label}</b>
          <small>
            {day.rows.length} movimientos · {day.productos} productos
          </small>
        </span>
        <span className={styles.dayCounts}>
          {view !== 'SALIDAS' && <span data-direction="INGRESO">↑ {day.ingresos} ingresos</span>}
          {view !== 'INGRESOS' && <span data-direction="SALIDA">↓ {day.salidas} salidas</span>}
        </span>
      </button>
    </WideRow>
  );
}
