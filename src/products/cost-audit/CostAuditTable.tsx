/*
 * Draws the audited products as a table in which just the rows from first up to end exist, while
 * empty bodies take the height of the others. Each drawn product has a tbody of its own, so its
 * row and an open trace under it are measured as one piece. One trace at most is open, and it is
 * built while its row is drawn. An empty list shows a line of text instead.
 */
import { ChevronDown, ChevronUp } from 'lucide-react';
import { useState } from 'react';
import { TABLE_CARD, TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import { formatCOP } from '@/core/formatting/money';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { formatAuditDay } from '@/products/cost-audit/auditDates';
import { CostTracePanel } from '@/products/cost-audit/CostTracePanel';
import { buildCostTrace } from '@/products/cost-audit/costTrace';
import type { CostAuditInput, CostAuditRow } from '@/products/cost-audit/expectedCosts';
import type { CostEqualizer } from '@/products/cost-audit/useCostEqualizer';
import type { CambioInventario } from '@/products/costing/cambioInventario';
import styles from './CostAuditView.module.css';

interface CostAuditTableProps {
  rows: CostAuditRow[];
  /** What the rows were built from. */
  input: CostAuditInput;
  changeLog: CambioInventario[];
  /** Null while costs are only looked at. */
  equalizer: CostEqualizer | null;
}

const COLUMNS = [
  'Producto',
  'Costo actual',
  'Costo compras',
  'Diferencia',
  'Facturas',
  'Última compra',
  'Rastreo',
];

export function CostAuditTable({ rows, input, changeLog, equalizer }: CostAuditTableProps) {
  // Held by SKU, not by position, so the trace stays with its product when a filter changes the
  // rows. If the product drops out, its trace goes too and is open again when it returns.
  const [tracedSku, setTracedSku] = useState<string | null>(null);
  // The window counts in places of the whole list. With first at 40, the third drawn row has the
  // data-index 42, not 2; otherwise its measured height would be booked on another row.
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    rows.length,
    useIsMobile(769) ? TABLE_CARD : TABLE_ROW,
  );
  return (
    <div ref={listRef} className={`table-frame ${styles.frame}`}>
      <table className={`record-table ${styles.table}`}>
        <thead>
          <tr>
            {COLUMNS.map((title) => (
              <th key={title} scope="col">
                {title}
              </th>
            ))}
          </tr>
        </thead>
        {spaceBefore > 0 && <Space height={spaceBefore} />}
        {rows.slice(first, end).map((row, place) => {
          // buildCostTrace runs for the open row alone, not for the whole list. Pressing the
          // button of the open row closes it, and pressing another moves the trace there.
          const isTraced = row.sku === tracedSku;
          return (
            <tbody key={row.sku} ref={measureRow} data-index={first + place}>
              <AuditRow
                row={row}
                isTraced={isTraced}
                onTrace={() => setTracedSku(isTraced ? null : row.sku)}
              />
              {isTraced && (
                <tr>
                  <td className={styles.traceCell} colSpan={COLUMNS.length}>
                    <CostTracePanel
                      row={row}
                      trace={buildCostTrace(row, input, changeLog)}
                      equalizer={equalizer}
                    />
                  </td>
                </tr>
              )}
            </tbody>
          );
        })}
        {spaceAfter > 0 && <Space height={spaceAfter} />}
        {!rows.length && (
          <tbody>
            <tr>
              <td className={styles.nothing} colSpan={COLUMNS.length}>
                No hay desvíos de costos para mostrar.
              </td>
            </tr>
          </tbody>
        )}
      </table>
    </div>
  );
}

/** Stands for the rows that aren't drawn. */
function Space({ height }: { height: number }) {
  // A table takes no bare div, so the height hangs on a single cell across all columns.
  return (
    <tbody className={styles.space}>
      <tr>
        <td colSpan={COLUMNS.length} style={{ height }} />
      </tr>
    </tbody>
  );
}

interface AuditRowProps {
  row: CostAuditRow;
  isTraced: boolean;
  onTrace(): void;
}

/**
 * Without purchases there is no expected cost to compare with, so the row shows a dash and
 * "Pendiente" in place of numbers. The badge is tag-base just for a cost below the expected one;
 * higher costs and pending ones share tag-reponer.
 */
function AuditRow({ row, isTraced, onTrace }: AuditRowProps) {
  const { diferencia, facturas, ultimaFecha } = row;
  const Arrow = isTraced ? ChevronUp : ChevronDown;
  return (
    <tr>
      <td className="cell-name">
        <b>{row.nombre}</b>
        <small>{[row.sku, row.presentacion].filter(Boolean).join(' • ')}</small>
      </td>
      <td data-label="Costo actual">{formatCOP(row.costoActual)}</td>
      <td data-label="Costo compras">{facturas ? formatCOP(row.costoEsperado) : '-'}</td>
      <td className="cell-state">
        <span
          className={`badge ${facturas && diferencia < 0 ? 'tag-base' : 'tag-reponer'} ${styles.difference}`}
        >
          {facturas ? describeDifference(diferencia, row.diferenciaPct) : 'Pendiente'}
        </span>
      </td>
      <td data-label="Facturas">
        {facturas} / {formatDeviceCount(row.unidadesCompradas)} uds
      </td>
      <td data-label="Última compra">
        {row.ultimaFactura || '-'}
        <small>{ultimaFecha ? formatAuditDay(ultimaFecha) : '-'}</small>
      </td>
      <td className="cell-actions">
        <button
          className="icon-btn"
          type="button"
          title={isTraced ? 'Ocultar rastreo' : 'Ver rastreo'}
          aria-label={`Rastreo de ${row.nombre}`}
          aria-expanded={isTraced}
          onClick={onTrace}
        >
          <Arrow aria-hidden="true" />
        </button>
      </td>
    </tr>
  );
}

/** What rounds to nothing has no minus sign. */
function describeDifference(pesos: number, percent: number): string {
  // Below half a peso either way counts as zero: -0.4 is shown as 0 with a plus, while -0.6 stays
  // negative and gets no sign here, which leaves the minus to formatCOP.
  const shown = Math.abs(pesos) < 0.5 ? 0 : pesos;
  // toFixed turns -0.3 into the text "-0"; going through Number makes it print as 0.
  return `${shown < 0 ? '' : '+'}${formatCOP(shown)} (${Number(percent.toFixed(0))}%)`;
}
